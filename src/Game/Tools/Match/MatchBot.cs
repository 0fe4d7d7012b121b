using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// Plays a match in place of a person: goes to places where enemies may be, turns to one whom it can see, with an error that
/// shrinks, and fires in bursts. It knows only what its own client knows.
/// </summary>
/// <param name="random">Its own, so that its whims don't change what the client does.</param>
public sealed class MatchBot(WorldRandom random) : Component, IInputSimulator
{
    const float SecondsBetweenLooks = 0.2f;
    const float DegreesPerSecond = 360;
    const float ReachedMetres = 0.5f;
    const float ChestHeight = 1.15f;
    const float FireDegrees = 4;

    WalkMap? map;
    List<int> way = [];
    int next;
    Vector3 lastPlace;
    float sinceProgress;
    float untilLook;
    float untilBurst;
    float burst;
    bool crouches;
    Vector2 aimError;

    /// <summary>The body that has bought already.</summary>
    int lastShopper;

    /// <summary>Whom it sees and fights.</summary>
    public PlayerController? Enemy { get; private set; }

    static Physics Physics => World.Current.Physics;

    public PlayerInput ReadSimulatedInput()
    {
        if (PlayerManager.Instance.LocalPlayer is not { } own)
            return new PlayerInput();
        float seconds = World.Clock.FrameTime;
        untilLook -= seconds;
        if (untilLook <= 0)
        {
            untilLook = SecondsBetweenLooks;
            LookAround(own);
        }

        var input = new PlayerInput();
        Vector3 heading = Walk(own, seconds);
        Vector3 target = Enemy is { } enemy ? enemy.Transform.Position + new Vector3(0, ChestHeight, 0) : EyesOf(own) + heading;
        Vector2 off = Turn(own, target - EyesOf(own), seconds, ref input);
        Vector3 local = Vector3.Transform(heading, Rotations.FromAngles(0, -own.Aim.Data.BodyAngles.Y));
        input.MoveX = local.X;
        input.MoveY = local.Z;
        input.Jump = random.Chance(0.002f);
        input.Crouch = crouches && Enemy != null;
        input.Fire = Shoot(off, seconds);
        HandleWeapons(own, ref input);
        return input;
    }

    static Vector3 EyesOf(PlayerController own) => own.MainCameraHolder.Position;

    /// <summary>The nearest enemy whom a ray from the eyes reaches.</summary>
    void LookAround(PlayerController own)
    {
        PlayerController? before = Enemy;
        Enemy = null;
        float nearest = float.MaxValue;
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            float distance = Vector3.Distance(other.Transform.Position, own.Transform.Position);
            if (distance >= nearest || other.Team == own.Team || other.Health < 1)
                continue;
            if (Physics.CastLine(EyesOf(own), other.Transform.Position + new Vector3(0, ChestHeight, 0), out _, (int)Layers.BulletMask))
                continue;
            nearest = distance;
            Enemy = other;
        }

        if (Enemy != before)
            aimError = random.InCircle() * 12;
        else
            aimError *= 0.75f;
    }

    /// <summary>Follows the way, or looks for a new one at its end and where it leads no further.</summary>
    Vector3 Walk(PlayerController own, float seconds)
    {
        map ??= LevelWays.Of(GameController.Instance!.Level.Name, World);
        Vector3 place = own.Transform.Position;
        sinceProgress = Vector3.Distance(place, lastPlace) > 0.3f ? 0 : sinceProgress + seconds;
        if (sinceProgress == 0)
            lastPlace = place;
        while (next < way.Count && Flat(map.Places[way[next]] - place).Length() < ReachedMetres)
            next++;
        if (next >= way.Count || sinceProgress > 1.5f)
        {
            int goal = ChooseGoal(own, map);
            way = map.FindWay(map.Nearest(place), candidate => candidate == goal);
            next = 0;
            sinceProgress = 0;
        }

        if (next >= way.Count)
            return Vector3.Zero;
        Vector3 step = Flat(map.Places[way[next]] - place);
        return step == Vector3.Zero ? step : Vector3.Normalize(step);
    }

    /// <summary>Mostly where the other side comes from, so that the sides meet.</summary>
    int ChooseGoal(PlayerController own, WalkMap places)
    {
        SpawnZone[] theirs = [.. World.FindComponents<SpawnZone>().Where(zone => zone.Team != own.Team)];
        return random.Chance(0.3f) ? random.Range(0, places.Places.Count) : places.Nearest(theirs[random.Range(0, theirs.Length)].Transform.Position);
    }

    static Vector3 Flat(Vector3 vector) => vector with { Y = 0 };

    /// <summary>Turns towards a direction as fast as a hand can.</summary>
    /// <returns>What is still missing, in degrees.</returns>
    Vector2 Turn(PlayerController own, Vector3 direction, float seconds, ref PlayerInput input)
    {
        if (direction == Vector3.Zero)
            return new Vector2(180);
        float yaw = float.RadiansToDegrees(MathF.Atan2(direction.X, direction.Z)) + (Enemy == null ? 0 : aimError.Y);
        float rise = float.RadiansToDegrees(MathF.Atan2(direction.Y, Flat(direction).Length())) + (Enemy == null ? 0 : aimError.X);
        var off = new Vector2(rise + own.Aim.Data.AimAngles.X, Rotations.WrapDegrees(yaw - own.Aim.Data.BodyAngles.Y));
        float most = DegreesPerSecond * seconds;
        input.LookDelta = Vector2.Clamp(off * Math.Min(12 * seconds, 1), new Vector2(-most), new Vector2(most));
        return off;
    }

    /// <summary>Buys once in each life, reloads behind a corner, and changes or drops a weapon now and then.</summary>
    void HandleWeapons(PlayerController own, ref PlayerInput input)
    {
        GameController game = GameController.Instance!;
        if (lastShopper != own.NetView.ViewId && game.BuyingAllowed)
        {
            lastShopper = own.NetView.ViewId;
            if (game.WeaponParametersTable.Where(weapon => weapon is GunParameters && game.CanBuy(weapon)).RandomElement() is { } weapon)
                game.Buy(weapon);
        }

        if (Enemy != null)
            return;
        input.Reload = random.Chance(0.005f) && own.Weaponry.CurrentWeapon is GunController gun && gun.MagazineAmmo < gun.Parameters.Ammunition.MagazineCapacity;
        input.Drop = game.WeaponDropsEnabled && random.Chance(0.0005f);
        bool carriesKnife = own.Weaponry.CurrentWeapon?.Id.IsKnife() == true;
        if (random.Chance(carriesKnife ? 0.02f : 0.002f))
            input.SelectSlot = carriesKnife ? WeaponIds.PrimarySlot : random.Range(WeaponIds.PrimarySlot, WeaponIds.KnifeSlot + 1);
    }

    /// <summary>In bursts of up to half a second, with pauses.</summary>
    bool Shoot(Vector2 off, float seconds)
    {
        burst -= seconds;
        untilBurst -= seconds;
        if (Enemy == null || off.Length() > FireDegrees)
            return false;
        if (burst <= 0 && untilBurst <= 0)
        {
            burst = random.Range(0.15f, 0.5f);
            untilBurst = burst + random.Range(0.1f, 0.4f);
            crouches = random.Chance(0.2f);
        }

        return burst > 0;
    }
}
