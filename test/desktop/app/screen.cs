// A made-up screen behind the calls that the Windows helpers make: windows, message boxes, rows.
using System;
using System.Collections;
using System.Collections.Generic;

/// Stands where the helpers ask Windows which window is in front.
public static class Front {
  public static uint Pid;
  public static string Title = "";
  public static IntPtr GetForegroundWindow() { return (IntPtr)(long)Pid; }
  public static uint GetWindowThreadProcessId(IntPtr window, out uint pid) { pid = Pid; return 1; }
  public static int GetWindowText(IntPtr window, System.Text.StringBuilder text, int length) { text.Append(Title); return Title.Length; }
}

namespace System.Windows {
  public struct Rect {
    public double Left, Top, Right, Bottom;
    public Rect(double left, double top, double right, double bottom) { Left = left; Top = top; Right = right; Bottom = bottom; }
    public static Rect Empty { get { return new Rect(); } }
    public bool IsEmpty { get { return Width == 0 && Height == 0 && Top == 0; } }
    public double Width { get { return Right - Left; } }
    public double Height { get { return Bottom - Top; } }
    public bool Contains(Rect r) { return r.Left >= Left && r.Right <= Right && r.Top >= Top && r.Bottom <= Bottom; }
    public void Union(Rect r) {
      this = IsEmpty ? r : new Rect(Math.Min(Left, r.Left), Math.Min(Top, r.Top), Math.Max(Right, r.Right), Math.Max(Bottom, r.Bottom));
    }
  }
}

namespace System.Windows.Automation {
  public class AutomationPattern { }
  public class AutomationTextAttribute { }
  public class AutomationProperty {
    public Func<AutomationElement, object> Of;
    public AutomationProperty(Func<AutomationElement, object> of) { Of = of; }
  }
  public class ControlType {
    public static readonly ControlType Edit = new ControlType(), Document = new ControlType(), Text = new ControlType(), Pane = new ControlType(),
      Group = new ControlType(), List = new ControlType(), ListItem = new ControlType(), DataItem = new ControlType(), Button = new ControlType(),
      Hyperlink = new ControlType();
  }

  public class Condition {
    public Predicate<AutomationElement> Holds;
    public static readonly Condition TrueCondition = new Condition { Holds = e => true };
  }
  public static class Automation {
    public static readonly Condition RawViewCondition = Condition.TrueCondition, ControlViewCondition = new Condition { Holds = e => e.IsControl };
  }
  public enum PropertyConditionFlags { None, IgnoreCase }
  public class PropertyCondition : Condition {
    public PropertyCondition(AutomationProperty property, object value) { Holds = e => value.Equals(property.Of(e)); }
    public PropertyCondition(AutomationProperty property, object value, PropertyConditionFlags flags) : this(property, value) { }
  }
  public class OrCondition : Condition {
    public OrCondition(params Condition[] any) { Holds = e => Array.Exists(any, condition => condition.Holds(e)); }
  }
  public enum TreeScope { Children, Descendants }
  /// Says what a call brings along, and from which view of the tree.
  public class CacheRequest : IDisposable {
    public static CacheRequest Current = new CacheRequest();
    public readonly List<AutomationProperty> Properties = new List<AutomationProperty>();
    public Condition TreeFilter = Automation.ControlViewCondition;
    CacheRequest before;
    public void Add(AutomationProperty property) { Properties.Add(property); }
    public IDisposable Activate() { before = Current; Current = this; return this; }
    public void Dispose() { Current = before; }
  }
  public class AutomationElementCollection : List<AutomationElement> { }

  public class AutomationElement {
    public static readonly AutomationProperty NameProperty = new AutomationProperty(e => e.Name), ControlTypeProperty = new AutomationProperty(e => e.Type),
      BoundingRectangleProperty = new AutomationProperty(e => e.Place), ProcessIdProperty = new AutomationProperty(e => (int)Front.Pid),
      LocalizedControlTypeProperty = new AutomationProperty(e => ""), IsPasswordProperty = new AutomationProperty(e => false),
      IsKeyboardFocusableProperty = new AutomationProperty(e => e.IsFocusable),
      IsValuePatternAvailableProperty = new AutomationProperty(e => e.Value != null);
    public static readonly AutomationElement RootElement = new AutomationElement(ControlType.Pane, "", new Rect());
    static AutomationElement focused;
    public static AutomationElement FocusedElement {
      get { return focused == null ? null : focused.InView().Brought(); }
      set { focused = value; }
    }
    public static AutomationElement FromHandle(IntPtr window) { return RootElement; }
    /// How often the helper has waited for the program in front.
    public static int Calls;

    public readonly ControlType Type;
    public string Name, Value;
    public readonly Rect Place;
    public AutomationElement Parent;
    public bool Gone, IsFocusable;
    public readonly List<AutomationElement> Inside = new List<AutomationElement>();
    List<AutomationProperty> brought = new List<AutomationProperty>();

    public AutomationElement(ControlType type, string name, Rect place, params AutomationElement[] inside) {
      Type = type;
      Name = name;
      Place = place;
      foreach (AutomationElement part in inside) Add(part);
    }
    public void Add(AutomationElement part) { part.Parent = this; Inside.Add(part); }

    /// As browsers answer: the words in a row, a button or a link belong to it, and a group that says and does nothing is none.
    public bool IsControl {
      get {
        if (Type == ControlType.Group || Type == ControlType.ListItem) return Name != "" || IsFocusable;
        for (AutomationElement around = Parent; Type == ControlType.Text && around != null; around = around.Parent) {
          ControlType type = around.Type;
          if (type == ControlType.DataItem || type == ControlType.ListItem || type == ControlType.Button || type == ControlType.Hyperlink) return false;
        }
        return true;
      }
    }

    /// Itself, or what it belongs to in the view that is asked for.
    public AutomationElement InView() {
      return Parent == null || CacheRequest.Current.TreeFilter.Holds(this) ? this : Parent.InView();
    }
    public AutomationElement Brought() {
      Calls++;
      brought = CacheRequest.Current.Properties;
      return this;
    }
    public object GetCachedPropertyValue(AutomationProperty property) {
      if (!brought.Contains(property)) throw new InvalidOperationException("not asked for");
      return property.Of(this);
    }
    public AutomationElementInformation Cached { get { return new AutomationElementInformation(GetCachedPropertyValue); } }
    public AutomationElementInformation Current {
      get {
        if (Gone) throw new Runtime.InteropServices.COMException(); // a dead program gives one error or another
        return new AutomationElementInformation(property => { Calls++; return property.Of(this); });
      }
    }
    public struct AutomationElementInformation {
      readonly Func<AutomationProperty, object> of;
      public AutomationElementInformation(Func<AutomationProperty, object> of) { this.of = of; }
      public string Name { get { return (string)of(NameProperty); } }
      public string LocalizedControlType { get { return (string)of(LocalizedControlTypeProperty); } }
      public ControlType ControlType { get { return (ControlType)of(ControlTypeProperty); } }
      public Rect BoundingRectangle { get { return (Rect)of(BoundingRectangleProperty); } }
      public bool IsPassword { get { return (bool)of(IsPasswordProperty); } }
      public bool IsKeyboardFocusable { get { return (bool)of(IsKeyboardFocusableProperty); } }
      public int ProcessId { get { return (int)of(ProcessIdProperty); } }
    }

    public int[] GetRuntimeId() { return new[] { GetHashCode() }; }
    public bool TryGetCurrentPattern(AutomationPattern wanted, out object pattern) {
      Calls++;
      pattern = wanted == TextPattern.Pattern && Text != null ? new TextPattern(Text) : null;
      return pattern != null;
    }
    /// Of a mail program's page, which gives no value.
    public string Text;

    public AutomationElementCollection FindAll(TreeScope scope, Condition condition) {
      Calls++;
      var found = new AutomationElementCollection();
      Collect(scope, condition, found);
      return found;
    }
    public AutomationElement FindFirst(TreeScope scope, Condition condition) {
      AutomationElementCollection found = FindAll(scope, condition);
      return found.Count > 0 ? found[0] : null;
    }
    void Collect(TreeScope scope, Condition condition, AutomationElementCollection found) {
      foreach (AutomationElement part in Inside) {
        if (CacheRequest.Current.TreeFilter.Holds(part) && condition.Holds(part)) {
          found.Add(part);
          part.brought = CacheRequest.Current.Properties;
        }
        if (scope == TreeScope.Descendants) part.Collect(scope, condition, found);
      }
    }
  }
  public class TreeWalker {
    public static readonly TreeWalker ControlViewWalker = new TreeWalker();
    public AutomationElement GetParent(AutomationElement element) {
      using (new CacheRequest().Activate()) element = element.Parent == null ? null : element.Parent.InView();
      return element == null ? null : element.Brought();
    }
    public AutomationElement GetParent(AutomationElement element, CacheRequest request) { using (request.Activate()) return GetParent(element); }
  }

  public static class ValuePattern {
    public static readonly AutomationProperty ValueProperty = new AutomationProperty(e => e.Value), IsReadOnlyProperty = new AutomationProperty(e => false);
  }
  public class TextPatternRange {
    public string Text;
    public string GetText(int length) { return Text; }
    public object GetAttributeValue(AutomationTextAttribute attribute) { return false; }
  }
  public class TextPattern {
    public static readonly AutomationPattern Pattern = new AutomationPattern();
    public static readonly AutomationTextAttribute IsReadOnlyAttribute = new AutomationTextAttribute();
    public readonly TextPatternRange DocumentRange;
    public TextPattern(string text) { DocumentRange = new TextPatternRange { Text = text }; }
  }
}
