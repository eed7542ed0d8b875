// What a person does in their chat and mail windows, before the radar's helper. Each scene begins with a line "# name".
using System;
using System.Collections.Generic;
using System.Diagnostics;
using System.Threading;
using System.Windows;
using System.Windows.Automation;

public static class Scenes {
  static readonly Rect Place = new Rect(300, 820, 900, 860);
  static readonly AutomationElement Rows = new AutomationElement(ControlType.Pane, "", new Rect(300, 0, 900, 800));
  static double bottom = 100;

  static AutomationElement Row(bool mine, string text, string clock) {
    double left = mine ? 600 : 310;
    bottom += 30;
    var said = new AutomationElement(ControlType.Text, text, new Rect(left, bottom - 25, left + 200, bottom));
    var time = new AutomationElement(ControlType.Text, clock, new Rect(left + 200, bottom - 25, left + 250, bottom));
    return new AutomationElement(ControlType.DataItem, "", new Rect(300, bottom - 25, 900, bottom), said, time);
  }
  static AutomationElement Box(string name, ControlType type = null) {
    var box = new AutomationElement(type ?? ControlType.Edit, name, Place);
    if (type == ControlType.Document) box.Text = "";
    else box.Value = "";
    Rows.Parent.Add(box);
    return Focus(box);
  }
  static AutomationElement Focus(AutomationElement element) {
    AutomationElement.FocusedElement = element;
    watcher.Look();
    return element;
  }
  static void Type(AutomationElement box, string text) {
    if (box.Type == ControlType.Document) box.Text = text; // a mail program's own page
    else box.Value = text;
    watcher.Look();
  }
  static void Send(string boxName, string text, ControlType type = null) {
    AutomationElement box = Box(boxName, type);
    Type(box, text);
    Rows.Add(Row(true, text, "10:05"));
    Type(box, "");
  }
  static void Scene(string name) { Console.WriteLine("# " + name); }

  static readonly List<Process> started = new List<Process>();
  static void GoTo(string program, string title) {
    Process one = Process.Start(new ProcessStartInfo(program, "60") { UseShellExecute = false });
    started.Add(one);
    while (!program.EndsWith(Process.GetProcessById(one.Id).ProcessName)) Thread.Sleep(5); // it has its name once it runs
    Front.Pid = (uint)one.Id;
    Front.Title = title;
  }
  static readonly Watcher watcher = new Watcher(0, true, 0);

  public static void Main() {
    var chats = new AutomationElement(ControlType.ListItem, "Outra conversa", new Rect(0, 100, 290, 140));
    AutomationElement.RootElement.Add(new AutomationElement(ControlType.Document, "", new Rect(0, 0, 900, 900), chats, Rows));
    Rows.Add(Row(false, "me manda a planilha?", "10:00"));

    Scene("sent");
    GoTo("./WhatsApp", "WhatsApp");
    AutomationElement box = Box("Digite uma mensagem para Gilda");
    Type(box, "te mando ho");
    Rows.Add(Row(true, "te mando hoje", "10:02"));
    Type(box, "");
    Scene("the next begun at once");
    Type(box, "e te ligo depois");
    Rows.Add(Row(true, "e te ligo depois", "10:03"));
    Type(box, "ah");
    Scene("wiped");
    Type(box, "melhor apagar isso");
    Type(box, "");
    Scene("left for another chat");
    Type(box, "ainda pensando");
    Box("Digite uma mensagem para Teo");
    Scene("left for another chat, whose box has the same name");
    box = Box("Digite uma mensagem");
    Front.Title = "Chat | Gilda";
    Type(box, "melhor depois");
    Front.Title = "Chat | Teo";
    Type(box, "");
    Front.Title = "WhatsApp";
    Scene("searched");
    box = Box("Pesquisar");
    Type(box, "uma coisa minha");
    Type(box, "");

    Scene("unknown app, wiped");
    GoTo("./Telegram", "Gilda");
    box = Box("Message");
    Type(box, "melhor apagar isso");
    Type(box, "");
    Scene("unknown app, sent");
    Type(box, "te aviso amanh\u00E3");
    Rows.Add(Row(true, "te aviso amanh\u00E3", "10:09"));
    Type(box, "");

    Scene("mail, Send pressed");
    GoTo("./OUTLOOK", "Proposta - Mensagem");
    box = Box("Corpo da mensagem", ControlType.Document);
    Type(box, "Mando a ata hoje.\nAbs,\nGilda\nDe: Teo\nEnviado: ontem\ncad\u00EA?");
    AutomationElement send = Focus(new AutomationElement(ControlType.Button, "Enviar", Place));
    box.Gone = true;
    Focus(send);
    Scene("mail, thrown away");
    box = Box("Corpo da mensagem", ControlType.Document);
    Type(box, "melhor n\u00E3o");
    box.Gone = true;
    Focus(null);
    Scene("mail in English");
    GoTo("./chrome", "Inbox (3) - gilda@site.test - Gmail - Google Chrome");
    box = Box("Message Body");
    Type(box, "I'll send it today.");
    send = Focus(new AutomationElement(ControlType.Button, "Send", Place));
    box.Gone = true;
    Focus(send);
    Scene("chats by their names");
    GoTo("./WhatsApp", "WhatsApp");
    Send("Type a message to group Fam\u00EDlia", "te aviso 1");
    Send("Digite uma mensagem para o grupo Pesquisa Cl\u00EDnica", "te aviso 2");
    Send("Digite uma mensagem para V\u00F3 Busca", "te aviso 3");
    GoTo("./chrome", "general (Canal) - Lab - Slack - Google Chrome");
    Send("Message to general", "te aviso 4");
    Front.Title = "\u2022 Discord | #research | Lab - Google Chrome";
    Send("Message #research", "te aviso 5");

    Scene("the program has ended");
    Front.Pid = 0;
    Watcher.Watch(int.MaxValue, true, 0);
    Console.WriteLine("so does the helper");
    foreach (Process one in started) one.Kill();
  }
}
