using System.Buffers.Binary;
using System.Numerics;
using System.Text;

namespace Quorvane.Relay;

/// <summary>
/// Reads what <see cref="WireWriter"/> wrote. Nothing throws: after the first thing that does not fit, every read gives an empty value
/// and <see cref="Failed"/> stays true, so that a caller reads the whole message and asks once.
/// </summary>
public ref struct WireReader(ReadOnlySpan<byte> data)
{
    static readonly UTF8Encoding StrictUtf8 = new(false, true);

    readonly ReadOnlySpan<byte> data = data;
    int position;

    public bool Failed { get; private set; }

    public readonly int Position => position;

    public readonly int Left => data.Length - position;

    /// <summary>Everything was read and nothing was wrong.</summary>
    public readonly bool IsComplete => !Failed && position == data.Length;

    public void Fail()
    {
        Failed = true;
        position = data.Length;
    }

    public ReadOnlySpan<byte> Raw(int count)
    {
        if (count < 0 || count > Left)
        {
            Fail();
            return default;
        }

        var taken = data.Slice(position, count);
        position += count;
        return taken;
    }

    /// <summary>What has not been read yet.</summary>
    public ReadOnlySpan<byte> Rest() => Raw(Left);

    /// <summary>What was read since this position.</summary>
    public readonly ReadOnlySpan<byte> Since(int start) => Failed ? default : data[start..position];

    public byte Byte()
    {
        var taken = Raw(1);
        return taken.IsEmpty ? (byte)0 : taken[0];
    }

    public bool Bool()
    {
        byte value = Byte();
        if (value > 1)
            Fail();
        return value == 1;
    }

    public uint UInt()
    {
        uint value = 0;
        for (int shift = 0; shift < 35; shift += 7)
        {
            byte part = Byte();
            if (shift == 28 && part > 0x0F)
                break;
            value |= (uint)(part & 0x7F) << shift;
            if ((part & 0x80) == 0)
                return value;
        }

        Fail();
        return 0;
    }

    public int Int()
    {
        uint value = UInt();
        return (int)(value >> 1) ^ -(int)(value & 1);
    }

    /// <summary>A number of things that follow. More than the limit, or more than the bytes left could hold, is a failure.</summary>
    public int Count(int limit)
    {
        uint value = UInt();
        if (value <= limit && value <= Left)
            return (int)value;
        Fail();
        return 0;
    }

    public float Float()
    {
        var taken = Raw(4);
        float value = taken.IsEmpty ? 0 : BinaryPrimitives.ReadSingleLittleEndian(taken);
        if (float.IsFinite(value))
            return value;
        Fail();
        return 0;
    }

    public double Double()
    {
        var taken = Raw(8);
        double value = taken.IsEmpty ? 0 : BinaryPrimitives.ReadDoubleLittleEndian(taken);
        if (double.IsFinite(value))
            return value;
        Fail();
        return 0;
    }

    public Vector3 Vector() => new(Float(), Float(), Float());

    public Quaternion Rotation() => new(Float(), Float(), Float(), Float());

    public ReadOnlySpan<byte> Bytes(int limit) => Raw(Count(limit));

    /// <summary>A text of at most this many bytes.</summary>
    public string Text(int limit)
    {
        var taken = Bytes(limit);
        if (taken.IsEmpty)
            return "";
        try
        {
            return StrictUtf8.GetString(taken);
        }
        catch (DecoderFallbackException)
        {
            Fail();
            return "";
        }
    }

    public string[] Texts(int countLimit, int textLimit)
    {
        string[] texts = new string[Count(countLimit)];
        for (int i = 0; i < texts.Length; i++)
            texts[i] = Text(textLimit);
        return texts;
    }
}
