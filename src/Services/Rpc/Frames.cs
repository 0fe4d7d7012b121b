using System.Buffers.Binary;
using Google.Protobuf;

namespace Quorvane.RpcSupport;

/// <summary>What the connection's bytes are cut into, in both directions: a 4-byte big-endian length, then the payload.</summary>
public static class Frames
{
    public const int PrefixLength = 4;

    /// <summary>The longest frame that a client takes.</summary>
    public const int MaxLength = 16 << 20;

    /// <summary>The longest frame that the server takes. Players send less than they get.</summary>
    public const int MaxRequestLength = 4 << 20;

    /// <summary>A payload of one byte says only that its sender is alive.</summary>
    public static readonly ReadOnlyMemory<byte> Heartbeat = new byte[] { 0, 0, 0, 1, 1 };

    /// <summary>A last answer to no request: the same player has signed in over another connection, and this one ends.</summary>
    public static readonly ReadOnlyMemory<byte> Replaced =
        Encode(new Protobuf.ServerMessage { Response = new Protobuf.RpcResponse { Exception = new Protobuf.Exception { Code = ReplacedCode } } });

    internal const int ReplacedCode = 409;

    public static ReadOnlyMemory<byte> Encode(IMessage message)
    {
        int length = message.CalculateSize();
        byte[] frame = new byte[PrefixLength + length];
        BinaryPrimitives.WriteInt32BigEndian(frame, length);
        message.WriteTo(frame.AsSpan(PrefixLength));
        return frame;
    }

    public static bool IsMessage(ReadOnlyMemory<byte> payload) => payload.Length > 1;
}
