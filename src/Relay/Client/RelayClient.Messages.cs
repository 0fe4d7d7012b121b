/*
 * Sorts the relay's messages and turns them into changes of the client's state and callbacks to
 * the game. The transport hands bytes to OnMessage, which splits batches and passes each message
 * to Arrive. Answers to this client go straight to Handle, while the room's messages go to
 * HandleRoomMessage, at once or after a wait in the queue that DeliverWaiting empties. Sequence
 * numbers are checked on arrival, before any wait, so a gap ends the connection even while the
 * game is busy.
 */
using Microsoft.Extensions.Logging;

namespace Quorvane.Relay;

public sealed partial class RelayClient
{
    /// <summary>
    /// Moves on when a message arrives, so it can be ahead of what has been handled while messages
    /// wait.
    /// </summary>
    uint roomSequence;
    uint replaysToCome;

    /// <summary>Objects and calls from before this client joined are still on their way: what isn't here may exist all the same.</summary>
    public bool IsCatchingUp => InRoom && replaysToCome > 0;

    /// <summary>
    /// Number of the newest message that has come from the room. Clients with the same number have handled the same messages, unless
    /// their message queue is off.
    /// </summary>
    public uint RoomSequence => roomSequence;

    void ITransportListener.OnMessage(ReadOnlySpan<byte> message, bool reliable, long arrivedAt)
    {
        if (!reliable)
        {
            Arrive(message, arrivedAt);
            return;
        }

        var batch = new WireReader(message);
        // The state is read before each message because handling one may close the connection, and
        // the rest of the batch must then be dropped. Both states count, since a Welcome turns
        // Initializing into Connected midway.
        while (batch.Left > 0 && ConnectionState is ConnectionState.Initializing or ConnectionState.Connected)
            Arrive(batch.Bytes(Limits.MessageBytes * 2), arrivedAt);
    }

    /// <summary>Handles a message, or puts it behind those that wait.</summary>
    void Arrive(ReadOnlySpan<byte> message, long arrivedAt)
    {
        // The kind is the first byte, and everything below reads it without checking the length.
        if (message.IsEmpty)
            return;
        var kind = (ServerMessage)message[0];
        bool isStream = kind == ServerMessage.Stream;
        // The first group never waits: the queue keeps no arrival time, which the clock needs for
        // Welcome and TimeReply. Streams carry no sequence number and so skip IsNext. Once
        // something waits, later room messages line up behind it even if the queue is running
        // again; otherwise they would overtake it.
        if (kind < ServerMessage.PlayerEntered || kind == ServerMessage.TimeReply)
            Handle(message, arrivedAt);
        else if (!InRoom || (!isStream && !IsNext(message)))
            return;
        else if (IsMessageQueueRunning && waiting.Count == 0)
            HandleRoomMessage(message);
        else
            waiting.Add(message, isStream);
    }

    /// <summary>Checks that the room's messages come complete and in order. If not, only a new connection can help.</summary>
    bool IsNext(ReadOnlySpan<byte> message)
    {
        var reader = new WireReader(message[1..]);
        uint sequence = reader.UInt();
        bool isReplay = sequence == 0;
        // Replays carry 0 and leave the count as it is. After 41, both 42 and 0 are accepted,
        // while 43 or a second 41 closes the connection.
        if (!reader.Failed && (isReplay || sequence == roomSequence + 1))
        {
            roomSequence = isReplay ? roomSequence : sequence;
            return true;
        }

        logger.LogError("Message {Sequence} of the room came after {Last}; the connection is given up.", sequence, roomSequence);
        Close(DisconnectCause.InternalReceiveException);
        return false;
    }

    void DeliverWaiting()
    {
        // Both conditions are read anew each time, since a handler may stop the queue, or clear it
        // by disconnecting.
        while (IsMessageQueueRunning && waiting.Count > 0)
        {
            var message = waiting.Take();
            HandleRoomMessage(message.Message);
            // Only now, because the span just handled lies in the rented buffer.
            MessageQueue.Release(message);
        }
    }

    void Handle(ReadOnlySpan<byte> message, long arrivedAt)
    {
        var reader = new WireReader(message[1..]);
        switch ((ServerMessage)message[0])
        {
            case ServerMessage.Welcome:
                OnWelcome(ref reader, arrivedAt);
                break;
            case ServerMessage.LobbyJoined:
                OnLobbyJoined();
                break;
            case ServerMessage.RequestFailed:
                OnRequestFailed(ref reader);
                break;
            case ServerMessage.RoomState:
                OnRoomState(ref reader);
                break;
            case ServerMessage.RoomMember:
                OnRoomMember(ref reader);
                break;
            case ServerMessage.RoomJoined:
                OnRoomJoined(ref reader);
                break;
            case ServerMessage.RoomLeft:
                OnRoomLeft();
                break;
            case ServerMessage.WriteRefused:
                OnWriteRefused(ref reader);
                break;
            case ServerMessage.TimeReply:
                OnTimeReply(ref reader, arrivedAt);
                break;
            default:
                // An unknown kind counts as unreadable: it is logged and the connection goes on.
                reader.Fail();
                break;
        }

        LogIfBroken(message, reader.Failed);
    }

    void HandleRoomMessage(ReadOnlySpan<byte> message)
    {
        // The handlers below use Room without a check of their own.
        if (Room == null)
            return;
        var kind = (ServerMessage)message[0];
        var reader = new WireReader(message[1..]);
        if (kind == ServerMessage.Stream)
        {
            OnStream(ref reader);
            return;
        }

        // IsNext took this number with a reader of its own, so it is read again here to reach the
        // fields behind it.
        bool isReplay = reader.UInt() == 0;
        switch (kind)
        {
            case ServerMessage.PlayerEntered:
                OnPlayerEntered(ref reader);
                break;
            case ServerMessage.PlayerLeft:
                OnPlayerLeft(ref reader);
                break;
            case ServerMessage.PlayerActivity:
                OnPlayerActivity(ref reader);
                break;
            case ServerMessage.MasterChanged:
                OnMasterChanged(ref reader);
                break;
            case ServerMessage.RoomProperties:
                OnRoomProperties(ref reader);
                break;
            case ServerMessage.PlayerProperties:
                OnPlayerProperties(ref reader);
                break;
            case ServerMessage.RoomOptions:
                var options = new CurrentRoomOptions(ref reader);
                // A message cut short changes none of the options.
                if (!reader.Failed)
                    options.Apply(Room);
                break;
            case ServerMessage.ObjectCreated:
                OnObjectCreated(ref reader, isReplay);
                break;
            case ServerMessage.ObjectDestroyed:
                OnObjectDestroyed(ref reader);
                break;
            case ServerMessage.Call:
                OnCall(ref reader, isReplay);
                break;
            default:
                reader.Fail();
                break;
        }

        // Counted after the handler, so IsCatchingUp is still true in the callbacks of the last
        // replay. Unreadable replays count too, or it would stay true for good. The comparison
        // keeps the unsigned count from wrapping below zero.
        if (isReplay && replaysToCome > 0)
            replaysToCome--;
        LogIfBroken(message, reader.Failed);
    }

    void LogIfBroken(ReadOnlySpan<byte> message, bool isBroken)
    {
        if (isBroken)
            logger.LogWarning("A message of the relay was dropped: kind {Kind}, {Length} bytes, cannot be read.", message[0], message.Length);
    }

    void OnPlayerEntered(ref WireReader reader)
    {
        var member = new JoiningMember(ref reader);
        if (!reader.Failed)
            Raise(RelayCallback.PlayerEntered, Admit(member));
    }

    void OnPlayerLeft(ref WireReader reader)
    {
        // A number that nobody in the room has, or this client's own, is ignored.
        if (Room!.GetPlayer((int)reader.UInt()) is not { IsLocal: false } player)
            return;
        Room.Remove(player);
        Raise(RelayCallback.PlayerLeft, player);
    }

    void OnPlayerActivity(ref WireReader reader)
    {
        var player = Room!.GetPlayer((int)reader.UInt());
        bool isInactive = reader.Bool();
        if (reader.Failed || player == null)
            return;
        // The player stays in the room's list. One callback serves both directions, and
        // IsInactive, set before it, tells which.
        player.IsInactive = isInactive;
        Raise(RelayCallback.PlayerActivityChanged, player);
    }

    void OnMasterChanged(ref WireReader reader)
    {
        int actorNumber = (int)reader.UInt();
        if (reader.Failed)
            return;
        // Set even if no such player is known here; the callback needs a player to hand over and
        // is then left out.
        Room!.MasterClientId = actorNumber;
        if (Room.GetPlayer(actorNumber) is { } player)
            Raise(RelayCallback.MasterClientSwitched, player);
    }
}
