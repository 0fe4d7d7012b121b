using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>What bullets can hit of a player. Made with the characters' models, and measured on them.</summary>
[DataIn(PlayerHitboxConfig.Path)]
public sealed record PlayerHitboxConfig
{
    public const string Path = "models/characters/hitboxes.json";

    [NotEmpty]
    public required HitboxEntry[] Hitboxes { get; init; }

    /// <summary>The capsule around the whole body. Only a ray that meets it is tried on the hitboxes.</summary>
    public required HitboxEntry Trigger { get; init; }
}

public enum HitboxShape
{
    Box = 0,
    Capsule = 1,
}

/// <summary>The shape of one part of the body, in the space of its bone.</summary>
public record HitboxEntry
{
    public BoneId Bone { get; init; }

    public required HitboxShape Shape { get; init; }

    public Vector3 Center { get; init; }

    /// <summary>Of a box: its full edges.</summary>
    public Vector3 Size { get; init; }

    /// <summary>Of a capsule: 0, 1 or 2 for the axis along which it lies.</summary>
    [Between(0, 2)]
    public int Direction { get; init; }

    public float Radius { get; init; }

    /// <summary>Of a capsule, with both round ends.</summary>
    public float Height { get; init; }

    public Collider CreateCollider() => Shape == HitboxShape.Box
        ? new BoxCollider { Center = Center, Size = Size }
        : new CapsuleCollider { Center = Center, Radius = Radius, Height = Height, Axis = (CapsuleAxis)Direction };
}
