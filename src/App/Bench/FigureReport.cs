using System.Globalization;

namespace Quorvane.Zandrove.App.Bench;

/// <summary>Prints measured figures, one a line: name, value, unit, goal.</summary>
public sealed class FigureReport(TextWriter output)
{
    /// <summary>How many figures missed their goal so far.</summary>
    public int Missed { get; private set; }

    public void BeginGroup(string name) => output.WriteLine($"\n{name}");

    /// <summary>A figure that must not be larger than its goal.</summary>
    public void AtMost(string name, double value, string unit, double goal) => Print(name, value, unit, $"at most {Format(goal)}", value <= goal);

    /// <summary>A figure that must not be smaller than its goal.</summary>
    public void AtLeast(string name, double value, string unit, double goal) => Print(name, value, unit, $"at least {Format(goal)}", value >= goal);

    /// <summary>A figure without a goal, printed for comparison.</summary>
    public void Note(string name, double value, string unit) => Print(name, value, unit, "", true);

    /// <summary>How many processes wanted to run in the last minute: figures of a busy machine say little.</summary>
    public void NoteLoadOfMachine()
    {
        if (File.Exists("/proc/loadavg"))
            Note("load of the machine over the last minute", double.Parse(File.ReadAllText("/proc/loadavg").Split(' ')[0], CultureInfo.InvariantCulture), "processes");
    }

    void Print(string name, double value, string unit, string goal, bool met)
    {
        if (!met)
            Missed++;
        output.WriteLine($"  {name,-52} {Format(value),12} {unit,-10} {goal,-18} {(met ? "" : "MISSED")}".TrimEnd());
    }

    static string Format(double value) => value.ToString(Math.Abs(value) < 10 ? "0.###" : "#,0.#", CultureInfo.InvariantCulture);
}
