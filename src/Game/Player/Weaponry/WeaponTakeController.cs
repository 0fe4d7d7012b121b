using System.Numerics;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>Picks up what this client's player walks over, if there is a free slot for it.</summary>
public sealed class WeaponTakeController : Controller
{
    /// <summary>From the player's feet. Metres.</summary>
    const float Reach = 1;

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
                || way.LengthSquared() > Reach * Reach
                || (!drop.HasLeftThrower && drop.State.OwnerViewId == NetView.ViewId)
                || !ground.TakeFilter(drop.WeaponId, Team))
            {
                continue;
            }

            ground.RequestTake(drop.DropId);
            return;
        }
    }

    public override void OnReturnToPool()
    {
        base.OnReturnToPool();
        if (WeaponDropManager.Exists)
            WeaponDropManager.Instance.UnbindPlayer(weaponry);
    }

    /// <summary>In each frame: after a lost connection, the room's object may come later than the player.</summary>
    bool Bind()
    {
        if (!IsPostInitialized || !NetView.IsMine || !WeaponDropManager.Exists)
            return false;
        WeaponDropManager.Instance.BindPlayer(weaponry);
        return true;
    }
}
