using System.Numerics;

namespace Quorvane.Relay;

/// <summary>An object that every client of the room has. What the game shows for it is its <see cref="Instance"/>.</summary>
public sealed class RelayObject
{
    /// <summary>View ids of one actor: the actor's number times this, plus 1 to 999. The room's own objects have 1 to 999.</summary>
    public const int IdsPerActor = 1000;

    readonly RelayClient client;

    internal RelayObject(RelayClient client, int viewId, string template, Vector3 position, Quaternion rotation, object?[] data)
    {
        this.client = client;
        ViewId = viewId;
        Template = template;
        Position = position;
        Rotation = rotation;
        Data = data;
    }

    public int ViewId { get; }

    /// <summary>0 for an object of the room.</summary>
    public int OwnerActorNumber => OwnerActorOf(ViewId);

    /// <summary>None for an object of the room.</summary>
    public RelayPlayer? Owner => OwnerActorNumber == 0 ? null : client.Room?.GetPlayer(OwnerActorNumber);

    /// <summary>This client owns it, or it belongs to the room and this client is the master.</summary>
    public bool IsMine => OwnerActorNumber == 0 ? client.IsMasterClient : OwnerActorNumber == client.LocalPlayer.ActorNumber;

    public string Template { get; }

    /// <summary>It stands for its player, who has no second one: the relay refuses it.</summary>
    public bool IsCharacter { get; init; }

    /// <summary>Where it was created.</summary>
    public Vector3 Position { get; }

    public Quaternion Rotation { get; }

    /// <summary>What its creator gave it on the way.</summary>
    public object?[] Data { get; }

    /// <summary>What the game's pool gave for it.</summary>
    public object? Instance { get; internal set; }

    /// <summary>Off until the owner switches it on.</summary>
    public bool StreamEnabled { get; set; }

    /// <summary>The interest group of its stream. Everybody receives group 0.</summary>
    public byte Group { get; set; }

    /// <summary>The relay has not answered the creation yet, so only this client has the object.</summary>
    internal bool IsPending => WriteId != 0;

    internal uint WriteId { get; set; }

    internal bool IsBeingDestroyed { get; set; }

    /// <summary>Time of the newest state update, written or read.</summary>
    internal double LastStreamTime { get; set; }

    internal StreamAssembler? Assembler { get; set; }

    /// <summary>0 for an object of the room.</summary>
    public static int OwnerActorOf(int viewId) => viewId / IdsPerActor;

    public override string ToString() => $"{Template} {ViewId}";
}
