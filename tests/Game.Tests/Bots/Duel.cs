using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tests.Bots;

/// <summary>A player whose hands are a bot's, and an enemy in the open.</summary>
sealed class Duel : IDisposable
{
    const float Frame = 1 / 60f;

    static readonly Vector3 ChestAbove = new(0, 1.25f, 0);

    readonly PlayersInRoom room = new(2);
    readonly PlayerController own;
    readonly PlayerController enemy;
    readonly BotHands hands;

    /// <param name="angle">Where the enemy looks, in degrees. At 180 they face the bot.</param>
    public Duel(float strength, WeaponId weapon, Vector3 enemyPlace, float angle)
    {
        (own, enemy) = (room.Join(0, Team.Ct), room.Join(1, Team.Tr));
        room.Give(own, weapon);
        room.RunUntil(() => room.Copy(0, enemy) != null);
        room.Place(own, default, 0);
        room.Place(enemy, enemyPlace, angle);
        room.Play(own, 1, new PlayerInput());
        hands = room.In(0, () => new BotHands(BotSkills.Of(strength), new WorldRandom(3)));
    }

    public void Dispose() => room.Dispose();

    /// <summary>The enemy must not fall yet.</summary>
    public bool OnlyWarns { get; init; }

    /// <summary>Ends early when the enemy has fallen.</summary>
    /// <returns>How far from the middle of the enemy's chest each shot was aimed, in metres.</returns>
    public List<float> Fight(double seconds, PlayerInput enemyInput, bool wasHitEnough)
    {
        var misses = new List<float>();
        room.Play(enemy, seconds, enemyInput, () => room.In(0, () =>
        {
            if (room.Copy(0, enemy) is not { Health: > 0 } seen)
                return 0;
            PlayerInput input = Aim(seen, holdsFire: false, wasHitEnough);
            Vector3 chest = seen.Transform.Position + ChestAbove;
            var gun = (GunController)own.Weaponry.CurrentWeapon!;
            int before = gun.ShotCount;
            Vector3 way = chest - own.Aim.ShotOrigin, view = own.Aim.AimPivot.Forward;
            own.ApplyInput(input, Frame);
            if (gun.ShotCount != before)
                misses.Add((way - (view * Vector3.Dot(way, view))).Length());
            return 0;
        }));
        return misses;
    }

    /// <summary>Lets the bot aim and pull the trigger, but no bullet flies. The enemy stands still.</summary>
    /// <param name="holdsFire">Asked in each frame.</param>
    /// <param name="follow">Told in each frame whether the trigger was pulled.</param>
    public void FightWithoutBullets(double seconds, Func<bool> holdsFire, Action<bool> follow) => room.Play(enemy, seconds, new PlayerInput(), () => room.In(0, () =>
    {
        PlayerInput input = Aim(room.Copy(0, enemy)!, holdsFire(), wasHitEnough: false);
        own.ApplyInput(input with { Fire = false }, Frame);
        follow(input.Fire);
        return 0;
    }));

    PlayerInput Aim(PlayerController seen, bool holdsFire, bool wasHitEnough)
    {
        var input = new PlayerInput();
        hands.OnlyWarns = OnlyWarns;
        hands.Fight(own, seen, seen.Transform.Position + ChestAbove, 0, holdsFire, wasHitEnough, Frame, ref input);
        return input;
    }
}
