/*
 * Builds a message by appending to a byte array that is kept between messages. Everything ends in
 * Take, which reserves space behind Length and enlarges the array when needed; the writing methods
 * return the writer, so calls can be chained. The order of calls is the format, since nothing
 * marks where a field begins: the reader must ask for the same things in the same order. Clear
 * starts the next message.
 */
using System.Buffers.Binary;
using System.Numerics;
using System.Text;

namespace Quorvane.Relay;

/// <summary>
/// Writes messages into one buffer that grows and is used again. Numbers are little-endian; lengths and ids take as many bytes as they need.
/// </summary>
public sealed class WireWriter(int capacity = 256)
{
    byte[] buffer = new byte[capacity];

    public int Length { get; private set; }

    /// <summary>
    /// A view into the buffer, not a copy. Use it before the next write or Clear, after which the
    /// bytes may be overwritten or the buffer replaced.
    /// </summary>
    public ReadOnlySpan<byte> Written => buffer.AsSpan(0, Length);

    public void Clear() => Length = 0;

    public WireWriter Byte(byte value)
    {
        Take(1)[0] = value;
        return this;
    }

    public WireWriter Bool(bool value) => Byte(value ? (byte)1 : (byte)0);

    public WireWriter UInt(uint value)
    {
        // Seven bits per byte, lowest first, with the top bit set while more follow. 300 becomes
        // 0xAC, 0x02; the largest value takes five bytes.
        while (value >= 0x80)
        {
            Byte((byte)(value | 0x80));
            value >>= 7;
        }

        return Byte((byte)value);
    }

    /// <summary>
    /// Zigzag keeps small negative numbers short: 0, -1, 1, -2 become 0, 1, 2, 3. Cast directly, -1
    /// would take five bytes.
    /// </summary>
    public WireWriter Int(int value) => UInt((uint)((value << 1) ^ (value >> 31)));

    public WireWriter Float(float value)
    {
        BinaryPrimitives.WriteSingleLittleEndian(Take(4), Finite(value));
        return this;
    }

    public WireWriter Double(double value)
    {
        if (!double.IsFinite(value))
            throw NotFinite(value);
        BinaryPrimitives.WriteDoubleLittleEndian(Take(8), value);
        return this;
    }

    public WireWriter Vector(Vector3 value) => Float(value.X).Float(value.Y).Float(value.Z);

    public WireWriter Rotation(Quaternion value) => Float(value.X).Float(value.Y).Float(value.Z).Float(value.W);

    public WireWriter Text(string value)
    {
        // The prefix counts UTF-8 bytes, not characters, and has to be known before the text is
        // written.
        int length = Encoding.UTF8.GetByteCount(value);
        UInt((uint)length);
        Encoding.UTF8.GetBytes(value, Take(length));
        return this;
    }

    /// <summary>A text that the other end reads with this limit. A longer one throws, since there it would count as an attack.</summary>
    public WireWriter Text(string value, int limit)
    {
        int length = Encoding.UTF8.GetByteCount(value);
        return length <= limit ? Text(value) : throw new ArgumentException($"\"{value[..Math.Min(value.Length, 40)]}…\" takes {length} bytes; {limit} is the limit.");
    }

    /// <summary>Texts that the other end reads with these limits.</summary>
    public WireWriter Texts(IReadOnlyCollection<string> values, int countLimit, int textLimit)
    {
        if (values.Count > countLimit)
            throw new ArgumentException($"{values.Count} texts at once cannot be sent: {countLimit} is the limit.");
        UInt((uint)values.Count);
        foreach (string value in values)
            Text(value, textLimit);
        return this;
    }

    public WireWriter Texts(IReadOnlyCollection<string> values)
    {
        UInt((uint)values.Count);
        foreach (string value in values)
            Text(value);
        return this;
    }

    /// <summary>The length, then the bytes.</summary>
    public WireWriter Bytes(ReadOnlySpan<byte> value)
    {
        UInt((uint)value.Length);
        return Raw(value);
    }

    /// <summary>
    /// Writes no length, so the receiver must know from elsewhere where these bytes end.
    /// </summary>
    public WireWriter Raw(ReadOnlySpan<byte> value)
    {
        value.CopyTo(Take(value.Length));
        return this;
    }

    /// <summary>
    /// The returned span may hold bytes of an earlier message and must be filled completely, before
    /// the next Take can move the buffer.
    /// </summary>
    Span<byte> Take(int count)
    {
        int needed = Length + count;
        // Doubling keeps repeated small writes from copying each time. With 250 of 256 bytes used,
        // 10 more give a buffer of 512, while 1000 more give exactly 1250.
        if (needed > buffer.Length)
            Array.Resize(ref buffer, Math.Max(needed, buffer.Length * 2));
        var span = buffer.AsSpan(Length, count);
        Length = needed;
        return span;
    }

    static float Finite(float value) => float.IsFinite(value) ? value : throw NotFinite(value);

    static ArgumentException NotFinite(double value) => new($"{value} cannot be sent: every receiver refuses numbers that are not finite.");
}
