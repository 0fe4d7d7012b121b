using System.Diagnostics.CodeAnalysis;

namespace Quorvane.Zandrove;

/// <summary>A record that travels between players. Both methods go through the same fields in the same order.</summary>
public interface INetRecord
{
    void Serialize(NetWriter writer);

    void Deserialize(ref NetReader reader);
}

public static class NetRecord
{
    public static byte[] ToBytes<T>(T record)
        where T : INetRecord
    {
        var writer = new NetWriter();
        record.Serialize(writer);
        return writer.Written.ToArray();
    }

    /// <summary>False when the bytes are no such record; nothing of it is to be used then. Bytes behind it are ignored.</summary>
    public static bool TryRead<T>(ReadOnlySpan<byte> bytes, [NotNullWhen(true)] out T? record)
        where T : INetRecord, new()
    {
        var reader = new NetReader(bytes);
        record = reader.Record<T>();
        if (!reader.Failed)
            return true;
        record = default;
        return false;
    }
}
