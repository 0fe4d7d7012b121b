/*
 * Carries a client into lobbies and rooms and out again, one request at a time. A public method
 * checks CanAsk, builds its message in the shared scratch writer and hands it to Ask, which posts
 * it and records the kind in request. The answer clears request and raises the callbacks. Entry is
 * answered in steps: OnRoomState starts a JoiningRoom, OnRoomMember fills it, and OnRoomJoined
 * puts it in place of the old state. A refusal ends in OnRequestFailed, and ForgetRoom clears what
 * belonged to the room.
 */
using Microsoft.Extensions.Logging;

namespace Quorvane.Relay;

/// <summary>Getting into rooms and out of them. Each method returns false when the client cannot ask now; nothing is called back then.</summary>
public sealed partial class RelayClient
{
    /// <summary>
    /// The one request that is still unanswered, or None. Answers do not say what they answer, so
    /// OnRequestFailed picks its callback by this field.
    /// </summary>
    RoomRequest request;
    long requestSince;
    /// <summary>
    /// Comes with the joined room and goes back to the relay in a Rejoin, to claim the same place.
    /// </summary>
    byte[] placeKey = [];
    JoiningRoom? joining;

    /// <summary>Ends with <see cref="RelayCallback.JoinedLobby"/>.</summary>
    public bool JoinLobby(TypedLobby lobby)
    {
        if (!CanAsk(inRoom: false))
            return false;
        WriteLobby(Begin(ClientMessage.JoinLobby), lobby);
        return Ask(RoomRequest.JoinLobby);
    }

    /// <summary>Ends with <see cref="RelayCallback.CreatedRoom"/> and <see cref="RelayCallback.JoinedRoom"/>, or <see cref="RelayCallback.CreateRoomFailed"/>.</summary>
    /// <param name="expectedUsers">User ids for whom places are kept.</param>
    public bool CreateRoom(string name, RoomOptions options, TypedLobby lobby, string[]? expectedUsers = null)
    {
        if (!CanAsk(inRoom: false))
            return false;
        WriteNewRoom(WriteEntry(Begin(ClientMessage.CreateRoom), expectedUsers).Text(name, Limits.NameBytes), options, lobby);
        return Ask(RoomRequest.Create);
    }

    /// <summary>Ends with <see cref="RelayCallback.JoinedRoom"/> or <see cref="RelayCallback.JoinRoomFailed"/>.</summary>
    public bool JoinRoom(string name, string[]? expectedUsers = null)
    {
        if (!CanAsk(inRoom: false))
            return false;
        // The closing false says that no new room follows. JoinOrCreateRoom sends true there and
        // appends the room to create.
        WriteEntry(Begin(ClientMessage.JoinRoom), expectedUsers).Text(name, Limits.NameBytes).Bool(false);
        return Ask(RoomRequest.Join);
    }

    /// <summary>As <see cref="JoinRoom"/>; a room that does not exist is created, and <see cref="RelayCallback.CreatedRoom"/> comes first.</summary>
    public bool JoinOrCreateRoom(string name, RoomOptions options, TypedLobby lobby, string[]? expectedUsers = null)
    {
        if (!CanAsk(inRoom: false))
            return false;
        WriteNewRoom(WriteEntry(Begin(ClientMessage.JoinRoom), expectedUsers).Text(name, Limits.NameBytes).Bool(true), options, lobby);
        return Ask(RoomRequest.Join);
    }

    /// <summary>Ends with <see cref="RelayCallback.JoinedRoom"/> or <see cref="RelayCallback.JoinRandomRoomFailed"/>.</summary>
    /// <param name="expectedProperties">The room's searchable properties must have these values.</param>
    /// <param name="expectedMaxPlayers">0 for any.</param>
    /// <param name="filter">Conditions on searchable properties, joined by <c>AND</c>: <c>mode = 'Defuse' AND state &lt;= 19 AND level IN ('Port', 'Mill')</c>.</param>
    public bool JoinRandomRoom(PropertyTable? expectedProperties, byte expectedMaxPlayers, MatchingMode matching, TypedLobby lobby, string? filter, string[]? expectedUsers = null)
    {
        if (!CanAsk(inRoom: false))
            return false;
        WriteSearch(expectedProperties, expectedMaxPlayers, matching, lobby, filter, expectedUsers).Bool(false);
        return Ask(RoomRequest.JoinRandom);
    }

    /// <summary>
    /// As <see cref="JoinRandomRoom"/>, in the lobby of the new room; if no room matches, that room is created, and
    /// <see cref="RelayCallback.CreatedRoom"/> comes first. So players who search at the same time meet.
    /// </summary>
    public bool JoinRandomOrCreateRoom(byte expectedMaxPlayers, string? filter, string newName, RoomOptions newOptions, TypedLobby lobby, string[]? expectedUsers = null)
    {
        if (!CanAsk(inRoom: false))
            return false;
        WriteNewRoom(
            WriteSearch(null, expectedMaxPlayers, MatchingMode.FillRoom, lobby, filter, expectedUsers).Bool(true).Text(newName, Limits.NameBytes), newOptions, lobby);
        return Ask(RoomRequest.JoinRandom);
    }

    /// <summary>Gives up the place. Ends with <see cref="RelayCallback.LeftRoom"/> and <see cref="RelayCallback.ConnectedToMaster"/>.</summary>
    public bool LeaveRoom()
    {
        if (!CanAsk(inRoom: true))
            return false;
        Begin(ClientMessage.LeaveRoom);
        return Ask(RoomRequest.Leave);
    }

    /// <summary>
    /// Begin clears scratch, so callers check this before they write. A client in a room cannot
    /// join another, and during a Rejoin it can ask for nothing, as request is taken.
    /// </summary>
    bool CanAsk(bool inRoom) => IsConnected && request == RoomRequest.None && InRoom == inRoom;

    /// <summary>
    /// Sends whatever scratch holds, so the message must be complete and nothing else may be begun
    /// in between. If Post throws because of the size, request stays None and the client can ask
    /// again.
    /// </summary>
    bool Ask(RoomRequest kind)
    {
        Post(scratch);
        request = kind;
        requestSince = time.GetTimestamp();
        return true;
    }

    /// <summary>
    /// Needs the Room and placeKey of the last join. It flushes by itself instead of waiting for
    /// Send: first the outbox, which passes its batch to the transport, then the transport.
    /// </summary>
    void RequestRejoin()
    {
        Begin(ClientMessage.Rejoin).Text(Room!.Name).Bytes(placeKey);
        Ask(RoomRequest.Rejoin);
        outbox.Flush();
        transport.Flush();
    }

    /// <summary>What every way into a room begins with.</summary>
    WireWriter WriteEntry(WireWriter message, string[]? expectedUsers)
    {
        message.Texts(expectedUsers ?? [], Limits.ExpectedUsers, Limits.NameBytes);
        // Local keys stay on this client. The rest includes what was set before there was a room.
        WriteWholeTable(message, LocalPlayer.AllProperties.WithoutLocal());
        return message;
    }

    WireWriter WriteSearch(PropertyTable? expectedProperties, byte expectedMaxPlayers, MatchingMode matching, TypedLobby lobby, string? filter, string[]? expectedUsers)
    {
        WireWriter message = WriteLobby(WriteEntry(Begin(ClientMessage.JoinRandomRoom), expectedUsers), lobby);
        message.Byte(expectedMaxPlayers).Byte((byte)matching).Text(filter ?? "", Limits.TextBytes);
        WireValue.WriteTable(message, expectedProperties ?? []);
        return message;
    }

    static void WriteWholeTable(WireWriter message, PropertyTable table)
    {
        // The message already holds other fields, so only the growth counts: a table from byte 40
        // to byte 540 has 500 bytes. After the exception the half-written message is never posted,
        // and the next Begin clears it.
        int start = message.Length;
        WireValue.WriteTable(message, table);
        if (message.Length - start > Limits.TableBytes)
            throw new ArgumentException($"A table of {message.Length - start} bytes is too large for a room or a player: {Limits.TableBytes} is the limit.");
    }

    static WireWriter WriteLobby(WireWriter message, TypedLobby lobby) => message.Text(lobby.Name, Limits.NameBytes).Byte((byte)lobby.Type);

    static void WriteNewRoom(WireWriter message, RoomOptions options, TypedLobby lobby)
    {
        // A negative time to live is sent as 0; cast directly, -1 would become 4294967295.
        WriteLobby(message, lobby)
            .Bool(options.IsOpen)
            .Bool(options.IsVisible)
            .Bool(options.IsPrivate)
            .Byte(options.MaxPlayers)
            .UInt((uint)Math.Max(0, options.PlayerTimeToLiveMilliseconds))
            .Bool(options.PublishUserId)
            .Texts(options.CustomRoomPropertiesForLobby, Limits.LobbyKeys, Limits.NameBytes);
        WriteWholeTable(message, options.CustomRoomProperties);
    }

    void OnLobbyJoined()
    {
        // Cleared before the callback, so that a handler can ask for a room straight away.
        request = RoomRequest.None;
        InLobby = true;
        Raise(RelayCallback.JoinedLobby, null);
    }

    void OnRequestFailed(ref WireReader reader)
    {
        short code = (short)reader.Int();
        string message = reader.Text(Limits.TextBytes);
        var failed = request;
        request = RoomRequest.None;
        joining = null;
        var callback = failed switch
        {
            RoomRequest.Create => RelayCallback.CreateRoomFailed,
            RoomRequest.JoinRandom => RelayCallback.JoinRandomRoomFailed,
            _ => RelayCallback.JoinRoomFailed,
        };
        logger.LogInformation("The relay refused {Request}: {Code}, {Message}", failed, code, message);
        // A refused Rejoin means that the place is gone. The room is forgotten before the
        // callback, so the handler already finds the client outside.
        if (failed == RoomRequest.Rejoin)
            ForgetRoom();
        Raise(callback, code, message);
    }

    void OnRoomState(ref WireReader reader)
    {
        // A new state replaces an unfinished one. If it cannot be read, joining stays null, and
        // the members and the final message that follow are ignored.
        joining = new JoiningRoom(ref reader);
        if (reader.Failed)
            joining = null;
    }

    void OnRoomMember(ref WireReader reader)
    {
        var member = new JoiningMember(ref reader);
        if (!reader.Failed)
            joining?.Members.Add(member);
    }

    /// <summary>The whole room is known: it replaces the old one at once, and only then does the game hear of it.</summary>
    void OnRoomJoined(ref WireReader reader)
    {
        uint replays = reader.UInt();
        // An answer that comes when nothing is asked any more, or when the client is already
        // leaving, must not put it back into a room.
        if (reader.Failed || joining is not { } joined || request is RoomRequest.None or RoomRequest.Leave)
            return;
        replaysToCome = replays;
        bool isRejoin = request == RoomRequest.Rejoin;
        request = RoomRequest.None;
        joining = null;

        ReturnAllObjects();
        waiting.Clear();
        // A rejoin keeps the RelayRoom, and Admit keeps the players it still finds there, so
        // references that the game holds stay good.
        if (!isRejoin || Room == null)
            Room = new RelayRoom(this, joined.Name);
        Room.Word = joined.Word;
        joined.Options.Apply(Room);
        Room.MasterClientId = joined.MasterClientId;
        Room.Shared.Reset(joined.Properties);
        Room.KeepOnly([.. joined.Members.Select(m => m.ActorNumber)]);
        // Must come before Admit, which knows LocalPlayer by this number. With the old -1, this
        // client's own entry would become a second, remote player.
        LocalPlayer.ActorNumber = joined.ActorNumber;
        foreach (var member in joined.Members)
            Admit(member);

        placeKey = joined.PlaceKey;
        roomSequence = joined.Sequence;
        lastRoomId = joined.LastRoomObject;
        InLobby = false;
        // Set before the callbacks, because IsMasterClient and property writes need it and
        // handlers may use them at once.
        InRoom = true;
        if (joined.IsCreated)
            Raise(RelayCallback.CreatedRoom, null);
        Raise(RelayCallback.JoinedRoom, null);
    }

    RelayPlayer Admit(JoiningMember member)
    {
        var room = Room!;
        var player = room.GetPlayer(member.ActorNumber);
        if (player == null)
        {
            player = member.ActorNumber == LocalPlayer.ActorNumber ? LocalPlayer : new RelayPlayer(this, member.ActorNumber, isLocal: false);
            room.Add(player);
        }

        player.UserId = member.UserId;
        player.IsInactive = member.IsInactive;
        player.Shared.Reset(member.Properties);
        return player;
    }

    void OnRoomLeft()
    {
        if (request != RoomRequest.Leave)
            return;
        request = RoomRequest.None;
        // With request and Room cleared first, a handler of LeftRoom can already ask for the next
        // room.
        ForgetRoom();
        Raise(RelayCallback.LeftRoom, null);
        Raise(RelayCallback.ConnectedToMaster, null);
    }

    void ForgetRoom()
    {
        ReturnAllObjects();
        waiting.Clear();
        failures.Clear();
        InRoom = false;
        Room = null;
        placeKey = [];
        // Below 0 the player has not been in a room since the last reset. Properties set meanwhile
        // wait for the next entry and must survive; those from a room are cleared.
        if (LocalPlayer.ActorNumber < 0)
            return;
        LocalPlayer.ActorNumber = -1;
        LocalPlayer.Shared.Clear();
    }
}
