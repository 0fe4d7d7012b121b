/*
 * Walks encoded values and moves the reader past them, so that a message can be checked without
 * building what it holds. SkipAll goes through the argument list; Skip reads one tag and either
 * descends into a table or a mixed array or hands plain contents to SkipSingle. The reader is the
 * only state, and a refusal shows only as its Failed, which the caller must ask for afterwards.
 * Kinds, limits and depths here must change together with those in Read.
 */
using System.Text.Unicode;

namespace Quorvane.Relay;

public static partial class WireValue
{
    /// <summary>
    /// Checks arguments without making them: accepts exactly what <see cref="ReadAll"/> accepts. The relay passes calls on as they are, and
    /// nobody shall keep it busy with arrays that it throws away.
    /// </summary>
    public static void SkipAll(ref WireReader reader) => SkipArray(ref reader, 0, mayHoldPlayers: true);

    static void SkipArray(ref WireReader reader, int depth, bool mayHoldPlayers)
    {
        // Count refuses more values than bytes are left, which fits because a value takes at least
        // its tag byte. The loop ends at the first failure instead of counting down thousands of
        // empty reads.
        for (int i = reader.Count(MaxCount); i > 0 && !reader.Failed; i--)
            Skip(ref reader, depth, mayHoldPlayers);
    }

    /// <summary>
    /// The depth is that of the value about to be read: 0 for an argument, one more inside a table
    /// or a mixed array.
    /// </summary>
    static void Skip(ref WireReader reader, int depth, bool mayHoldPlayers)
    {
        if (depth > MaxDepth)
        {
            reader.Fail();
            return;
        }

        var kind = (Kind)reader.Byte();
        switch (kind)
        {
            case Kind.Table:
                for (int i = reader.Count(MaxCount); i > 0 && !reader.Failed; i--)
                {
                    SkipKey(ref reader);
                    // The flag stays false all the way down, so an array inside a table may not
                    // hold players either.
                    Skip(ref reader, depth + 1, mayHoldPlayers: false);
                }

                break;
            case Kind.Values:
                SkipArray(ref reader, depth + 1, mayHoldPlayers);
                break;
            case Kind.Player or Kind.Players when !mayHoldPlayers:
                reader.Fail();
                break;
            default:
                var single = SingleOf(kind);
                // A kind that is its own single has no count here. Ints with a count of 3 runs
                // SkipSingle three times as Int, while Bytes runs it once and reads its own length
                // there. An unknown tag also runs once and fails in SkipSingle.
                for (int i = single == kind ? 1 : reader.Count(MaxCount); i > 0 && !reader.Failed; i--)
                    SkipSingle(ref reader, single);
                break;
        }
    }

    /// <summary>What an array of this kind consists of. Every other kind is its own.</summary>
    static Kind SingleOf(Kind kind) => kind switch
    {
        Kind.Bools => Kind.Bool,
        Kind.Ints => Kind.Int,
        Kind.Floats => Kind.Float,
        Kind.Doubles => Kind.Double,
        Kind.Texts => Kind.Text,
        Kind.Vectors => Kind.Vector,
        Kind.Players => Kind.Player,
        _ => kind,
    };

    static void SkipKey(ref WireReader reader)
    {
        var kind = (Kind)reader.Byte();
        if (kind is Kind.Byte or Kind.Int or Kind.Text)
            SkipSingle(ref reader, kind);
        else
            reader.Fail();
    }

    static void SkipSingle(ref WireReader reader, Kind kind)
    {
        switch (kind)
        {
            case Kind.Nothing:
                break;
            case Kind.Bool:
                reader.Bool();
                break;
            case Kind.Byte:
                reader.Byte();
                break;
            case Kind.Int or Kind.Player:
                reader.Int();
                break;
            case Kind.Float:
                reader.Float();
                break;
            case Kind.Double:
                reader.Double();
                break;
            case Kind.Vector:
                reader.Vector();
                break;
            case Kind.Bytes:
                reader.Bytes(MaxBytes);
                break;
            // Invalid UTF-8 makes the guard false and falls to the default, which fails. A length
            // that does not fit yields an empty span, which passes as valid, but the reader has
            // failed by then.
            case Kind.Text when Utf8.IsValid(reader.Bytes(MaxBytes)):
                break;
            default:
                reader.Fail();
                break;
        }
    }
}
