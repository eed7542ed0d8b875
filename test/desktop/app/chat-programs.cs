// Sends one message in each program whose pages it reads of, before the radar's helper.
using System;
using System.Collections.Generic;
using System.Diagnostics;
using System.IO;
using System.Threading;
using System.Windows;
using System.Windows.Automation;

public static class ChatPrograms {
  static readonly Watcher watcher = new Watcher(0, false, 0);
  static AutomationElement box, send;

  /// A program: its name, its window's title and a message; its page before the message is sent; its page after.
  public static void Main() {
    string[] programs = new StreamReader(Console.OpenStandardInput()).ReadToEnd().Split(new[] { "\n\n\n" }, StringSplitOptions.None);
    foreach (string program in programs) {
      string[] parts = program.Split(new[] { "\n\n" }, StringSplitOptions.None);
      string[] about = parts[0].Split('\t');
      using (Process one = Process.Start(new ProcessStartInfo("./" + about[0], "60") { UseShellExecute = false })) {
        while (!about[0].EndsWith(Process.GetProcessById(one.Id).ProcessName)) Thread.Sleep(5); // it has its name once it runs
        Front.Pid = (uint)one.Id;
        Front.Title = about[1];
        Show(parts[1]);
        Console.WriteLine(Watcher.SelfTest(0));
        Write(about[2]);
        if (send != null) {
          AutomationElement.FocusedElement = send;
          watcher.Look();
          box.Gone = true;
          watcher.Look();
        } else Show(parts[2]);
        Console.WriteLine();
        one.Kill();
      }
    }
  }

  static void Write(string text) {
    box.Value = text;
    watcher.Look();
  }

  /// A line for each element: depth, type, whether it can have the focus, left, top, right, bottom, name, value.
  static void Show(string page) {
    AutomationElement.RootElement.Inside.Clear();
    var around = new List<AutomationElement> { AutomationElement.RootElement };
    send = null;
    foreach (string line in page.Split('\n')) {
      string[] about = line.Split('\t');
      int[] numbers = Array.ConvertAll(new[] { about[0], about[3], about[4], about[5], about[6] }, int.Parse);
      var type = (ControlType)typeof(ControlType).GetField(about[1]).GetValue(null);
      var element = new AutomationElement(type, about[7], new Rect(numbers[1], numbers[2], numbers[3], numbers[4])) { IsFocusable = about[2] == "true" };
      around.RemoveRange(numbers[0] + 1, around.Count - numbers[0] - 1);
      around[numbers[0]].Add(element);
      around.Add(element);
      if (type == ControlType.Edit) {
        box = element;
        element.Value = about[8];
      }
      if (type == ControlType.Button && element.Name.StartsWith("Enviar")) send = element;
    }
    AutomationElement.FocusedElement = box;
    watcher.Look();
    int before = AutomationElement.Calls;
    watcher.Look();
    Console.WriteLine("{\"calls\":" + (AutomationElement.Calls - before) + "}");
  }
}
