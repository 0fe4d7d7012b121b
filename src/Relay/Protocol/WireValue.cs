/*
 * Turns values into tagged bytes and back. Write picks a tag by runtime type and calls itself for
 * what tables and mixed arrays hold; Read switches on that tag and rebuilds the value, with
 * ReadTable and ReadArray calling back into it. Depth and count limits are checked in both
 * directions, but the writer throws where the reader only sets Failed, so whoever reads must check
 * the reader before using the result. Players travel as actor numbers and need a lookup to become
 * players again.
 */
using System.Numerics;

namespace Quorvane.Relay;

/// <summary>
/// Values with their types, as arguments of calls, creation data and table entries carry them: what was written as a byte is read as a byte.
/// What the reader would refuse, the writer refuses first, with an exception: the relay takes it for an attack.
/// </summary>
public static partial class WireValue
{
    /// <summary>
    /// Arguments stand at depth 0, so a value at depth 8 passes and one at depth 9 is refused. This
    /// bounds the recursion of writing, reading and skipping.
    /// </summary>
    const int MaxDepth = 8;
    /// <summary>
    /// Holds for one array, one table or the argument list by itself, not for their sum.
    /// </summary>
    const int MaxCount = 4096;
    const int MaxBytes = Limits.MessageBytes;

    /// <summary>
    /// These numbers go over the wire, so changing one makes older clients and relays misread each
    /// other. Kinds for typed arrays carry one tag, a count and bare elements; Values gives its
    /// elements a tag apiece, so they may differ in type.
    /// </summary>
    enum Kind : byte
    {
        Nothing = 0,
        Bool = 1,
        Byte = 2,
        Int = 3,
        Float = 4,
        Double = 5,
        Text = 6,
        Vector = 7,
        Player = 8,
        Table = 9,
        Bytes = 10,
        Bools = 11,
        Ints = 12,
        Floats = 13,
        Doubles = 14,
        Texts = 15,
        Vectors = 16,
        Players = 17,
        Values = 18,
    }

    /// <summary>Where a received player number becomes a player again.</summary>
    public delegate RelayPlayer? FindPlayer(int actorNumber);

    /// <summary>
    /// A null list is written as a count of 0 and comes back as an empty array, not as null.
    /// </summary>
    public static void WriteAll(WireWriter writer, object?[]? values)
    {
        WriteCount(writer, values?.Length ?? 0);
        foreach (object? value in values ?? [])
            Write(writer, value, 0, mayHoldPlayers: true);
    }

    /// <summary>
    /// Without a lookup, player kinds are refused. After a failure the array keeps its announced
    /// length, with null in the places not reached.
    /// </summary>
    public static object?[] ReadAll(ref WireReader reader, FindPlayer? players) => ReadArray(ref reader, players, 0);

    /// <summary>
    /// The depth is that of the table itself; its values are written one deeper.
    /// </summary>
    public static void WriteTable(WireWriter writer, PropertyTable table, int depth = 0)
    {
        WriteCount(writer, table.Count);
        foreach (var (key, value) in table)
            WriteEntry(writer, key, value, depth);
    }

    /// <summary>One entry of a table, as it stands in the whole one.</summary>
    public static void WriteEntry(WireWriter writer, object key, object? value, int depth = 0)
    {
        if (key is not (string or int or byte))
            throw new ArgumentException($"A table key must be text, int or byte, not {key.GetType().Name} ({key}).");
        // The key counts at the table's own depth, its value one below. A table at depth 8 may
        // therefore be sent empty, but the value of a first entry would stand at depth 9 and
        // throw.
        Write(writer, key, depth, mayHoldPlayers: false);
        Write(writer, value, depth + 1, mayHoldPlayers: false);
    }

    /// <summary>
    /// After a failure this returns the entries read so far, so the table alone does not tell
    /// whether it is whole.
    /// </summary>
    public static PropertyTable ReadTable(ref WireReader reader, int depth = 0)
    {
        var table = new PropertyTable();
        int count = reader.Count(MaxCount);
        for (int i = 0; i < count && !reader.Failed; i++)
        {
            // Null means that ReadKey met a wrong kind and has failed the reader already.
            if (ReadKey(ref reader) is not { } key)
                break;
            // No lookup is passed on, which is how players inside a table get refused at any
            // depth.
            table[key] = Read(ref reader, null, depth + 1);
        }

        return table;
    }

    static void Write(WireWriter writer, object? value, int depth, bool mayHoldPlayers)
    {
        if (depth > MaxDepth)
            throw new ArgumentException($"Tables and arrays that are nested more than {MaxDepth} deep cannot be sent.");
        switch (value)
        {
            // Must stand before the cases that write players. The condition covers both patterns,
            // a single player and an array of them.
            case RelayPlayer or RelayPlayer[] when !mayHoldPlayers:
                throw new ArgumentException("A table cannot hold players, who mean nothing once they have left. Put in their actor numbers.");
            case null:
                Tag(writer, Kind.Nothing);
                break;
            case bool flag:
                Tag(writer, Kind.Bool).Bool(flag);
                break;
            case byte small:
                Tag(writer, Kind.Byte).Byte(small);
                break;
            case int number:
                Tag(writer, Kind.Int).Int(number);
                break;
            case float number:
                Tag(writer, Kind.Float).Float(number);
                break;
            case double number:
                Tag(writer, Kind.Double).Double(number);
                break;
            case string text:
                Tag(writer, Kind.Text).Text(text);
                break;
            case Vector3 vector:
                Tag(writer, Kind.Vector).Vector(vector);
                break;
            case RelayPlayer player:
                Tag(writer, Kind.Player).Int(player.ActorNumber);
                break;
            case PropertyTable table:
                WriteTable(Tag(writer, Kind.Table), table, depth);
                break;

            // The runtime takes an sbyte[] for a byte[] and an uint[] for an int[], so the exact type is compared.
            case byte[] bytes when value.GetType() == typeof(byte[]):
                Tag(writer, Kind.Bytes).Bytes(bytes);
                break;
            case int[] numbers when value.GetType() == typeof(int[]):
                WriteArray(writer, Kind.Ints, numbers, static (w, v) => w.Int(v));
                break;
            case bool[] flags:
                WriteArray(writer, Kind.Bools, flags, static (w, v) => w.Bool(v));
                break;
            case float[] numbers:
                WriteArray(writer, Kind.Floats, numbers, static (w, v) => w.Float(v));
                break;
            case double[] numbers:
                WriteArray(writer, Kind.Doubles, numbers, static (w, v) => w.Double(v));
                break;
            case string[] texts:
                WriteArray(writer, Kind.Texts, texts, static (w, v) => w.Text(v));
                break;
            case Vector3[] vectors:
                WriteArray(writer, Kind.Vectors, vectors, static (w, v) => w.Vector(v));
                break;
            case RelayPlayer[] players:
                WriteArray(writer, Kind.Players, players, static (w, v) => w.Int(v.ActorNumber));
                break;
            // Must come after the arrays of strings and players, which the runtime also takes for
            // object arrays. Other arrays of reference types land here too: a byte[][] is sent as
            // Values and comes back as an object array that holds byte arrays.
            case object?[] values:
                WriteCount(Tag(writer, Kind.Values), values.Length);
                // Nesting costs one level, and the permission to hold players is inherited: yes
                // within arguments, no within a table.
                foreach (object? inner in values)
                    Write(writer, inner, depth + 1, mayHoldPlayers);
                break;
            default:
                throw new ArgumentException($"{value.GetType().Name} cannot be sent. Send bool, byte, int, float, double, text, a vector, a player, a table, or an array of these.");
        }
    }

    /// <summary>Compares by content, through arrays and tables.</summary>
    public static bool AreSame(object? one, object? other) => (one, other) switch
    {
        (PropertyTable a, PropertyTable b) => a.Count == b.Count && a.All(entry => b.TryGetValue(entry.Key, out object? value) && AreSame(entry.Value, value)),
        (byte[] a, byte[] b) => a.AsSpan().SequenceEqual(b),
        (Array a, Array b) => a.GetType() == b.GetType() && a.Cast<object?>().SequenceEqual(b.Cast<object?>(), ContentComparer.Instance),
        _ => Equals(one, other),
    };

    /// <summary>
    /// Null can mean a written null, a player who was not found or a failure; only the reader's
    /// Failed tells the last apart.
    /// </summary>
    static object? Read(ref WireReader reader, FindPlayer? players, int depth)
    {
        if (depth > MaxDepth)
        {
            reader.Fail();
            return null;
        }

        // A reader that has failed gives 0 here, which is Nothing, so later reads end quickly with
        // null.
        switch ((Kind)reader.Byte())
        {
            case Kind.Nothing:
                return null;
            case Kind.Bool:
                return reader.Bool();
            case Kind.Byte:
                return reader.Byte();
            case Kind.Int:
                return reader.Int();
            case Kind.Float:
                return reader.Float();
            case Kind.Double:
                return reader.Double();
            case Kind.Text:
                return reader.Text(MaxBytes);
            case Kind.Vector:
                return reader.Vector();
            // With no lookup the guard is false and the tag falls to the default, which fails.
            case Kind.Player when players != null:
                return players(reader.Int());
            case Kind.Table:
                return ReadTable(ref reader, depth);
            case Kind.Bytes:
                // The reader's span only looks into the message, so the bytes are copied to
                // outlive it.
                return reader.Bytes(MaxBytes).ToArray();
            case Kind.Bools:
                bool[] flags = new bool[reader.Count(MaxCount)];
                foreach (ref bool flag in flags.AsSpan())
                    flag = reader.Bool();
                return flags;
            case Kind.Ints:
                int[] ints = new int[reader.Count(MaxCount)];
                foreach (ref int number in ints.AsSpan())
                    number = reader.Int();
                return ints;
            case Kind.Floats:
                float[] floats = new float[reader.Count(MaxCount)];
                foreach (ref float number in floats.AsSpan())
                    number = reader.Float();
                return floats;
            case Kind.Doubles:
                double[] doubles = new double[reader.Count(MaxCount)];
                foreach (ref double number in doubles.AsSpan())
                    number = reader.Double();
                return doubles;
            case Kind.Texts:
                return reader.Texts(MaxCount, MaxBytes);
            case Kind.Vectors:
                // Count asks for just one byte per element, while a vector takes twelve. With 100
                // bytes left a count of 100 passes, eight vectors are read, and the ninth fails
                // the reader; the rest are filled with zeros.
                var vectors = new Vector3[reader.Count(MaxCount)];
                foreach (ref var vector in vectors.AsSpan())
                    vector = reader.Vector();
                return vectors;
            case Kind.Players when players != null:
                // A player who has left is missing from the array, as from the room.
                var found = new List<RelayPlayer>();
                // Numbers without a player are still read, so that the next value starts at the
                // right byte. Three numbers of which one is unknown give an array of two.
                for (int i = reader.Count(MaxCount); i > 0; i--)
                {
                    if (players(reader.Int()) is { } player)
                        found.Add(player);
                }

                return found.ToArray();
            case Kind.Values:
                return ReadArray(ref reader, players, depth + 1);
            default:
                reader.Fail();
                return null;
        }
    }

    /// <summary>Only what a key may be: a table as a key of a table, and so on, would run the stack full.</summary>
    static object? ReadKey(ref WireReader reader)
    {
        switch ((Kind)reader.Byte())
        {
            case Kind.Byte:
                return reader.Byte();
            case Kind.Int:
                return reader.Int();
            case Kind.Text:
                return reader.Text(MaxBytes);
            default:
                reader.Fail();
                return null;
        }
    }

    /// <summary>
    /// Here the depth is that of the elements, not of the array, so callers add the level
    /// themselves.
    /// </summary>
    static object?[] ReadArray(ref WireReader reader, FindPlayer? players, int depth)
    {
        object?[] values = new object?[reader.Count(MaxCount)];
        for (int i = 0; i < values.Length && !reader.Failed; i++)
            values[i] = Read(ref reader, players, depth);
        return values;
    }

    /// <summary>
    /// The elements go without tags: the int array 1, 2 becomes the bytes 12, 2, 2, 4, which are
    /// tag, count and the two zigzag numbers.
    /// </summary>
    static void WriteArray<T>(WireWriter writer, Kind kind, T[] values, Action<WireWriter, T> write)
    {
        WriteCount(Tag(writer, kind), values.Length);
        foreach (T value in values)
            write(writer, value);
    }

    static void WriteCount(WireWriter writer, int count)
    {
        // Checked before the count is written: 4096 still passes, 4097 throws.
        if (count > MaxCount)
            throw new ArgumentException($"{count} values at once cannot be sent: {MaxCount} is the limit.");
        writer.UInt((uint)count);
    }

    /// <summary>
    /// Returns the writer, so that the content can be chained right behind its tag.
    /// </summary>
    static WireWriter Tag(WireWriter writer, Kind kind) => writer.Byte((byte)kind);

    /// <summary>
    /// Lets SequenceEqual compare elements through AreSame, so that nested arrays and tables count
    /// by content instead of by reference.
    /// </summary>
    sealed class ContentComparer : IEqualityComparer<object?>
    {
        public static readonly ContentComparer Instance = new();

        bool IEqualityComparer<object?>.Equals(object? x, object? y) => AreSame(x, y);

        /// <summary>
        /// Values with the same content must have the same hash, and a constant guarantees it.
        /// SequenceEqual asks only for Equals; in a hash table, everything would share one bucket.
        /// </summary>
        int IEqualityComparer<object?>.GetHashCode(object? obj) => 0;
    }
}
