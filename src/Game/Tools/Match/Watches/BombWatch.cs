using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// From the moment in which somebody gets it until the next round there is one bomb: carried, on the ground or planted. All clients agree
/// where it is and what becomes of it, and only its carrier has it in hand.
/// </summary>
sealed class BombWatch : MatchWatch
{
    /// <summary>Weapons in others' hands are seen later, and what somebody lets go of comes back from the room.</summary>
    const float Patience = 1;

    /// <summary>Until a player whose line works again is back in the room. Meanwhile their old body stands there as it was.</summary>
    const float SecondsToComeBack = 8;

    float wrongFor;

    public override void Describe(MatchDigest digest)
    {
        if (!BombManager.Exists)
            return;
        BombManager bomb = BombManager.Instance;
        digest.Add("carrier of the bomb", 0, bomb.BomberViewId);
        if (!bomb.IsPlanted)
            return;
        digest.Add("time of the plant", 0, bomb.PlantTime);
        digest.Add("defuser of the bomb", 0, bomb.SapperViewId);
        digest.Add("end of the bomb", 0, !bomb.IsDone ? 0 : bomb.IsDefused ? bomb.DefuseEndTime : bomb.ExplosionTime);
    }

    public override string? FindFault(float seconds)
    {
        if (!BombManager.Exists)
            return null;
        BombManager bomb = BombManager.Instance;
        int carried = bomb.BomberViewId > 0 ? 1 : 0;
        int lying = WeaponDropManager.Instance.Drops.Count(static drop => drop.WeaponId == WeaponId.Bomb);
        int planted = bomb.IsPlanted ? 1 : 0;
        if (carried + lying + planted != (bomb.HasBomber ? 1 : 0))
            return $"Of this round's bombs {carried} are carried, {lying} lie on the ground and {planted} are planted.";

        string? fault = FindWrongHands(bomb);
        wrongFor = fault == null ? 0 : wrongFor + seconds;
        return wrongFor > Patience ? fault : null;
    }

    string? FindWrongHands(BombManager bomb)
    {
        if (PlayerManager.Instance.LocalPlayer is { } own && !IsRight(bomb, own))
            return $"Player {own.OwnerId} has the bomb: {own.Weaponry.HasWeapon(WeaponId.Bomb)}. The room says {bomb.IsLocalBomber}.";
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            // Until the room gives up the place of those who are away, their body shows the bomb that has fallen since.
            if (other.OwnerPlayer is { IsInactive: false } && Conditions.IsCalm(other.OwnerId, SecondsToComeBack) && !IsRight(bomb, other))
                return $"Player {other.OwnerId} is seen with the bomb: {other.Weaponry.HasWeapon(WeaponId.Bomb)}. The room says {bomb.IsBomberView(other.NetView)}.";
        }

        return null;
    }

    static bool IsRight(BombManager bomb, PlayerController player) => player.Weaponry.HasWeapon(WeaponId.Bomb) == bomb.IsBomberView(player.NetView);
}
