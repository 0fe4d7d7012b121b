using System.Buffers.Binary;
using System.Numerics;
using System.Text;

namespace Quorvane.Zandrove;

/// <summary>
/// Writes the small records that players send each other: fields in a fixed order, little-endian, without tags or
/// versions. <see cref="NetReader"/> reads the same. It may be used again after <see cref="Clear"/>.
/// </summary>
public sealed class NetWriter
{
    /// <summary>Texts must be shorter than this many UTF-8 bytes.</summary>
    public const int TextLimit = 32768;

    byte[] buffer = new byte[64];

    public int Length { get; private set; }

    /// <summary>Valid until the next write.</summary>
    public ReadOnlySpan<byte> Written => buffer.AsSpan(0, Length);

    public void Clear() => Length = 0;

    public void Byte(byte value) => Take(1)[0] = value;

    public void Bool(bool value) => Byte(value ? (byte)1 : (byte)0);

    public void Short(short value) => BinaryPrimitives.WriteInt16LittleEndian(Take(2), value);

    public void UShort(ushort value) => BinaryPrimitives.WriteUInt16LittleEndian(Take(2), value);

    public void Int(int value) => BinaryPrimitives.WriteInt32LittleEndian(Take(4), value);

    public void Float(float value) => BinaryPrimitives.WriteSingleLittleEndian(Take(4), value);

    public void Vector(Vector2 value)
    {
        Float(value.X);
        Float(value.Y);
    }

    public void Vector(Vector3 value)
    {
        Float(value.X);
        Float(value.Y);
        Float(value.Z);
    }

    /// <summary>Small numbers take one byte, large ones up to five. A negative one takes five.</summary>
    public void Packed(int value) => Packed((uint)value);

    public void Packed(uint value)
    {
        switch (value)
        {
            case <= 240:
                Byte((byte)value);
                break;
            case <= 2287:
                Byte((byte)(241 + ((value - 240) / 256)));
                Byte((byte)((value - 240) % 256));
                break;
            case <= 67823:
                Byte(249);
                Byte((byte)((value - 2288) / 256));
                Byte((byte)((value - 2288) % 256));
                break;
            case <= 16777215:
                Byte(250);
                Byte((byte)value);
                UShort((ushort)(value >> 8));
                break;
            default:
                Byte(251);
                Int((int)value);
                break;
        }
    }

    /// <summary>An absent text is written as an empty one.</summary>
    public void Text(string? value)
    {
        int bytes = Encoding.UTF8.GetByteCount(value ?? "");
        if (bytes >= TextLimit)
            throw new ArgumentException($"A text of {bytes} bytes can't be sent; it must be shorter than {TextLimit}.", nameof(value));
        UShort((ushort)bytes);
        Encoding.UTF8.GetBytes(value ?? "", Take(bytes));
    }

    public void Record<T>(T record)
        where T : INetRecord => record.Serialize(this);

    /// <summary>The number of elements, then each of them. An absent array is written as an empty one.</summary>
    public void Array<T>(T[]? records)
        where T : INetRecord
    {
        int count = records?.Length ?? 0;
        if (count > ushort.MaxValue)
            throw new ArgumentException($"An array of {count} records can't be sent; {ushort.MaxValue} is the limit.", nameof(records));
        UShort((ushort)count);
        for (int i = 0; i < count; i++)
            records![i].Serialize(this);
    }

    Span<byte> Take(int count)
    {
        if (Length + count > buffer.Length)
            System.Array.Resize(ref buffer, Math.Max(buffer.Length * 2, Length + count));
        Length += count;
        return buffer.AsSpan(Length - count, count);
    }
}
