// What the radar's helper does. Windows PowerShell compiles it at the start: C# 5, in plain ASCII.
using System;
using System.Collections.Generic;
using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Text;
using System.Text.RegularExpressions;
using System.Threading;
using System.Windows;
using System.Windows.Automation;

/// What the windows, boxes and rows mean; nothing here touches the screen.
public static class Rules {
  const RegexOptions AnyCase = RegexOptions.IgnoreCase | RegexOptions.CultureInvariant;
  const string Edge = @"\s*[-\u2013\u2014|\u00B7]\s*";

  static readonly List<string> Browsers = Words("chrome msedge firefox brave opera vivaldi arc chromium librewolf zen");
  const string StoreApp = "applicationframehost"; // the frame around many an app from the Store, known by its title
  static readonly List<string> ChatApps = Words("whatsapp whatsapp.root slack teams ms-teams discord");
  static readonly List<string> MailApps = Words("outlook olk");
  static readonly Regex ChatTab = Tab(@"WhatsApp(?: Web| Business)?|Slack|Discord|(?:Microsoft )?Teams|LinkedIn");
  static readonly Regex MailTab = Tab(@"Gmail|Google Mail|Outlook");
  static readonly Regex SignIn = new Regex(@"\b(?:sign[ -]?in|log[ -]?in|fazer login|iniciar sess|autentica|authentic|senha|password)", AnyCase);

  // Never read, whatever the switches say.
  static readonly List<string> ClosedApps = Words(
    "cmd powershell pwsh powershell_ise windowsterminal openconsole conhost wezterm-gui alacritty mintty putty kitty " +
    "code cursor devenv idea64 pycharm64 webstorm64 rider64 studio64 sublime_text notepad++ notepad zed " +
    "winword excel powerpnt onenote msaccess soffice notion obsidian acrobat acrord32 " +
    "1password bitwarden keepass keepassxc lastpass dashlane pevanto electron chatgpt claude copilot perplexity");
  static readonly Regex Documents = new Regex(
    @"\b(?:Pevanto|ChatGPT|Claude|Gemini|Copilot|Perplexity|DeepSeek|Google (?:Docs|Sheets|Slides|Keep)|(?:Documentos|Planilhas|Apresenta..es) Google" +
    @"|Notion|Confluence|Word|Excel|PowerPoint|OneNote|Wiki\w*)\b", AnyCase);
  static readonly Regex Money = new Regex(
    @"\b(?:pix|bank|banking|banco|nubank|ita.|bradesco|santander|caixa|inter|paypal|mercado pago)\b", AnyCase);

  static readonly Regex OtherBox = new Regex(
    @"search|pesquis|procur|busca|\bfind\b|address|endere.o|subject|assunto|recipient|destinat.ri|^(?:to|cc|bcc|para|cco|from|de)\b", AnyCase);
  static readonly Regex Addressed = new Regex(
    @"^(?:(?:type|write|send)(?: a)?(?: message)? to|message|chat in|(?:digite|escreva|envie|enviar|mandar)(?: uma)?(?: mensagem)? (?:para|em)" +
    @"|mensagem (?:para|em)|conversar (?:em|com))\s+(?:to\s+)?(?:(?:the )?group\s+|o grupo\s+)?(?!here\b|aqui\b|body\b)(?<who>\S.*)$", AnyCase);
  static readonly Regex Placeholder = new Regex(
    @"^(?:(?:type|write|send)(?: a)? (?:new )?message.*|(?:digite|escreva|envie) uma (?:nova )?mensagem.*|message body|corpo da mensagem)$", AnyCase);

  static readonly Regex MailEnd = new Regex(
    @"^\s*(?:>|_{10,}|-{3,} ?(?:Original Message|Mensagem original|Forwarded message|Mensagem encaminhada)|(?:On|Em) .{6,200}(?:wrote|escreveu):" +
    @"|(?:From|De): .*\n\s*(?:Sent|Enviad[ao](?: em)?|Date|Data): |-- *$|Sent from my |Enviado do meu )", AnyCase | RegexOptions.Multiline);
  static readonly Regex Farewell = new Regex(
    @"^\s*(?:Atenciosamente|Att|Abra.os?|Abs|Grat[ao]|Cordialmente|(?:Best|Kind|Warm)(?: regards)?|Regards|Cheers|Thanks|Obrigad[ao])[,.!]? *$",
    AnyCase | RegexOptions.Multiline);
  static readonly Regex Sentence = new Regex(@"[.!?] *$|\S+(?: +\S+){6}", RegexOptions.Multiline);
  static readonly Regex Time = new Regex(
    @"^(?:(?:today|yesterday|(?:mon|tues|wednes|thurs|fri|satur|sun)day|hoje|ontem|(?:segunda|ter.a|quarta|quinta|sexta)(?:-feira)?|s.bado|domingo" +
    @"|\d{1,2}[/.]\d{1,2}[/.\d]*),?(?: at| .s)?\s)?(?<clock>\d{1,2}:\d{2})(?:\s?[AP]M)?$", AnyCase);

  static List<string> Words(string list) { return new List<string>(list.Split(' ')); }
  static Regex Tab(string names) {
    return new Regex(@"(?:^[\W\d]*|" + Edge + ")(?:" + names + @")(?:$|" + Edge + @"|\s(?:and \d+ more|e mais \d+)\s)", AnyCase);
  }

  public static bool IsBrowser(string process) { return Browsers.Contains(process.ToLowerInvariant()); }

  /// "chat", "mail", "any" or "" for a window that is never read.
  public static string KindOf(string process, string title, bool anyApp) {
    string name = process.ToLowerInvariant();
    if (name == "" || SignIn.IsMatch(title) || ClosedApps.Contains(name)) return "";
    if (ChatApps.Contains(name)) return "chat";
    if (MailApps.Contains(name)) return "mail";
    bool isTitled = IsBrowser(name) || name == StoreApp;
    if (isTitled && MailTab.IsMatch(title)) return "mail";
    if (Documents.IsMatch(title)) return "";
    if (isTitled && ChatTab.IsMatch(title)) return "chat";
    return anyApp && !Money.IsMatch(title) ? "any" : "";
  }

  /// A search, an address, a mail's subject; "Message #research" is none of them.
  public static bool IsNoMessage(string boxName) {
    string chat = ConversationOf(boxName);
    return OtherBox.IsMatch(chat == "" ? boxName : boxName.Replace(chat, ""));
  }

  /// "Message #geral" and "Digite uma mensagem para o grupo Lemos" name the chat.
  public static string ConversationOf(string boxName) {
    Match named = Addressed.Match(boxName.Trim());
    return named.Success ? named.Groups["who"].Value.TrimStart("@".ToCharArray()).Trim() : "";
  }

  /// What the person typed; some boxes give their own hint while they are empty.
  public static string Typed(string text, string boxName) {
    string typed = Regex.Replace(text ?? "", @"[\u200B-\u200D\u2060\uFEFF\uFFFC]", "").Trim();
    return typed == boxName.Trim() || (typed.Length < 60 && Placeholder.IsMatch(typed)) ? "" : typed;
  }

  /// A mail without the one that it answers and without the signature.
  public static string MailBody(string text) {
    string body = text.Replace("\r\n", "\n").Replace('\r', '\n');
    Match end = MailEnd.Match(body);
    if (end.Success) body = body.Substring(0, end.Index);
    foreach (Match farewell in Farewell.Matches(body)) {
      // "Obrigada!" and then a sentence: the mail goes on
      if (Sentence.IsMatch(body.Substring(farewell.Index + farewell.Length))) continue;
      body = body.Substring(0, farewell.Index);
      break;
    }
    return body.Trim();
  }

  /// The next message was begun before the box could be seen empty; or the draft was written anew.
  public static bool IsAnother(string before, string now) {
    return now.Length <= 4 && before.Length >= 3 * now.Length && !before.StartsWith(now, StringComparison.Ordinal);
  }

  public static int Letters(string text) {
    int n = 0;
    foreach (char c in text) if (char.IsLetter(c)) n++;
    return n;
  }

  public static bool IsTime(string part) { return Time.IsMatch(part); }

  /// Some programs label a row "Gilda:" and end it with its hour; others write the sender and the hour above what was said.
  public static Row RowOf(List<string> parts, int side) {
    var row = new Row { Sender = "", Clock = "", Side = side, All = string.Join(" ", parts) };
    var said = new List<string>(parts);
    if (parts.Count > 1 && parts[0].EndsWith(":")) row.Sender = parts[0].TrimEnd(':').Trim();
    int time = row.Sender == "" ? said.FindIndex(Time.IsMatch) : said.FindLastIndex(Time.IsMatch);
    if (time >= 0) {
      row.Clock = Time.Match(said[time]).Groups["clock"].Value;
      bool isAbove = row.Sender == "" && time > 0 && time < said.Count - 1;
      if (isAbove) row.Sender = said[time - 1];
      said.RemoveRange(isAbove ? 0 : time, isAbove ? time + 1 : 1);
    }
    said.RemoveAll(part => part.TrimEnd(':').Trim() == row.Sender);
    // a bold word or a link is a part of its own
    row.Text = Regex.Replace(Regex.Replace(string.Join(" ", said), @"\s+", " "), @" (?=[?!.,;](?:\s|$))", "").Trim();
    return row;
  }

  /// The person's own rows are known by what they have just sent, or by the side on which they stand; the other side of a chat of two, by its name.
  public static void Attribute(List<Row> rows, string sent, string conversation) {
    bool bubbles = rows.Exists(row => row.Side > 0);
    string before = "";
    foreach (Row row in rows) {
      bool follows = before != "" && before != "You"; // a sender is named once above several messages
      if (row.Sender == "" && !bubbles) row.Sender = before;
      else if (row.Sender == "") row.Sender = row.Side > 0 ? "You" : row.Side == 0 ? "" : follows ? before : "Them";
      before = row.Sender;
    }
    Row mine = rows.FindLast(row => IsSaidIn(row.All, sent));
    string me = mine == null || mine.Sender == "Them" ? "" : mine.Sender;
    foreach (Row row in rows) {
      if (row.Sender == "") continue;
      if (row.Sender == me) row.Sender = "You";
      else if (row.Sender == conversation) row.Sender = "Them";
    }
  }

  /// By its first words: a conversation shows emoji, stars and links in its own way and cuts a long message.
  public static bool IsSaidIn(string words, string sent) {
    string start = Plain(sent);
    return start != "" && Plain(words).Contains(start.Length > 40 ? start.Substring(0, 40) : start);
  }
  /// " te mando hoje"
  static string Plain(string text) { return Regex.Replace(" " + text.ToLowerInvariant(), @"[\W_]+", " ").TrimEnd(); }

  /// All in ASCII, so that no console's alphabet can spoil it.
  public static string Json(object value) {
    if (value == null) return "null";
    if (value is bool) return (bool)value ? "true" : "false";
    if (value is int || value is long) return value.ToString();
    var list = value as List<string>;
    if (list != null) return "[" + string.Join(",", list.ConvertAll(item => Json(item))) + "]";
    var json = new StringBuilder("\"");
    foreach (char c in value.ToString()) {
      if (c == '"' || c == '\\') json.Append('\\').Append(c);
      else if (c < ' ' || c > '~') json.Append("\\u").Append(((int)c).ToString("x4"));
      else json.Append(c);
    }
    return json.Append('"').ToString();
  }
  /// Name, value, name, value ...
  public static string Record(params object[] fields) {
    var json = new List<string>();
    for (int i = 0; i < fields.Length; i += 2) json.Add(Json(fields[i]) + ":" + Json(fields[i + 1]));
    return "{" + string.Join(",", json) + "}";
  }

  public static bool Hold() {
    return Record("text", "a\"b", "context", new List<string> { "c" }, "anyApp", true) == "{\"text\":\"a\\\"b\",\"context\":[\"c\"],\"anyApp\":true}"
      && MailBody("Mando hoje.\r\n\r\nEm ter., 3 de fev. de 2027, Teo escreveu:\r\n> cad\u00EA?") == "Mando hoje."
      && MailBody("Mando hoje.\r\nFrom: Teo\r\nSent: today\r\nOi") == "Mando hoje."
      && MailBody("Obrigada!\nMando hoje.\n--\nGilda\nAcme") == "Obrigada!\nMando hoje."
      && MailBody("Mando hoje.\nAbra\u00E7os,\nGilda") == "Mando hoje.";
  }
}

public class Row {
  public string Sender;
  public string Text;
  public string Clock;
  public string All; // whatever stands in it
  public int Side; // -1 left, 1 right, 0 unknown
  public double Top;
  public override string ToString() {
    string row = (Sender == "" ? "" : Sender + ": ") + Text + (Clock == "" ? "" : " " + Clock);
    return row.Length > 400 ? row.Substring(0, 400) : row;
  }
}

/// Follows the focused message box until what was in it has been sent.
public class Watcher {
  const int Every = 220;
  const int Settle = 180; // until the sent message stands among the rows
  const int Forget = 2 * 60 * 1000; // a draft that nobody came back to
  const int Beat = 45 * 1000;

  class Box {
    public AutomationElement Element;
    public IntPtr Window;
    public string Kind, Process, Title, Name, Id, Conversation, Text;
    public long At;
    public bool SendPressed;

    /// Some boxes change their name while they hold text, some are made anew after each message.
    public bool Is(Box other) {
      if (other == null || Kind != other.Kind || Window != other.Window) return false;
      return Name == other.Name || (Id == other.Id && (Conversation == "" || other.Conversation == ""));
    }
  }

  readonly bool anyApp;
  readonly int onlyProcess;
  readonly int parentPid;
  Process parent;
  readonly Stopwatch clock = Stopwatch.StartNew();
  Box draft;
  string shown = "";
  long shownAt;
  // Asked of Windows once, not at each look: what the process in front is called, whether the focused element is a message box.
  uint named;
  string process = "";
  string judged = "";
  bool isMessageBox;

  public Watcher(int parentPid, bool anyApp, int onlyProcess) {
    this.parentPid = parentPid;
    this.anyApp = anyApp;
    this.onlyProcess = onlyProcess;
  }

  /// The accessibility interface wants a thread of its own kind.
  static void Apart(ThreadStart work) {
    var thread = new Thread(work);
    thread.SetApartmentState(ApartmentState.MTA);
    thread.Start();
    thread.Join();
  }

  public static void Watch(int parentPid, bool anyApp, int onlyProcess) {
    var watcher = new Watcher(parentPid, anyApp, onlyProcess);
    Apart(delegate {
      int gone = 0; // one failed look, as on waking up, says nothing
      while (gone < 5) {
        gone = watcher.HasParent() ? 0 : gone + 1;
        try { watcher.Look(); } catch (Exception) { } // windows vanish while they are looked at
        Thread.Sleep(Every);
      }
    });
  }

  /// Looked up once: Windows goes through all processes for that.
  bool HasParent() {
    try {
      if (parent == null) parent = Process.GetProcessById(parentPid);
      return !parent.WaitForExit(0);
    } catch (Exception) { return false; }
  }

  public void Look() {
    Box box = new Box { At = clock.ElapsedMilliseconds };
    box.Kind = InFront(box);
    AutomationElement focused = null;
    bool editable = false;
    if (box.Kind != "") {
      try {
        focused = Conversation.Focused();
        editable = focused != null && Read(box, focused);
      } catch (Exception) { } // a window that doesn't answer is none to read
    }
    Tell(box.Process, box.Kind != "", editable);
    if (draft != null && draft.Kind == "mail") FollowMail(editable ? box : null, focused);
    else FollowChat(editable ? box : null);
  }

  /// At least once a minute: silence means that this process hangs.
  void Tell(string process, bool approved, bool editable) {
    string state = Rules.Record("kind", "status", "process", process, "approved", approved, "editable", editable, "draftPending", draft != null);
    if (state == shown && clock.ElapsedMilliseconds - shownAt < Beat) return;
    shown = state;
    shownAt = clock.ElapsedMilliseconds;
    Console.WriteLine(state);
  }

  void Take(Box box) {
    if (box.Kind == "mail" && !box.Is(draft)) Mail("rascunho", box.Text.Length, "", 0);
    draft = box;
  }

  void FollowChat(Box box) {
    Box before = draft;
    if (box == null) {
      if (before != null && clock.ElapsedMilliseconds - before.At > Forget) draft = null;
    } else if (box.Text == "") {
      draft = null;
      // another title: the draft may only have stayed behind in its chat
      if (box.Is(before)) Sent(before, box, before.Kind == "any" || before.Title != box.Title);
    } else {
      Take(box);
      if (box.Is(before) && Rules.IsAnother(before.Text, box.Text)) Sent(before, box, true);
    }
  }

  /// It counts once it stands among the rows; unless it `mustShow`, also where no rows can be read.
  void Sent(Box sent, Box box, bool mustShow) {
    if (sent.Kind == "any" && Rules.Letters(sent.Text) < 3) return;
    List<Row> rows = null;
    bool seen = false;
    for (int read = 0; read < 3 && !seen; read++) {
      Thread.Sleep(Settle);
      string words;
      rows = Conversation.Rows(box.Element, out words);
      seen = Rules.IsSaidIn(words, sent.Text) || (rows.Count == 0 && !mustShow);
    }
    if (seen) {
      Rules.Attribute(rows, sent.Text, sent.Conversation);
      Message(sent, sent.Text, rows.ConvertAll(row => row.ToString()));
    } else if (sent.Kind == "any") {
      Console.WriteLine(Rules.Record("kind", "anyapp", "state", "sem-sinal", "chars", sent.Text.Length, "rows", rows.Count));
    }
  }

  /// An emptied mail is none that was sent: somebody pressed Send, or the mail program says so.
  void FollowMail(Box box, AutomationElement focused) {
    if (draft.Is(box)) {
      if (box.Text != "") draft = box;
      return;
    }
    if (focused != null && Conversation.IsSendButton(focused)) draft.SendPressed = true;
    if (Conversation.IsThere(draft.Element)) {
      if (box != null && box.Text != "") Take(box);
      return;
    }
    Box closed = draft;
    draft = null;
    Stopwatch search = Stopwatch.StartNew();
    string sign = closed.SendPressed ? "botao" : "";
    for (int look = 0; look < 5 && sign == ""; look++) {
      if (Conversation.SaysSent(closed.Window)) sign = "aviso";
      else Thread.Sleep(400);
    }
    Mail(sign == "" ? "fechado-sem-envio" : "enviado", closed.Text.Length, sign, search.ElapsedMilliseconds);
    string body = Rules.MailBody(closed.Text);
    if (sign != "" && body != "") Message(closed, body, new List<string>());
  }

  static void Mail(string state, int chars, string sign, long searchMs) {
    Console.WriteLine(Rules.Record("kind", "mail", "state", state, "chars", chars, "sign", sign, "searchMs", searchMs));
  }
  static void Message(Box box, string text, List<string> rows) {
    Console.WriteLine(Rules.Record("text", text, "context", rows, "process", box.Process, "title", box.Title,
      "conversation", box.Conversation, "anyApp", box.Kind == "any"));
  }

  /// What kind of window is in front; "" for one that isn't read.
  string InFront(Box box) {
    box.Window = GetForegroundWindow();
    box.Process = box.Title = "";
    uint pid;
    GetWindowThreadProcessId(box.Window, out pid);
    if (pid == 0 || pid == parentPid || (onlyProcess > 0 && pid != onlyProcess)) return "";
    if (pid != named) {
      try {
        using (Process owner = Process.GetProcessById((int)pid)) process = owner.ProcessName;
      } catch (Exception) { return ""; } // it has just ended
      named = pid;
    }
    box.Process = process;
    var title = new StringBuilder(512);
    GetWindowText(box.Window, title, title.Capacity);
    box.Title = title.ToString();
    return Rules.KindOf(box.Process, box.Title, anyApp);
  }

  /// False when the focused element is no message box.
  bool Read(Box box, AutomationElement element) {
    AutomationElement.AutomationElementInformation about = element.Cached;
    if (about.IsPassword) return false;
    box.Name = about.Name;
    box.Id = string.Join(".", element.GetRuntimeId());
    string which = named + " " + box.Id + " " + box.Name;
    if (which != judged) {
      isMessageBox = Conversation.IsMessageBox(element, box.Process);
      judged = which;
    }
    string text = isMessageBox ? Conversation.EditableText(element) : null;
    if (text == null) return false;
    box.Element = element;
    box.Conversation = Rules.ConversationOf(box.Name);
    box.Text = Rules.Typed(text, box.Name);
    return true;
  }

  /// One line with what can't be found in the open windows of known programs, such as "Teams: rows".
  public static string SelfTest(int onlyProcess) {
    var missing = new List<string>();
    if (!Rules.Hold()) missing.Add("its own rules");
    Apart(delegate {
      foreach (AutomationElement window in Conversation.Windows()) {
        if (onlyProcess > 0 && window.Cached.ProcessId != onlyProcess) continue;
        try {
          string process;
          using (Process owner = Process.GetProcessById(window.Cached.ProcessId)) process = owner.ProcessName;
          string kind = Rules.KindOf(process, window.Cached.Name, false);
          string what = kind == "" ? "" : "window";
          for (int look = 0; look < 3 && what != ""; look++) {
            if (look > 0) Thread.Sleep(500); // a browser describes a page only once somebody has asked
            what = Conversation.MissingIn(window, process, kind == "chat");
          }
          if (what != "") missing.Add(process + ": " + what);
        } catch (Exception) { } // it has just ended
      }
    });
    return missing.Count == 0 ? Rules.Record("ok", true) : Rules.Record("ok", false, "missing", missing);
  }

  /// For a look at what the rows of a window give: never their text.
  public static void Inspect(bool lengths) {
    Thread.Sleep(5000); // time to go to that window
    Apart(delegate {
      string words;
      List<Row> rows = Conversation.Rows(Conversation.Focused(), out words);
      Rules.Attribute(rows, "", "");
      Console.WriteLine(Rules.Record("rows", rows.ConvertAll(row => {
        string owner = row.Sender == "" ? "none" : row.Sender == "You" || row.Sender == "Them" ? row.Sender.ToLowerInvariant() : "named";
        return lengths ? owner + " " + row.Text.Length + (row.Clock == "" ? "" : " clock") : owner;
      })));
    });
  }

  [DllImport("user32.dll")] static extern IntPtr GetForegroundWindow();
  [DllImport("user32.dll")] static extern uint GetWindowThreadProcessId(IntPtr window, out uint pid);
  [DllImport("user32.dll", CharSet = CharSet.Unicode)] static extern int GetWindowText(IntPtr window, StringBuilder text, int length);
}

/// What stands around a message box, through the accessibility interface. Each call waits for the chat program, so one asks for all.
public static class Conversation {
  static readonly CacheRequest Box = Ask(Automation.ControlViewCondition,
    AutomationElement.NameProperty, AutomationElement.ControlTypeProperty, AutomationElement.IsPasswordProperty,
    AutomationElement.IsValuePatternAvailableProperty, ValuePattern.ValueProperty, ValuePattern.IsReadOnlyProperty);
  // browsers leave plain list items, and the words inside a row, out of any other view
  static readonly CacheRequest Part = Ask(Automation.RawViewCondition,
    AutomationElement.NameProperty, AutomationElement.ControlTypeProperty, AutomationElement.LocalizedControlTypeProperty,
    AutomationElement.IsKeyboardFocusableProperty, AutomationElement.BoundingRectangleProperty);
  static readonly CacheRequest Window = Ask(Automation.RawViewCondition, AutomationElement.NameProperty, AutomationElement.ProcessIdProperty);
  static CacheRequest Ask(Condition view, params AutomationProperty[] properties) {
    var wanted = new CacheRequest { TreeFilter = view };
    foreach (AutomationProperty property in properties) wanted.Add(property);
    return wanted;
  }

  static readonly Condition MayBeBox = new OrCondition(Is(ControlType.Edit), Is(ControlType.Document));
  static readonly Condition RowsAndWords = new OrCondition(
    Is(ControlType.DataItem), Is(ControlType.ListItem), Is(ControlType.Group), Is(ControlType.Text), Is(ControlType.Button));
  static readonly Condition SentNotice = new OrCondition(
    Named("Message sent"), Named("Message sent."), Named("Mensagem enviada"), Named("Mensagem enviada."));
  static Condition Is(ControlType type) { return new PropertyCondition(AutomationElement.ControlTypeProperty, type); }
  static Condition Named(string name) { return new PropertyCondition(AutomationElement.NameProperty, name, PropertyConditionFlags.IgnoreCase); }
  static readonly Regex Bullet = new Regex(@"^[\u2022\u00B7|\u2013\u2014-]*$");

  public static AutomationElement Focused() {
    using (Box.Activate()) return AutomationElement.FocusedElement;
  }

  public static bool IsMessageBox(AutomationElement element, string process) {
    ControlType type = element.Cached.ControlType;
    bool takesText = type == ControlType.Edit || type == ControlType.Document;
    return takesText && !Rules.IsNoMessage(element.Cached.Name) && (!Rules.IsBrowser(process) || IsInPage(element));
  }

  /// Null for what can't be written in: a page, a read-only field.
  public static string EditableText(AutomationElement element) {
    bool hasValue = true.Equals(element.GetCachedPropertyValue(AutomationElement.IsValuePatternAvailableProperty));
    if (hasValue && true.Equals(element.GetCachedPropertyValue(ValuePattern.IsReadOnlyProperty))) return null;
    string text = hasValue ? element.GetCachedPropertyValue(ValuePattern.ValueProperty) as string ?? "" : "";
    // asked for the text pattern, a browser measures every line of its pages; what can be written in there is no Document
    if (text != "" || (hasValue && element.Cached.ControlType != ControlType.Document)) return text;
    object pattern;
    if (!element.TryGetCurrentPattern(TextPattern.Pattern, out pattern)) return hasValue ? "" : null;
    var range = ((TextPattern)pattern).DocumentRange;
    if (!hasValue && !false.Equals(range.GetAttributeValue(TextPattern.IsReadOnlyAttribute))) return null;
    return range.GetText(8000);
  }

  /// The address bar isn't.
  static bool IsInPage(AutomationElement element) {
    for (AutomationElement one = element; one != null; one = TreeWalker.ControlViewWalker.GetParent(one, Part)) {
      if (one.Cached.ControlType == ControlType.Document) return true;
    }
    return false;
  }

  public static AutomationElementCollection Windows() {
    using (Window.Activate()) return AutomationElement.RootElement.FindAll(TreeScope.Children, Condition.TrueCondition);
  }

  /// "" where all is found.
  public static string MissingIn(AutomationElement window, string process, bool isChat) {
    AutomationElementCollection boxes;
    using (Box.Activate()) boxes = window.FindAll(TreeScope.Descendants, MayBeBox);
    foreach (AutomationElement box in boxes) {
      if (!IsMessageBox(box, process) || EditableText(box) == null) continue;
      if (!isChat) return "";
      string words;
      List<Row> rows = Rows(box, out words);
      Rules.Attribute(rows, "", "");
      return rows.Count == 0 ? "rows" : rows.Exists(row => row.Sender != "") ? "" : "senders";
    }
    return "message box";
  }

  /// A program that has ended or hangs may answer with any error.
  public static bool IsThere(AutomationElement element) {
    try { return element.Current.ProcessId > 0; } catch (Exception) { return false; }
  }

  public static bool IsSendButton(AutomationElement element) {
    return element.Cached.ControlType == ControlType.Button && Regex.IsMatch(element.Cached.Name, @"^(?:Send|Enviar)\b", RegexOptions.IgnoreCase);
  }

  public static bool SaysSent(IntPtr window) {
    try {
      using (Part.Activate()) return AutomationElement.FromHandle(window).FindFirst(TreeScope.Descendants, SentNotice) != null;
    } catch (Exception) { return false; }
  }

  /// The last rows above the box, oldest first: those of the nearest pane around it that has some with an hour. `words`: all
  /// that stands there, also what belongs to no row.
  public static List<Row> Rows(AutomationElement box, out string words) {
    var rows = new List<Row>();
    var all = new List<AutomationElement>();
    try {
      Rect place = box.Current.BoundingRectangle;
      AutomationElement pane = box;
      for (int up = 0; up < 14 && !rows.Exists(row => row.Clock != ""); up++) {
        pane = TreeWalker.ControlViewWalker.GetParent(pane);
        if (pane == null || pane == AutomationElement.RootElement) break;
        List<AutomationElement> parts = Above(place, pane);
        List<Row> found = RowsIn(parts);
        if (found.Count == 0 && rows.Count > 0) continue;
        rows = found.GetRange(Math.Max(0, found.Count - 12), Math.Min(12, found.Count));
        all = parts.FindAll(part => IsWord(part) && (rows.Count == 0 || part.Cached.BoundingRectangle.Top >= rows[0].Top));
      }
    } catch (Exception) { } // what was read serves; the message itself must not be lost
    words = string.Join(" ", all.ConvertAll(part => part.Cached.Name));
    return rows;
  }

  /// In the page's order. The list of chats stands beside the box.
  static List<AutomationElement> Above(Rect box, AutomationElement pane) {
    AutomationElementCollection all;
    using (Part.Activate()) all = pane.FindAll(TreeScope.Descendants, RowsAndWords);
    var above = new List<AutomationElement>();
    foreach (AutomationElement part in all) {
      Rect place = part.Cached.BoundingRectangle;
      bool isAbove = place.Bottom <= box.Top + 8 && place.Right > box.Left && place.Left < box.Right;
      if (IsNowhere(place) ? part.Cached.Name.EndsWith(":") : isAbove) above.Add(part);
    }
    return above;
  }

  /// For the ear only; of that, labels such as "Gilda:" are of use.
  static bool IsNowhere(Rect place) { return place.IsEmpty || place.Width < 2 || place.Height < 2; }
  static bool IsIn(Rect row, Rect part) {
    double middle = (part.Top + part.Bottom) / 2;
    return row.Top <= middle && middle <= row.Bottom;
  }
  static bool IsWord(AutomationElement part) { return part.Cached.ControlType == ControlType.Text; }

  /// Each row begins with the element that holds it.
  static List<Row> RowsIn(List<AutomationElement> parts) {
    var rows = new List<List<AutomationElement>>();
    Rect row = Rect.Empty, pane = Rect.Empty;
    AutomationElement button = null;
    List<AutomationElement> hours = parts.FindAll(part => IsWord(part) && Rules.IsTime(part.Cached.Name));
    List<AutomationElement> withHour = parts.FindAll(part => MayBeRow(part) && hours.Exists(hour => Holds(part, hour)));
    foreach (AutomationElement part in parts) {
      Rect place = part.Cached.BoundingRectangle;
      string name = part.Cached.Name;
      if (part.Cached.ControlType == ControlType.Button) button = part;
      else if (rows.Count > 0 && (IsNowhere(place) || IsIn(row, place))) {
        // a quoted message or a count of hearts is a button named otherwise than its words
        bool isAside = button != null && button.Cached.BoundingRectangle.Contains(place) && !button.Cached.Name.StartsWith(name);
        if ((IsWord(part) && !isAside) || name.EndsWith(":")) rows[rows.Count - 1].Add(part);
      } else if (MayBeRow(part) && withHour.FindAll(one => one != part && Holds(part, one)).Count < 2) { // else it is the pane around them
        row = place;
        pane.Union(place);
        rows.Add(new List<AutomationElement> { part });
      }
    }
    List<Row> read = rows.ConvertAll(one => Read(one, pane)).FindAll(one => one.Text != "");
    read.Sort((a, b) => a.Top.CompareTo(b.Top));
    return read;
  }

  static bool Holds(AutomationElement around, AutomationElement part) {
    return around.Cached.BoundingRectangle.Contains(part.Cached.BoundingRectangle);
  }
  /// Some programs make each message a group that the keyboard reaches.
  static bool MayBeRow(AutomationElement part) {
    ControlType type = part.Cached.ControlType;
    if (IsNowhere(part.Cached.BoundingRectangle)) return false;
    return type == ControlType.DataItem || type == ControlType.ListItem || (type == ControlType.Group &&
      (part.Cached.IsKeyboardFocusable || Regex.IsMatch(part.Cached.LocalizedControlType, "^(?:article|artigo)$")));
  }

  static Row Read(List<AutomationElement> row, Rect pane) {
    Rect said = Rect.Empty, last = Rect.Empty;
    var words = new List<string>();
    foreach (AutomationElement part in row.GetRange(1, row.Count - 1)) {
      string name = part.Cached.Name.Trim();
      if (Bullet.IsMatch(name)) continue;
      Rect place = part.Cached.BoundingRectangle;
      if (words.Count > 0 && last.Contains(place)) words.RemoveAt(words.Count - 1); // a heading, and now its words
      words.Add(name);
      last = place;
      if (!IsNowhere(place)) said.Union(place);
    }
    if (words.Count == 0) words.Add(row[0].Cached.Name);
    double left = said.IsEmpty ? 0 : said.Left - pane.Left, right = said.IsEmpty ? 0 : pane.Right - said.Right;
    Row read = Rules.RowOf(words, left > 2 * right + 20 ? 1 : right > 2 * left + 20 ? -1 : 0);
    read.Top = row[0].Cached.BoundingRectangle.Top;
    return read;
  }
}
