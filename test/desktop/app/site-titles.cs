// A line "process|title" in, the recognised site out.
using System;

public static class Titles {
  public static void Main(string[] marked) {
    for (string line = Console.ReadLine(); line != null; line = Console.ReadLine()) {
      string[] seen = line.Split(new[] { '|' }, 2);
      Console.WriteLine(FocusSentinel.SiteOf(seen[0], seen[1], marked[0]));
    }
  }
}
