// Sends one message in each chat and mail program that it reads of (chat-programs.ts), before the radar's helper.
using System;
using System.Collections.Generic;
using System.Diagnostics;
using System.IO;
using System.Threading;
using System.Windows;
using System.Windows.Automation;

public static class ChatPrograms {
  const double Left = 300, Right = 900, BoxTop = 820;
  static readonly Watcher watcher = new Watcher(0, false, 0);
  static double bottom;

  public static void Main() {
    string[] programs = new StreamReader(Console.OpenStandardInput()).ReadToEnd().Split(new[] { "\n\n" }, StringSplitOptions.RemoveEmptyEntries);
    foreach (string program in programs) {
      string[] lines = program.Split('\n');
      string[] about = lines[0].Split('\t');
      Use(about[0], about[1], about[2], about[3], about[4], about[5], new List<string>(lines).GetRange(1, lines.Length - 1));
    }
  }

  static void Use(string process, string title, string boxLine, string hint, string text, string send, List<string> shown) {
    using (Process one = Process.Start(new ProcessStartInfo("./" + process, "60") { UseShellExecute = false })) {
      while (!process.EndsWith(Process.GetProcessById(one.Id).ProcessName)) Thread.Sleep(5); // it has its name once it runs
      Front.Pid = (uint)one.Id;
      Front.Title = title;
      bottom = 100;
      var rows = new AutomationElement(ControlType.Group, "", new Rect(Left, 0, Right, 800)) { IsFocusable = true };
      AutomationElement box = Made(boxLine, new Rect(Left, BoxTop, Right, 860));
      var page = new AutomationElement(ControlType.Document, "", new Rect(0, 0, Right, 900), rows, box);
      AutomationElement.RootElement.Inside.Clear();
      AutomationElement.RootElement.Add(new AutomationElement(ControlType.Pane, Front.Title, page.Place, page));
      int own = shown.FindLastIndex(line => !line.StartsWith(" "));
      if (own > 0) Lay(shown.GetRange(0, own), rows);

      Write(box, hint + "\n");
      AutomationElement.FocusedElement = box;
      watcher.Look();
      int before = AutomationElement.Calls;
      watcher.Look();
      Console.WriteLine("{\"calls\":" + (AutomationElement.Calls - before) + "}");
      Console.WriteLine(Watcher.SelfTest(0));
      Write(box, text + "\n");
      watcher.Look();
      if (send == "") {
        Lay(shown.GetRange(own, shown.Count - own), rows);
        Write(box, hint + "\n");
      } else {
        AutomationElement.FocusedElement = Made("Button " + send, box.Place);
        watcher.Look();
        box.Gone = true;
      }
      watcher.Look();
      Console.WriteLine();
      one.Kill();
    }
  }

  /// Mail programs' own pages give their text, browsers' boxes their value.
  static void Write(AutomationElement box, string text) {
    if (box.Type == ControlType.Document) box.Text = text;
    else box.Value = text;
  }

  static AutomationElement Made(string line, Rect place) {
    string[] words = line.Trim().Split(new[] { ' ' }, 2);
    var type = (ControlType)typeof(ControlType).GetField(words[0].Trim('*', '>')).GetValue(null);
    return new AutomationElement(type, words.Length > 1 ? words[1] : "", place) { IsFocusable = words[0].Contains("*") };
  }

  /// Each line below the one before, as deep as it is indented; a row marked ">" stands on the right.
  static void Lay(List<string> lines, AutomationElement around) {
    for (int i = 0; i < lines.Count;) {
      Func<string, int> depth = line => line.Length - line.TrimStart().Length;
      int end = lines.FindIndex(i + 1, line => depth(line) <= depth(lines[i]));
      if (end < 0) end = lines.Count;
      bool isRow = depth(lines[i]) == 0;
      if (isRow) isOnRight = lines[i].StartsWith(">");
      double top = bottom;
      // a row takes the whole width, unless it is the bubble itself; a label for the ear takes no room
      bool isWide = isRow && !lines[i].Contains("*");
      double left = isWide ? Left : isOnRight ? Right - 210 : Left + 10;
      var inside = new AutomationElement(ControlType.Pane, "", new Rect());
      if (end > i + 1) Lay(lines.GetRange(i + 1, end - i - 1), inside);
      else if (!lines[i].Contains("Group ") || !lines[i].EndsWith(":")) bottom += 10;
      AutomationElement made = Made(lines[i], new Rect(left, top, isWide ? Right : bottom == top ? left : left + 200, bottom));
      foreach (AutomationElement part in inside.Inside) made.Add(part);
      around.Add(made);
      if (isRow) bottom += 5;
      i = end;
    }
  }
  static bool isOnRight;
}
