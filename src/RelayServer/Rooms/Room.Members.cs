using Quorvane.Relay;

namespace Quorvane.RelayServer;

sealed partial class Room
{
    /// <summary>Keeps places for these users.</summary>
    public void Expect(string[] userIds)
    {
        if (userIds.Length == 0)
            return;
        expectedUsers.UnionWith(userIds);
        AnnounceOptions();
    }

    /// <summary>Gives a newcomer a place. The others hear of it; <see cref="Describe"/> tells the newcomer of them.</summary>
    public Member Add(Session session, byte[] placeKey, PropertyTable table, double now)
    {
        if (!shares.TryGetValue(session.UserId, out KeptShare? kept))
            shares.Add(session.UserId, kept = new KeptShare());
        var member = new Member(++lastActorNumber, session.UserId, placeKey, kept);
        member.Properties.TryApply(table, message);
        LastJoin = now;
        WriteMember(Body(), member, isActive: true, setup.PublishUserId);
        Announce(ServerMessage.PlayerEntered);
        members.Add(member);
        Settle(member, session);
        return member;
    }

    /// <summary>Takes over what a player brings along who comes back to an own place.</summary>
    /// <returns>False when the table would grow too large; it is unchanged then.</returns>
    public bool Update(Member member, PropertyTable changes)
    {
        if (!member.Properties.TryApply(changes, message))
            return false;
        WireValue.WriteTable(Body().UInt(0).UInt(0).UInt((uint)member.ActorNumber), changes);
        Announce(ServerMessage.PlayerProperties);
        return true;
    }

    /// <summary>Gives a held place back to its player.</summary>
    public void Resume(Member member, Session session)
    {
        if (member.HeldUntil > 0)
            AnnounceActivity(member, isInactive: false);
        member.HeldUntil = 0;
        Settle(member, session);
    }

    /// <summary>A member's connection ended. The place is held for a while.</summary>
    public void Suspend(Member member, double now)
    {
        member.Session = null;
        if (setup.PlayerTimeToLiveMilliseconds == 0)
        {
            Remove(member);
            return;
        }

        member.HeldUntil = now + setup.PlayerTimeToLiveMilliseconds / 1000.0;
        AnnounceActivity(member, isInactive: true);
        UpdateMaster();
    }

    public void ExpirePlaces(double now)
    {
        for (int i = members.Count - 1; i >= 0; i--)
        {
            if (!members[i].IsActive && members[i].HeldUntil <= now)
                Remove(members[i]);
        }
    }

    /// <summary>A member is gone for good, and their objects go right before them.</summary>
    public void Remove(Member member)
    {
        member.Session = null;
        foreach (var owned in objects.FindAll(o => RelayObject.OwnerActorOf(o.ViewId) == member.ActorNumber))
            Destroy(owned);
        members.Remove(member);
        Body().UInt((uint)member.ActorNumber);
        Announce(ServerMessage.PlayerLeft);
        UpdateMaster();

        // In a private room the list says who may come, and also who may come back.
        if (!setup.IsPrivate && expectedUsers.Remove(member.UserId))
            AnnounceOptions();
    }

    /// <summary>Sends a newcomer the whole room: properties, members, living objects, kept calls.</summary>
    public void Describe(Session session, Member newcomer, bool isCreated)
    {
        message.Clear();
        message.Byte((byte)ServerMessage.RoomState)
            .Bool(isCreated)
            .Text(Key.Name)
            .UInt((uint)newcomer.ActorNumber)
            .UInt((uint)masterActorNumber)
            .UInt((uint)lastRoomObject)
            .UInt(sequence)
            .Bytes(newcomer.PlaceKey)
            .Text(server.GiveWord(newcomer.UserId, Key.Name));
        WriteOptions(message);
        WireValue.WriteTable(message, properties.Entries);
        server.Post(session, message.Written);

        foreach (var member in members)
        {
            message.Clear();
            WriteMember(message.Byte((byte)ServerMessage.RoomMember), member, member.IsActive, setup.PublishUserId || member == newcomer);
            server.Post(session, message.Written);
        }

        message.Clear();
        message.Byte((byte)ServerMessage.RoomJoined).UInt((uint)(objects.Count + keptCalls.Count));
        server.Post(session, message.Written);
        foreach (var living in objects)
            Replay(session, ServerMessage.ObjectCreated, living.Creation);
        foreach (var call in keptCalls)
            Replay(session, ServerMessage.Call, call.Message);
    }

    /// <summary>The master may change by this. The newcomer reads it in the room's description, the others hear it.</summary>
    void Settle(Member member, Session session)
    {
        if (member.ActorNumber < masterActorNumber || !members.Exists(m => m.IsActive))
            SetMaster(member.ActorNumber);
        member.Session = session;
    }

    /// <summary>
    /// The lowest active number is the master. Whoever's game stands still can't lead the others, unless nobody else is there. While nobody is
    /// active, there is nobody to tell.
    /// </summary>
    public void UpdateMaster()
    {
        double now = server.Now;
        if ((members.Find(m => m.Session?.IsAwake(now) == true) ?? members.Find(m => m.IsActive)) is { } lowest)
            SetMaster(lowest.ActorNumber);
    }

    void SetMaster(int actorNumber)
    {
        if (actorNumber == masterActorNumber)
            return;
        masterActorNumber = actorNumber;
        Body().UInt((uint)actorNumber);
        Announce(ServerMessage.MasterChanged);
    }

    void AnnounceOptions()
    {
        WriteOptions(Body());
        Announce(ServerMessage.RoomOptions);
    }

    void AnnounceActivity(Member member, bool isInactive)
    {
        Body().UInt((uint)member.ActorNumber).Bool(isInactive);
        Announce(ServerMessage.PlayerActivity);
    }

    void WriteMember(WireWriter writer, Member member, bool isActive, bool withUserId)
    {
        writer.UInt((uint)member.ActorNumber).Text(withUserId ? member.UserId : "").Bool(!isActive);
        WireValue.WriteTable(writer, member.Properties.Entries);
    }

    void WriteOptions(WireWriter writer) => new CurrentRoomOptions
    {
        IsOpen = isOpen,
        IsVisible = isVisible,
        IsPrivate = setup.IsPrivate,
        MaxPlayers = setup.MaxPlayers,
        PlayerTimeToLiveMilliseconds = setup.PlayerTimeToLiveMilliseconds,
        ExpectedUsers = expectedUsers,
    }.Write(writer);

    void RemovePlayer(Member removed)
    {
        removedUsers.Add(removed.UserId);
        if (removed.Session is { } session)
        {
            session.Room = null;
            session.Member = null;
            server.Close(session, DisconnectCause.DisconnectByServerLogic);
        }

        Remove(removed);
    }
}
