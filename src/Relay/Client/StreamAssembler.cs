namespace Quorvane.Relay;

/// <summary>
/// Puts the datagrams of one object's state updates together again. An update with a missing part never appears, nor does one that a newer
/// update has overtaken.
/// </summary>
public sealed class StreamAssembler
{
    public const int PartBytes = 960;
    const int MaxParts = (Limits.StreamBytes + PartBytes - 1) / PartBytes;

    readonly byte[] update = new byte[MaxParts * PartBytes];
    double time;
    int parts;
    int arrived;
    int length;

    public static int PartsOf(int updateLength) => Math.Max(1, (updateLength + PartBytes - 1) / PartBytes);

    /// <summary>Index and number of parts in one byte.</summary>
    public static byte Header(int index, int count) => (byte)(index << 4 | count);

    public static bool IsValid(byte header, int partLength)
    {
        int index = header >> 4;
        int count = header & 15;
        return count is > 0 and <= MaxParts && index < count && (index == count - 1 ? partLength <= PartBytes : partLength == PartBytes);
    }

    /// <summary>Ready for the updates of another object.</summary>
    public void Clear() => (time, parts, arrived, length) = (0, 0, 0, 0);

    /// <returns>True when the update is whole.</returns>
    public bool Add(double updateTime, byte header, ReadOnlySpan<byte> part, out ReadOnlySpan<byte> whole)
    {
        whole = default;
        int index = header >> 4;
        int count = header & 15;
        if (updateTime < time)
            return false;
        if (updateTime > time || count != parts)
        {
            time = updateTime;
            parts = count;
            arrived = 0;
        }

        if ((arrived & 1 << index) != 0)
            return false;
        arrived |= 1 << index;
        part.CopyTo(update.AsSpan(index * PartBytes));
        if (index == count - 1)
            length = index * PartBytes + part.Length;
        if (arrived != (1 << count) - 1)
            return false;
        whole = update.AsSpan(0, length);
        return true;
    }
}
