using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Text;

namespace Quorvane.Zandrove;

/// <summary>
/// Reads what <see cref="NetWriter"/> wrote, out of bytes that may be wrong on purpose. After the first fault everything
/// reads as zero and <see cref="Failed"/> stays true: look at it once, at the end, and drop the record whole.
/// </summary>
public ref struct NetReader(ReadOnlySpan<byte> bytes)
{
    ReadOnlySpan<byte> rest = bytes;

    public bool Failed { get; private set; }

    public readonly int Remaining => rest.Length;

    /// <summary>For records that find a value they can't accept.</summary>
    public void Fail()
    {
        Failed = true;
        rest = default;
    }

    public byte Byte()
    {
        ReadOnlySpan<byte> taken = Take(1);
        return Failed ? (byte)0 : taken[0];
    }

    /// <summary>Only 1 is true.</summary>
    public bool Bool() => Byte() == 1;

    public short Short()
    {
        ReadOnlySpan<byte> taken = Take(2);
        return Failed ? (short)0 : BinaryPrimitives.ReadInt16LittleEndian(taken);
    }

    public ushort UShort() => (ushort)Short();

    public int Int()
    {
        ReadOnlySpan<byte> taken = Take(4);
        return Failed ? 0 : BinaryPrimitives.ReadInt32LittleEndian(taken);
    }

    /// <summary>A finite number. Infinity and not-a-number would spread through whatever uses them.</summary>
    public float Float()
    {
        float value = BitConverter.Int32BitsToSingle(Int());
        if (float.IsFinite(value))
            return value;
        Fail();
        return 0;
    }

    public Vector2 Vector2() => new(Float(), Float());

    public Vector3 Vector3() => new(Float(), Float(), Float());

    public int Packed() => (int)PackedUnsigned();

    public uint PackedUnsigned()
    {
        byte first = Byte();
        return first switch
        {
            <= 240 => first,
            <= 248 => 240 + (256u * (first - 241u)) + Byte(),
            249 => 2288 + (256u * Byte()) + Byte(),
            250 => Byte() + (256u * UShort()),
            _ => (uint)Int(),
        };
    }

    public string Text()
    {
        int count = UShort();
        if (count >= NetWriter.TextLimit)
            Fail();
        ReadOnlySpan<byte> taken = Take(count);
        return Failed ? "" : Encoding.UTF8.GetString(taken);
    }

    /// <summary>A 32-bit number that must be one of the enumeration's values.</summary>
    public T Enum<T>()
        where T : struct, Enum => Known<T>(Int());

    /// <summary>A byte that must be one of the enumeration's values.</summary>
    public T ByteEnum<T>()
        where T : struct, Enum => Known<T>(Byte());

    public T Record<T>()
        where T : INetRecord, new()
    {
        var record = new T();
        record.Deserialize(ref this);
        return record;
    }

    /// <summary>Never absent, only empty.</summary>
    /// <param name="leastBytes">What an element takes at least: a count that can't fit is refused before room is made for it.</param>
    public T[] Array<T>(int leastBytes)
        where T : INetRecord, new()
    {
        int count = UShort();
        if (count * leastBytes > rest.Length)
            Fail();
        if (Failed || count == 0)
            return [];
        var records = new T[count];
        for (int i = 0; i < count; i++)
            records[i] = Record<T>();
        return records;
    }

    ReadOnlySpan<byte> Take(int count)
    {
        if (count > rest.Length)
            Fail();
        if (Failed)
            return default;
        ReadOnlySpan<byte> taken = rest[..count];
        rest = rest[count..];
        return taken;
    }

    T Known<T>(int number)
        where T : struct, Enum
    {
        // Players' states hold enumerations, many times a second: Enum.ToObject would box each of them.
        byte small = (byte)number;
        bool isSmall = Unsafe.SizeOf<T>() == sizeof(byte);
        T value = isSmall ? Unsafe.As<byte, T>(ref small) : Unsafe.As<int, T>(ref number);
        if ((!isSmall || small == number) && System.Enum.IsDefined(value))
            return value;
        Fail();
        return default;
    }
}
