using System.Numerics;
using Microsoft.Extensions.Logging;

namespace Quorvane.Relay;

public sealed partial class RelayClient
{
    readonly List<RelayObject> objects = [];
    readonly Dictionary<int, RelayObject> objectsById = [];

    readonly Dictionary<(int Sender, string Kind), int> failures = [];

    /// <summary>The last ids given out, own and of the room. The next object takes the next free one, so that none is used again at once.</summary>
    int lastOwnId;
    int lastRoomId;

    /// <summary>All living objects of the room.</summary>
    public IReadOnlyList<RelayObject> AllObjects => objects;

    public RelayObject? FindObject(int viewId) => objectsById.GetValueOrDefault(viewId);

    /// <summary>
    /// Creates an object of this client's player on every client. Here it comes out of the pool before the method returns, and
    /// <see cref="RelayCallback.ObjectInstantiated"/> has run.
    /// </summary>
    /// <returns>None when the client is in no room or the pool has no such template.</returns>
    public RelayObject? Instantiate(string template, Vector3 position, Quaternion rotation, object?[]? data = null) =>
        InRoom ? Create(NextId(LocalPlayer.ActorNumber, ref lastOwnId), template, position, rotation, data, isCharacter: false) : null;

    /// <summary>
    /// Creates the object that stands for this client's player. The relay writes its template into all that the player sends, so that
    /// everybody knows as whom they did it, also those who join later.
    /// </summary>
    /// <returns>As for <see cref="Instantiate"/>.</returns>
    public RelayObject? InstantiateCharacter(string template, Vector3 position, Quaternion rotation) =>
        InRoom ? Create(NextId(LocalPlayer.ActorNumber, ref lastOwnId), template, position, rotation, data: null, isCharacter: true) : null;

    /// <summary>Creates an object that belongs to the room and outlives its creator. Master client only.</summary>
    public RelayObject? InstantiateRoomObject(string template, Vector3 position, Quaternion rotation, object?[]? data = null) =>
        IsMasterClient ? Create(NextId(0, ref lastRoomId), template, position, rotation, data, isCharacter: false) : null;

    /// <summary>Destroys an object on every client, this one included, when the relay has numbered the request. Owner only.</summary>
    public bool Destroy(RelayObject destroyed)
    {
        if (!InRoom || !destroyed.IsMine || FindObject(destroyed.ViewId) != destroyed)
            return false;
        if (destroyed.IsBeingDestroyed)
            return true;
        destroyed.IsBeingDestroyed = true;
        Post(BeginWrite(ClientMessage.DestroyObject).UInt((uint)destroyed.ViewId));
        return true;
    }

    /// <summary>
    /// Runs a method of an object's components on every client, this one included, in the room's order. Whoever calls acts on it only when it
    /// comes back.
    /// </summary>
    public bool Call(RelayObject target, string method, CallKeeping keeping, params object?[] arguments)
    {
        if (!InRoom)
            return false;
        var message = Begin(ClientMessage.Call).UInt((uint)target.ViewId).Byte((byte)keeping).Text(method, Limits.NameBytes);
        WireValue.WriteAll(message, arguments);
        Post(message);
        return true;
    }

    /// <summary>Makes the room forget this object's calls that were kept with <see cref="CallKeeping.InRoom"/>. Master client only.</summary>
    public bool RemoveKeptCalls(RelayObject target)
    {
        if (!IsMasterClient)
            return false;
        Post(BeginWrite(ClientMessage.RemoveKeptCalls).UInt((uint)target.ViewId));
        return true;
    }

    int NextId(int actorNumber, ref int last)
    {
        int first = actorNumber * RelayObject.IdsPerActor;
        for (int tries = 1; tries < RelayObject.IdsPerActor; tries++)
        {
            last = last % (RelayObject.IdsPerActor - 1) + 1;
            if (!objectsById.ContainsKey(first + last))
                return first + last;
        }

        throw new InvalidOperationException($"Actor {actorNumber} has {RelayObject.IdsPerActor - 1} objects already; destroy some before creating more.");
    }

    RelayObject? Create(int viewId, string template, Vector3 position, Quaternion rotation, object?[]? data, bool isCharacter)
    {
        var message = BeginWrite(ClientMessage.CreateObject).UInt((uint)viewId).Bool(isCharacter).Text(template, Limits.NameBytes).Vector(position).Rotation(rotation);
        WireValue.WriteAll(message, data);
        Post(message);
        uint writeId = lastWriteId;

        string before = objects.Find(static o => o.IsCharacter && o.IsMine)?.Template ?? "";
        var created = new RelayObject(this, viewId, template, position, rotation, data ?? []) { IsCharacter = isCharacter, WriteId = writeId };
        Appear(created, new MessageInfo(LocalPlayer.ActorNumber, LocalPlayer, IsMasterClient, before, ServerTime, created, IsReplay: false));
        return created;
    }

    void Appear(RelayObject created, MessageInfo info)
    {
        objects.Add(created);
        objectsById[created.ViewId] = created;
        try
        {
            created.Instance = Objects?.Take(created);
        }
        catch (Exception e)
        {
            if (IsNews(info.SenderActorNumber, "pool", out int count))
                TellFailure($"The object pool failed to make {created} of player {info.SenderActorNumber}, time {count}.", e);
        }

        Raise(RelayCallback.ObjectInstantiated, info);
    }

    void OnObjectCreated(ref WireReader reader, bool isReplay)
    {
        double at = reader.Double();
        int author = (int)reader.UInt();
        bool wasMaster = reader.Bool();
        string character = reader.Text(Limits.NameBytes);
        uint writeId = reader.UInt();
        int viewId = (int)reader.UInt();
        bool isCharacter = reader.Bool();
        string template = reader.Text(Limits.NameBytes);
        var position = reader.Vector();
        var rotation = reader.Rotation();
        object?[] data = WireValue.ReadAll(ref reader, Room!.GetPlayer);
        if (reader.Failed)
            return;
        if (RelayObject.OwnerActorOf(viewId) == 0 && !isReplay)
            lastRoomId = viewId;
        if (FindObject(viewId) is { } own)
        {
            if (author == LocalPlayer.ActorNumber && writeId == own.WriteId)
            {
                own.WriteId = 0;
                return;
            }

            // Another master was quicker with this id; the relay refuses the object that was made here.
            Return(own);
        }

        var created = new RelayObject(this, viewId, template, position, rotation, data) { IsCharacter = isCharacter };
        Appear(created, new MessageInfo(author, Room.GetPlayer(author), wasMaster, character, at, created, isReplay));
    }

    void OnObjectDestroyed(ref WireReader reader)
    {
        if (FindObject((int)reader.UInt()) is { } destroyed)
            Return(destroyed);
    }

    void Return(RelayObject destroyed)
    {
        objects.Remove(destroyed);
        objectsById.Remove(destroyed.ViewId);
        if (destroyed.Assembler is { } assembler)
        {
            assembler.Clear();
            freeAssemblers.Push(assembler);
            destroyed.Assembler = null;
        }

        if (destroyed.Instance == null)
            return;
        try
        {
            Objects?.Return(destroyed);
        }
        catch (Exception e)
        {
            TellFailure($"The object pool failed to take {destroyed} back.", e);
        }

        destroyed.Instance = null;
    }

    void ReturnAllObjects()
    {
        while (objects.Count > 0)
            Return(objects[^1]);
    }

    void OnCall(ref WireReader reader, bool isReplay)
    {
        double at = reader.Double();
        int sender = (int)reader.UInt();
        bool wasMaster = reader.Bool();
        string character = reader.Text(Limits.NameBytes);
        var target = FindObject((int)reader.UInt());
        string method = reader.Text(Limits.NameBytes);
        object?[] arguments = WireValue.ReadAll(ref reader, Room!.GetPlayer);
        if (reader.Failed || target?.Instance == null)
            return;
        try
        {
            if (Objects?.Call(method, arguments, new MessageInfo(sender, Room.GetPlayer(sender), wasMaster, character, at, target, isReplay)) == false && IsNews(sender, "call", out int count))
                logger.LogError("Player {Sender} called {Method} of {Object} with {Arguments} arguments, which it does not take; number {Count} of such calls.",
                    sender, method, target, arguments.Length, count);
        }
        catch (Exception e)
        {
            if (IsNews(sender, method, out int count))
                TellFailure($"{method} of {target} failed for player {sender}, time {count}.", e);
        }
    }

    /// <summary>
    /// Other players choose what they send, so they must not choose how much is written about it: the first failure is news, then the 10th,
    /// the 100th …
    /// </summary>
    /// <param name="kind">Nothing that the sender makes up: of such names there would be as many as they like.</param>
    /// <param name="count">How often it has happened by now.</param>
    public bool IsNews(int sender, string kind, out int count)
    {
        count = failures[(sender, kind)] = failures.GetValueOrDefault((sender, kind)) + 1;
        int rest = count;
        while (rest % 10 == 0)
            rest /= 10;
        return rest == 1;
    }
}
