/*
 * Sends the states of this client's own objects at StreamRate and reads those of others.
 * WriteStreams asks the host for each state, and SendUpdate cuts it into parts that go straight to
 * the transport, unreliably and past the outbox. OnStream collects the parts in the object's
 * assembler and passes a complete update to the host.
 */
namespace Quorvane.Relay;

public sealed partial class RelayClient
{
    /// <summary>Those of objects that are gone: each life brings new objects, and an assembler is larger than all else of one.</summary>
    readonly Stack<StreamAssembler> freeAssemblers = [];
    double nextStream;

    /// <summary>
    /// Chooses whose streams this client receives besides those of group 0. Groups in neither list stay as they are.
    /// </summary>
    public bool SetInterestGroups(byte[]? disable, byte[]? enable)
    {
        if (!InRoom)
            return false;
        Post(BeginWrite(ClientMessage.SetGroups).Bytes(disable).Bytes(enable));
        return true;
    }

    void WriteStreams()
    {
        if (!InRoom || Objects == null)
            return;
        double local = (double)time.GetTimestamp() / time.TimestampFrequency;
        if (local < nextStream)
            return;

        // The rate holds on average, whatever the frame rate; after a stall nothing is made up for.
        double interval = 1.0 / StreamRate;
        // At a rate of 20, a round due at 10.00 and written at 10.01 sets the next to 10.05, not
        // 10.06. Written only at 12.00, it sets 12.00, so one round follows in the next frame
        // instead of forty.
        nextStream = Math.Max(nextStream + interval, local);

        // Host code runs inside; an index, unlike an enumerator, does not throw when the list
        // changes.
        for (int i = 0; i < objects.Count; i++)
        {
            var owned = objects[i];
            if (!owned.StreamEnabled || owned.IsBeingDestroyed || owned.Instance == null || !owned.IsMine)
                continue;
            try
            {
                if (Objects.WriteStream(owned, out var update))
                    SendUpdate(owned, update);
            }
            catch (Exception e)
            {
                TellFailure($"{owned} failed to write its state.", e);
            }
        }
    }

    void SendUpdate(RelayObject owned, ReadOnlySpan<byte> update)
    {
        if (update.Length > Limits.StreamBytes)
            throw new ArgumentException($"A state update of {update.Length} bytes is too large: {Limits.StreamBytes} is the limit.");
        double now = ServerTime;
        // Each update needs a later time than the last, even if the clock has not moved. The last
        // may also have been read from another client, when a room object changes hands with the
        // master.
        if (now <= owned.LastStreamTime)
            now = Math.BitIncrement(owned.LastStreamTime);
        owned.LastStreamTime = now;

        int parts = StreamAssembler.PartsOf(update.Length);
        for (int i = 0; i < parts; i++)
        {
            var part = update[(i * StreamAssembler.PartBytes)..Math.Min(update.Length, (i + 1) * StreamAssembler.PartBytes)];
            Begin(ClientMessage.Stream).UInt((uint)owned.ViewId).Byte(owned.Group).Double(now).Byte(StreamAssembler.Header(i, parts)).Raw(part);
            transport.Send(scratch.Written, reliable: false);
        }
    }

    void OnStream(ref WireReader reader)
    {
        var changed = FindObject((int)reader.UInt());
        // Skips the group, which stands before the time.
        reader.Byte();
        double at = reader.Double();
        byte header = reader.Byte();
        var part = reader.Rest();
        if (reader.Failed || changed?.Instance == null || changed.IsMine || at < changed.LastStreamTime || !StreamAssembler.IsValid(header, part.Length))
            return;
        changed.Assembler ??= freeAssemblers.TryPop(out StreamAssembler? free) ? free : new StreamAssembler();
        if (!changed.Assembler.Add(at, header, part, out var update))
            return;
        // Moves on only with a complete update, so parts older than that are dropped above.
        changed.LastStreamTime = at;
        try
        {
            Objects?.ReadStream(changed, update, at);
        }
        catch (Exception e)
        {
            TellFailure($"{changed} failed to read its state.", e);
        }
    }
}
