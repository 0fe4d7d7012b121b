/*
 * Carries the relay's messages to one LiteNetLib peer, the reliable ones in order.
 */
using System.Buffers.Binary;
using LiteNetLib;
using Quorvane.Relay;

namespace Quorvane.RelayServer;

sealed class UdpLink(LiteNetManager manager, LiteNetPeer peer) : IClientLink
{
    public int Backlog => peer.GetPacketsCountInReliableQueue(ordered: true);

    public void Send(ReadOnlySpan<byte> message, bool reliable) =>
        peer.Send(message, reliable ? DeliveryMethod.ReliableOrdered : DeliveryMethod.Unreliable);

    public void Close(DisconnectCause cause)
    {
        // The cause travels with the disconnect as four little-endian bytes, so the peer can read
        // it.
        Span<byte> data = stackalloc byte[4];
        BinaryPrimitives.WriteInt32LittleEndian(data, (int)cause);
        manager.DisconnectPeer(peer, data);
    }
}
