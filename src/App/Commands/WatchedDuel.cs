using System.Numerics;
using Quorvane.Engine;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>
/// Two players shoot at each other in turn until one falls, over lines that take 80 ms for the way and back and lose 3 messages of 100.
/// Each shot is shown as who fired it saw it, and beside that as who was hit did: its flash, and then its streak.
/// </summary>
sealed class WatchedDuel : IDisposable
{
    const float FrameTime = 1f / 60;
    const float Metres = 11;
    const float SecondsBetweenShots = 0.35f;
    const float LongestDuel = 12;

    /// <summary>From the flash at the muzzle to the streak that comes out of it.</summary>
    const int FramesToStreak = 3;

    /// <summary>A shot that hits is seen with the hit, at most so long before it is known when it fell.</summary>
    const int FramesToTell = 15;

    /// <summary>Of each picture.</summary>
    static readonly int[] middle = [120, 60, 400, 240];

    static readonly LineQuality Line = new(0.04, 0.045, 0.03);

    readonly GameWindow window;
    readonly MemoryRelay relay;
    readonly Side[] sides;

    /// <param name="enter">Puts a player of a side into a world.</param>
    public WatchedDuel(GameWindow window, ConsoleLog log, Action<World, MemoryRelay, Team> enter)
    {
        this.window = window;
        sides = [new Side(new World(new WorldOptions { Name = "one", Log = log })), new Side(new World(new WorldOptions { Name = "other", Log = log, Seed = 2 }))];
        relay = new MemoryRelay(new RelayServerOptions(), sides[0].World.Clock, seed: 3, Line, log);
        enter(sides[0].World, relay, Team.Tr);
        enter(sides[1].World, relay, Team.Ct);
    }

    /// <returns>A sheet with three pictures for each shot.</returns>
    public Picture Film()
    {
        for (float waited = 0; !sides[0].Meets(sides[1]) | !sides[1].Meets(sides[0]); waited += FrameTime)
        {
            if (waited > 20)
                throw new TimeoutException("The players didn't meet.");
            Step(isFilmed: false);
        }

        Place(sides[0], new Vector3(-Metres / 2, 0.05f, 6));
        Place(sides[1], new Vector3(Metres / 2, 0.05f, 6.4f));
        for (float time = 0; time < 1.5f; time += FrameTime)
            Step(isFilmed: false);

        float untilShot = 0;
        for (float time = 0; time < LongestDuel && Array.TrueForAll(sides, static side => side.Own is { Health: > 0 }); time += FrameTime)
        {
            untilShot -= FrameTime;
            Side shooter = sides[(int)(time / SecondsBetweenShots) % 2];
            if (untilShot <= 0)
            {
                untilShot = SecondsBetweenShots;
                shooter.Fires = true;
            }

            Step(isFilmed: true);
        }

        for (float time = 0; time < 0.5f; time += FrameTime)
            Step(isFilmed: true);   // until the last shot has been seen
        List<Picture> pictures = [];
        int fired = 0, seen = 0;
        foreach (var (time, side, own) in sides.SelectMany(static side => side.Fired.Select(shot => (shot.Time, side, shot.Picture))).OrderBy(static shot => shot.Time))
        {
            fired++;
            if (Other(side).Seen.Find(shot => MathF.Abs(shot.Time - time) < FrameTime / 2) is not { Flash: { } flash } shot)
                continue;
            seen++;
            pictures.AddRange([own, flash, shot.Streak]);
        }

        Console.WriteLine($"{seen} of {fired} shots were seen by who they were aimed at.");
        return seen == fired ? PictureSheet.LayOut(pictures, columns: 6, middle) : throw new InvalidOperationException("A shot was never seen.");
    }

    public void Dispose()
    {
        foreach (Side side in sides)
            side.World.Dispose();
    }

    Side Other(Side side) => side == sides[0] ? sides[1] : sides[0];

    void Place(Side side, Vector3 place)
    {
        using World.Scope scope = side.World.Enter();
        side.Own!.Transform.Position = place;
        side.Own.Weaponry.GiveWeapon(WeaponId.AKR, WeaponTakeMode.SetAndTake);
    }

    void Step(bool isFilmed)
    {
        foreach (Side side in sides)
        {
            side.Act();
            if (isFilmed)
                side.Keep(window.StepToPicture(side.World, FrameTime));
            else
                side.World.Step(FrameTime);
        }

        relay.Step();
    }

    /// <summary>One of the two, and what is seen through their eyes.</summary>
    sealed class Side(World world)
    {
        PlayerController? enemy;
        int untilStreak;
        int health;
        int sinceHit = FramesToTell;
        Picture? hit;
        Picture? streakOfHit;

        public World World => world;

        public PlayerController? Own { get; private set; }

        public bool Fires { get; set; }

        public List<(float Time, Picture Picture)> Fired { get; } = [];

        public List<(float Time, Picture? Flash, Picture Streak)> Seen { get; } = [];

        public bool Meets(Side other)
        {
            using World.Scope scope = world.Enter();
            Own = PlayerManager.IsCreated ? PlayerManager.Instance.LocalPlayer : null;
            enemy = other.Own == null || Own == null ? null : PlayerManager.Instance.GetPlayer(other.Own.OwnerId);
            return enemy != null;
        }

        /// <summary>Looks at the enemy's chest, and fires when it is time.</summary>
        public void Act()
        {
            if (Own is not { Health: > 0 } own || enemy is not { Health: > 0 })
                return;
            using World.Scope scope = world.Enter();
            Vector3 way = enemy.Transform.Position + new Vector3(0, 1.25f, 0) - own.Aim.ShotOrigin;
            float yaw = float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)), rise = float.RadiansToDegrees(MathF.Atan2(way.Y, new Vector2(way.X, way.Z).Length()));
            own.ApplyInput(new PlayerInput { Fire = Fires, LookDelta = new Vector2(rise + own.Aim.Data.AimAngles.X, Rotations.WrapDegrees(yaw - own.Aim.Data.BodyAngles.Y)) }, FrameTime);
            Fires = false;
        }

        /// <summary>Keeps the picture if it is the first with a shot, or the one with its streak.</summary>
        public void Keep(Picture picture)
        {
            if (LastShotOf(Own) is { } own && (Fired.Count == 0 || Fired[^1].Time != own))
                Fired.Add((own, picture));
            sinceHit++;
            if (Own!.Health < health)
                (hit, streakOfHit, sinceHit) = (picture, null, 0);
            else if (sinceHit == FramesToStreak)
                streakOfHit = picture;
            health = Own.Health;
            if (LastShotOf(enemy) is { } theirs && (Seen.Count == 0 || Seen[^1].Time != theirs))
            {
                bool hasHit = sinceHit < FramesToTell;
                Seen.Add((theirs, hasHit ? hit : picture, streakOfHit ?? picture));
                untilStreak = hasHit ? FramesToStreak - sinceHit : FramesToStreak;
            }
            else if (--untilStreak == 0)
            {
                Seen[^1] = Seen[^1] with { Streak = picture };
            }
        }

        static float? LastShotOf(PlayerController? player) => player?.Weaponry.CurrentWeapon is GunController { ShotCount: > 0 } gun ? gun.LastShotTime : null;
    }
}
