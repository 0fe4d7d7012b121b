using System.Numerics;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Bots;

/// <summary>What a bot does with the bomb where it stands: plants it in a site, and defuses it beside it. It fights with a gun.</summary>
static class BombHands
{
    /// <summary>Metres, and metres a second.</summary>
    const float ArmsReach = 1, StandingSpeed = 0.3f;

    /// <param name="enemy">Whom the bot fights, if anybody.</param>
    public static void Work(PlayerController own, PlayerController? enemy, ref PlayerInput input)
    {
        if (!BombManager.Exists)
            return;
        bool hasBombInHand = own.Weaponry.CurrentWeapon is BombController;
        bool plants = enemy == null && BombManager.Instance.IsLocalBomber && BombManager.Instance.IsInBombSite(own.Transform);
        if (plants)
        {
            Stand(ref input);
            input.Fire = hasBombInHand;
            input.SelectSlot = hasBombInHand ? PlayerInput.NoSlot : WeaponIds.BombSlot;
        }
        else if (hasBombInHand)
        {
            input.SelectSlot = own.Weaponry.IsSlotFree(WeaponIds.PrimarySlot) ? WeaponIds.PistolSlot : WeaponIds.PrimarySlot;
        }
        else if (enemy == null && own.Weaponry.Kit?.IsUsable == true && (BombManager.Instance.IsLocalSapper || (!BombManager.Instance.IsSapperAlive && IsAtBomb(own))))
        {
            Stand(ref input);
            input.Use = true;
        }
    }

    /// <summary>Within arm's reach, or as near as it gets: whoever defused from two metres away worked in the air.</summary>
    static bool IsAtBomb(PlayerController own) =>
        Vector3.Distance(own.Transform.Position, BombManager.Instance.BombPosition) < ArmsReach || own.Movement.Data.HorizontalSpeed < StandingSpeed;

    static void Stand(ref PlayerInput input)
    {
        (input.MoveX, input.MoveY) = (0, 0);
        input.Jump = input.Drop = input.Fire = input.Reload = false;
    }
}
