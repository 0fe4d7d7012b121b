using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>The shapes that bullets meet: first a capsule around everything, then the parts of the body.</summary>
public sealed partial class PlayerHitController
{
    readonly List<PlayerHitbox> hitboxes = [];
    PlayerHitboxConfig config = null!;
    Vector3? placeInPicture;
    bool wasHidden;

    /// <summary>Off while the character is hidden.</summary>
    public Collider TriggerCapsule { get; private set; } = null!;

    public override void PrepareCharacterBipedMap(BipedMap map)
    {
        base.PrepareCharacterBipedMap(map);
        hitboxes.Clear();
        foreach (HitboxEntry entry in config.Hitboxes)
            hitboxes.Add(new PlayerHitbox(this, entry, map.RequireBone(entry.Bone)));
    }

    /// <summary>How far the player has come since the last picture, by which others aim.</summary>
    Vector3 WaySincePicture => placeInPicture is { } place ? Transform.Position - place : default;

    public override void LateFrameTick() => placeInPicture = Transform.Position;

    /// <summary>For a ray that has met the body's capsule: poses the hitboxes, also those of a player whom nobody sees.</summary>
    public void EnableBoneHit()
    {
        wasHidden = !player.Occlusion.IsVisible;
        player.Occlusion.ForceVisibility(true);
    }

    public void DisableBoneHit()
    {
        if (wasHidden)
            player.Occlusion.ForceVisibility(false);
        wasHidden = false;
    }

    /// <summary>
    /// The part of the body that a ray enters first, between <see cref="EnableBoneHit"/> and <see cref="DisableBoneHit"/>. It is
    /// where the last picture showed it.
    /// </summary>
    public PlayerHitbox? CastRay(Vector3 origin, Vector3 direction, ref float distance)
    {
        origin += WaySincePicture;
        PlayerHitbox? nearest = null;
        foreach (PlayerHitbox hitbox in hitboxes)
        {
            if (hitbox.CastRay(origin, direction, out float way) && way < distance)
                (nearest, distance) = (hitbox, way);
        }

        return nearest;
    }

    void BuildBody()
    {
        config = Assets.Load<PlayerHitboxConfig>(PlayerHitboxConfig.Path);
        var body = new SceneObject(Tags.HitTrigger, Owner) { Layer = Layers.PlayerBody, Tag = Tags.HitTrigger };
        TriggerCapsule = body.Add(config.Trigger.CreateCollider());
        TriggerCapsule.IsTrigger = true;
    }
}
