using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>Picks up what this client's player walks over, if there is a free slot for it.</summary>
public sealed class WeaponTakeController : Controller
{
    /// <summary>From the player's feet. Metres.</summary>
    const float Reach = 1;

    /// <summary>For a bomb that lies where nobody's feet come, as on a pile of crates: without it the attackers would have lost the round.</summary>
    const float FarReach = 2.9f;

    /// <summary>So long it has to lie there. Until then it is only taken by walking over it, like everything else.</summary>
    const double SecondsToLie = 5;

    const float Eyes = 1.6f;

    WeaponryController weaponry = null!;

    public override void SetUpController()
    {
        base.SetUpController();
        weaponry = this.GetRequiredComponent<WeaponryController>();
    }

    public override void PostInitialize()
    {
        base.PostInitialize();
        Bind();
    }

    public override void FrameTick()
    {
        base.FrameTick();
        if (!Bind() || WeaponDropManager.Instance.IsRequestPending || OwnerPlayer.IsDead())
            return;
        WeaponDropManager ground = WeaponDropManager.Instance;
        for (int i = 0; i < ground.Drops.Count; i++)
        {
            WeaponDropController drop = ground.Drops[i];
            Vector3 way = drop.Transform.Position - Transform.Position;

            // It begins in the hand, which is no farther away than the feet.
            drop.HasLeftThrower |= (way with { Y = Math.Min(way.Y, 0) }).LengthSquared() > Reach * Reach;
            if (!weaponry.IsSlotFree(drop.SlotIndex)
                || !CanReach(drop, way)
                || (!drop.HasLeftThrower && drop.State.OwnerViewId == NetView.ViewId)
                || !ground.TakeFilter(drop.WeaponId, Team))
            {
                continue;
            }

            ground.RequestTake(drop.DropId);
            return;
        }
    }

    /// <summary>Where a bomb lies still, whoever stands there gets it: at the feet, or over whatever stands between, but through no wall and no floor.</summary>
    public static bool ReachesBomb(Vector3 feet, Vector3 bomb)
    {
        float distance = Vector3.DistanceSquared(feet, bomb);
        if (distance <= Reach * Reach)
            return true;
        if (distance > FarReach * FarReach)
            return false;
        const float above = 0.4f;
        Vector3 eyes = feet + new Vector3(0, Eyes, 0), top = bomb + new Vector3(0, above / 2, 0);
        float height = Math.Max(eyes.Y, bomb.Y + above);
        Vector3 over = eyes with { Y = height }, overBomb = bomb with { Y = height };
        return IsFree(eyes, top) || (IsFree(eyes, over) && IsFree(over, overBomb) && IsFree(overBomb, top));

        static bool IsFree(Vector3 from, Vector3 to) => !World.Current.Physics.CastLine(from, to, out _, (int)Layers.SolidMask);
    }

    public override void OnReturnToPool()
    {
        base.OnReturnToPool();
        if (WeaponDropManager.Exists)
            WeaponDropManager.Instance.UnbindPlayer(weaponry);
    }

    bool CanReach(WeaponDropController drop, Vector3 way) => way.LengthSquared() <= Reach * Reach
        || (drop.WeaponId == WeaponId.Bomb && drop.SecondsSinceLaunch > SecondsToLie && ReachesBomb(Transform.Position, drop.Transform.Position));

    /// <summary>In each frame: after a lost connection, the room's object may come later than the player.</summary>
    bool Bind()
    {
        if (!IsPostInitialized || !NetView.IsMine || !WeaponDropManager.Exists)
            return false;
        WeaponDropManager.Instance.BindPlayer(weaponry);
        return true;
    }
}
