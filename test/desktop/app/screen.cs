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
    public bool IsEmpty { get { return Right <= Left; } }
    public bool Contains(Rect r) { return r.Left >= Left && r.Right <= Right && r.Top >= Top && r.Bottom <= Bottom; }
    public void Union(Rect r) {
      this = IsEmpty ? r : new Rect(Math.Min(Left, r.Left), Math.Min(Top, r.Top), Math.Max(Right, r.Right), Math.Max(Bottom, r.Bottom));
    }
  }
}

namespace System.Windows.Automation {
  public class AutomationPattern { }
  public class AutomationTextAttribute { }
  public class AutomationProperty { public Func<AutomationElement, object> Of; }
  public class ControlType {
    public static readonly ControlType Edit = new ControlType(), Document = new ControlType(), Text = new ControlType(), Pane = new ControlType(),
      ListItem = new ControlType(), DataItem = new ControlType(), Button = new ControlType(), Hyperlink = new ControlType();
  }

  public class Condition {
    public Predicate<AutomationElement> Holds;
    public static readonly Condition TrueCondition = new Condition { Holds = e => true };
  }
  public enum PropertyConditionFlags { None, IgnoreCase }
  public class PropertyCondition : Condition {
    public PropertyCondition(AutomationProperty property, object value) { Holds = e => value.Equals(property.Of(e)); }
    public PropertyCondition(AutomationProperty property, object value, PropertyConditionFlags flags) : this(property, value) { }
  }
  public class OrCondition : Condition {
    public OrCondition(params Condition[] any) { Holds = e => Array.Exists(any, condition => condition.Holds(e)); }
  }
  public enum TreeScope { Descendants }
  public class CacheRequest : IDisposable {
    public void Add(AutomationProperty property) { }
    public IDisposable Activate() { return this; }
    public void Dispose() { }
  }
  public class AutomationElementCollection : List<AutomationElement> { }

  public class AutomationElement {
    public static readonly AutomationProperty NameProperty = new AutomationProperty { Of = e => e.about.Name },
      ControlTypeProperty = new AutomationProperty { Of = e => e.about.ControlType }, BoundingRectangleProperty = new AutomationProperty(),
      LocalizedControlTypeProperty = new AutomationProperty { Of = e => "" };
    public static readonly AutomationElement RootElement = new AutomationElement(ControlType.Pane, "", new Rect());
    public static AutomationElement FocusedElement { get; set; }
    public static AutomationElement FromHandle(IntPtr window) { return RootElement; }

    public struct AutomationElementInformation {
      public string Name;
      public ControlType ControlType;
      public Rect BoundingRectangle;
      public bool IsPassword, IsEnabled;
      public int ProcessId;
    }
    AutomationElementInformation about;
    readonly List<AutomationElement> inside = new List<AutomationElement>();
    public AutomationElement Parent;
    public string Value;
    public bool Gone;

    public AutomationElement(ControlType type, string name, Rect place, params AutomationElement[] inside) {
      about = new AutomationElementInformation { Name = name, ControlType = type, BoundingRectangle = place, IsEnabled = true, ProcessId = 1 };
      foreach (AutomationElement part in inside) Add(part);
    }
    public void Add(AutomationElement part) { part.Parent = this; inside.Add(part); }

    public AutomationElementInformation Cached { get { return about; } }
    // a dead program gives one error or another
    public AutomationElementInformation Current { get { if (Gone) throw new Runtime.InteropServices.COMException(); return about; } }
    public int[] GetRuntimeId() { return new[] { GetHashCode() }; }
    public bool TryGetCurrentPattern(AutomationPattern wanted, out object pattern) {
      pattern = wanted == ValuePattern.Pattern && Value != null ? new ValuePattern(Value) : null;
      return pattern != null;
    }
    public AutomationElementCollection FindAll(TreeScope scope, Condition condition) {
      var found = new AutomationElementCollection();
      Collect(condition, found);
      return found;
    }
    public AutomationElement FindFirst(TreeScope scope, Condition condition) {
      AutomationElementCollection found = FindAll(scope, condition);
      return found.Count > 0 ? found[0] : null;
    }
    void Collect(Condition condition, AutomationElementCollection found) {
      foreach (AutomationElement part in inside) {
        if (condition.Holds(part)) found.Add(part);
        part.Collect(condition, found);
      }
    }
  }
  public class TreeWalker {
    public static readonly TreeWalker ControlViewWalker = new TreeWalker();
    public AutomationElement GetParent(AutomationElement element) { return element.Parent; }
  }

  public class ValuePattern {
    public static readonly AutomationPattern Pattern = new AutomationPattern();
    public struct ValuePatternInformation { public string Value; public bool IsReadOnly; }
    public readonly ValuePatternInformation Current;
    public ValuePattern(string value) { Current = new ValuePatternInformation { Value = value }; }
  }
  public class TextPatternRange {
    public string GetText(int length) { return ""; }
    public object GetAttributeValue(AutomationTextAttribute attribute) { return null; }
  }
  public class TextPattern {
    public static readonly AutomationPattern Pattern = new AutomationPattern();
    public static readonly AutomationTextAttribute IsReadOnlyAttribute = new AutomationTextAttribute();
    public TextPatternRange DocumentRange = new TextPatternRange();
  }
}
