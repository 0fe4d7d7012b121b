using System.Globalization;
using System.Text;

namespace Quorvane.Zandrove.Tools;

/// <summary>What one client knows at one place in the room's order, as numbers with names. Comparing two of them costs no texts.</summary>
public sealed class MatchDigest
{
    readonly List<(string Name, int Of, double Value)> entries = [];

    /// <summary>Two digests with the same entries have the same one.</summary>
    public ulong Hash { get; private set; }

    public void Clear()
    {
        entries.Clear();
        Hash = 14695981039346656037;
    }

    /// <param name="name">What it is: a constant text.</param>
    /// <param name="of">Whose: an actor number, an object's id, or 0.</param>
    public void Add(string name, int of, double value)
    {
        entries.Add((name, of, value));
        Mix((ulong)name.Length);
        Mix((ulong)of);
        Mix(BitConverter.DoubleToUInt64Bits(value));
    }

    public MatchDigest Copy()
    {
        var copy = new MatchDigest { Hash = Hash };
        copy.entries.AddRange(entries);
        return copy;
    }

    /// <summary>Names what the two don't have in common.</summary>
    public string DifferenceFrom(MatchDigest other) =>
        $"{Describe(entries.Except(other.entries))} here, {Describe(other.entries.Except(entries))} there";

    static string Describe(IEnumerable<(string Name, int Of, double Value)> some)
    {
        var text = new StringBuilder();
        foreach (var (name, of, value) in some)
            text.Append(CultureInfo.InvariantCulture, $"{(text.Length == 0 ? "" : ", ")}{name} of {of} = {value}");
        return text.Length == 0 ? "nothing more" : text.ToString();
    }

    void Mix(ulong value) => Hash = (Hash ^ value) * 1099511628211;
}
