using System.Numerics;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Bots;

/// <summary>When a bot reloads, and what it does as long as its gun can't fire.</summary>
public sealed partial class MatchBot
{
    /// <summary>Enemies of whom it knows within so many metres may be there before a gun is loaded.</summary>
    const float MetresToReload = 14;

    /// <summary>From nearer enemies it steps back until its gun is ready. Metres.</summary>
    const float RetreatMetres = 12;

    /// <summary>
    /// A magazine is changed when so much of it is left; with an enemy near, only when it wouldn't last for the next fight. Who changed half of one met
    /// the next enemy with empty hands.
    /// </summary>
    const float Spent = 0.45f, NearlyEmpty = 0.25f;

    /// <summary>After the last sight of an enemy. Behind a corner, with an enemy near, it has no time to lose.</summary>
    const float SecondsToCalmDown = 1.5f, SecondsBehindCorner = 0.5f;

    /// <summary>With the magazine in the hand, the pistol is out sooner than a gun that takes longer than this.</summary>
    const float SecondsOfPistol = 1.2f;

    /// <summary>
    /// From nearer enemies, a scoped rifle is too slow for a second shot, if there is a pistol: in metres. One sees the first one, for so many seconds,
    /// before one takes it.
    /// </summary>
    const float TooNearForScope = 9, SecondsOfShot = 0.2f;

    /// <summary>Who has a scope waits with it for an enemy who will come into sight so far away, in metres, for so many seconds.</summary>
    const float WorthScope = 11, LongestWatch = 1.5f;

    float watchesFor;

    /// <summary>Until the gun in its hands can fire, as far as it is being loaded.</summary>
    float secondsToReady;

    /// <summary>It waits where nobody sees it until its gun is loaded: who comes round a corner with one hand at the magazine is dead.</summary>
    bool IsLoadingBehindCorner(PlayerController own) =>
        secondsToReady > 0 && eyes.Clue is { } clue && Vector3.Distance(clue, own.Transform.Position) < MetresToReload && !LevelWays.IsInSight(own.Transform.Position, clue);

    bool WatchesThroughScope(PlayerController own, float seconds)
    {
        if (eyes.Clue == null)
            watchesFor = 0;
        if (fleeingFor > 0 || !eyes.IsAlert || task.MustFight || own.Weaponry.CurrentWeapon is not GunController { Parameters.SightType: SightType.SniperScope }
            || FindExpected(own, 0) is not { } place || Vector3.Distance(place, own.Transform.Position) < WorthScope || !LevelWays.IsInSight(own.Transform.Position, place))
            return false;
        watchesFor += seconds;
        return watchesFor < LongestWatch;
    }

    /// <summary>A gun that takes single rounds fires with those that are in.</summary>
    void FollowReload(PlayerController own, float seconds)
    {
        if (own.Weaponry.CurrentWeapon is not GunController { CurrentState: GunState.PreReload or GunState.Reloading } gun
            || (gun.Parameters.ReloadType == ReloadType.SingleRound && gun.MagazineAmmo > 0))
            secondsToReady = 0;
        else
            secondsToReady = secondsToReady == 0 ? gun.Parameters.PreReloadTime + gun.Parameters.ReloadDuration : Math.Max(0.01f, secondsToReady - seconds);
    }

    /// <summary>Away from an enemy, and a little aside, if there is room.</summary>
    /// <param name="way">To them.</param>
    Vector3 StepBack(Vector3 position, Vector3 way)
    {
        var side = new Vector3(way.Z, 0, -way.X);
        foreach (Vector3 step in (ReadOnlySpan<Vector3>)[(side * strafe) - way, side - way, -side - way, side, -side])
        {
            Vector3 direction = Vector3.Normalize(step);
            if (legs.HasRoom(position, direction))
                return direction;
        }

        return default;
    }

    /// <summary>Its bolt is being drawn, before somebody who doesn't wait for it.</summary>
    static bool IsDrawingBolt(PlayerController own, GunController gun, PlayerController enemy) =>
        gun.Parameters.SightType == SightType.SniperScope && Vector3.Distance(enemy.Transform.Position, own.Transform.Position) < TooNearForScope
        && BotSteps.HasFired(own, 60f / gun.Parameters.FireRate) && !BotSteps.HasFired(own, SecondsOfShot);

    /// <summary>
    /// Takes the pistol when the gun can't fire and somebody is before it, and reloads when nobody sees it. Else the gun in hand is fired: who changed it
    /// at each meeting had none in the moment that mattered, and never fired the better one.
    /// </summary>
    void HandleWeapons(PlayerController own, ref PlayerInput input)
    {
        WeaponryController weaponry = own.Weaponry;
        if (weaponry.CurrentWeapon is not { } weapon)
            return;
        if (eyes.Enemy is { } enemy)
        {
            if (weapon is GunController { SlotIndex: WeaponIds.PrimarySlot } gunInHand
                && (secondsToReady > SecondsOfPistol || gunInHand.MagazineAmmo == 0 || IsDrawingBolt(own, gunInHand, enemy)) && !weaponry.IsSlotFree(WeaponIds.PistolSlot))
                input.SelectSlot = WeaponIds.PistolSlot;
            return;
        }

        bool isEnemyNear = eyes.Clue is { } clue && Vector3.Distance(clue, own.Transform.Position) < MetresToReload;
        if (calmFor < (isEnemyNear ? SecondsBehindCorner : SecondsToCalmDown))
            return;
        if (weapon is GunController { ReserveAmmo: > 0 } gun && gun.MagazineAmmo < gun.Parameters.Ammunition.MagazineCapacity * (isEnemyNear ? NearlyEmpty : Spent))
            input.Reload = gun.CurrentState == GunState.Ready;
        else if (weapon.SlotIndex > WeaponIds.PrimarySlot && weapon.SlotIndex < WeaponIds.BombSlot && secondsToReady == 0 && calmFor >= SecondsToCalmDown && !isEnemyNear)
            input.SelectSlot = !weaponry.IsSlotFree(WeaponIds.PrimarySlot) ? WeaponIds.PrimarySlot : !weaponry.IsSlotFree(WeaponIds.PistolSlot) ? WeaponIds.PistolSlot : PlayerInput.NoSlot;
    }
}
