using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>How bots look to somebody who watches through their eyes: whether they run against things, and what stands before them.</summary>
sealed class BotViews
{
    public const int FramesBetweenLooks = 6;

    /// <summary>Who looks at a wall that is nearer sees nothing else. Those who wait somewhere can do better.</summary>
    const float WallMetres = 1.2f;
    const float WaitingWallMetres = 3;

    /// <summary>A wall that begins so far to the side of the view, in degrees, and is so near, in metres, fills half of the picture.</summary>
    const float BesideDegrees = 22, BesideMetres = 1.7f;

    /// <summary>An enemy so near and so far to each side of the view is in the picture, in metres and degrees.</summary>
    const float EnemyMetres = 30, PictureDegrees = 45;

    /// <summary>What lies so far around the aim is the middle of the picture, in degrees, and half the width of a team-mate who covers some of it, in metres.</summary>
    const float MiddleDegrees = 6, Shoulder = 0.3f;

    /// <summary>Of an enemy, in metres above the feet.</summary>
    const float Head = 1.6f, Hips = 0.85f;

    /// <summary>Metres per second. Slower with a wish to walk, and something is in the way.</summary>
    const float BlockedSpeed = 0.8f;

    /// <summary>Team-mates who are nearer stand in each other's way, and fall to one burst.</summary>
    const float CrowdMetres = 2;

    /// <summary>Arms and guns of two who are nearer go through each other: they look like one.</summary>
    const float ArmsMetres = 1;

    /// <summary>Enemies who are nearer fill the picture with their hats.</summary>
    const float FaceMetres = 1.2f;

    /// <summary>
    /// So many enemies who come into the picture within a second are a heap: nobody fights them one by one. It is a new meeting after so many seconds
    /// without one in sight.
    /// </summary>
    const int Heap = 3;
    const double SecondsOfArrival = 1, SecondsBetweenMeetings = 2;

    /// <summary>What a scope shows to each side, in degrees, and how far away a team-mate is still seen in it, in metres.</summary>
    const float ScopeDegrees = 7, ScopeMetres = 40;

    /// <summary>Whoever has had nothing but a wall before them for so many seconds stares at it.</summary>
    const double SecondsOfStare = 0.5;

    int looks;
    int stares;
    int meetings;
    int heaps;
    int scoped;
    int scopedAtFriend;
    int crowded;
    int merged;
    int faceToFace;
    int blocked;
    int atWall;
    int facing;
    int covered;
    int peering;
    int standing;
    int standingAtWall;

    /// <summary>Since when each body has had a wall before it, by its world's clock.</summary>
    readonly Dictionary<PlayerController, double> facingWall = [];

    /// <summary>By the body that has it.</summary>
    readonly Dictionary<PlayerController, Meeting> lastMeetings = [];
    int nearWall;
    int besideWall;

    /// <summary>How often a player stares at a wall in a minute.</summary>
    /// <param name="secondsBetweenLooks">Which somebody has taken at each of them.</param>
    public double StaresPerMinute(double secondsBetweenLooks) => stares * 60 / Math.Max(looks * secondsBetweenLooks, 1);

    /// <summary>Whether somebody is a living enemy whose head or hips are in the picture, however far away.</summary>
    public static bool SeesEnemy(PlayerController player, PlayerController other) =>
        other.Team != player.Team && other.Health > 0 && AngleTo(player, other.Transform.Position - player.Transform.Position) < PictureDegrees
        && (IsFree(player, other, Head) || IsFree(player, other, Hips));

    /// <summary>Looks through the eyes of the current world's player.</summary>
    public void Look(PlayerController player)
    {
        looks++;
        float speed = player.Movement.Data.HorizontalSpeed;
        bool wantsToWalk = player.Movement.Data.MoveInput.Length() > 0.5f;
        float wall = player.World.Physics.CastRay(player.Aim.ShotOrigin, player.Aim.AimPivot.Forward, WaitingWallMetres, out RayHit hit, (int)Layers.BulletMask)
            ? hit.Distance
            : WaitingWallMetres;
        blocked += wantsToWalk && speed < BlockedSpeed ? 1 : 0;
        atWall += wall < WallMetres ? 1 : 0;
        crowded += IsWithin(CrowdMetres, player, isFriend: true) ? 1 : 0;
        merged += IsWithin(ArmsMetres, player, isFriend: true) ? 1 : 0;
        faceToFace += IsWithin(FaceMetres, player, isFriend: false) ? 1 : 0;
        PlayerController? enemy = FindEnemy(player);
        FollowStare(player, wall < WaitingWallMetres && enemy == null);
        if (enemy != null)
        {
            facing++;
            FollowMeeting(player);
            covered += IsCovered(player, Vector3.Distance(player.Transform.Position, enemy.Transform.Position), MiddleDegrees) ? 1 : 0;
            peering += IsFree(player, enemy, Hips) ? 0 : 1;
        }
        else
        {
            nearWall += wall < WaitingWallMetres ? 1 : 0;
            besideWall += IsWallAt(player, BesideDegrees) || IsWallAt(player, -BesideDegrees) ? 1 : 0;
        }

        if (player.Weaponry.CurrentWeapon is GunController { IsScoped: true })
        {
            scoped++;
            scopedAtFriend += IsCovered(player, ScopeMetres, ScopeDegrees) ? 1 : 0;
        }

        if (wantsToWalk)
            return;
        standing++;
        standingAtWall += wall < WaitingWallMetres ? 1 : 0;
    }

    public string Describe() =>
        $"{Percent(blocked, looks)} of the time blocked, {Percent(atWall, looks)} before a wall, {Percent(nearWall, looks - facing)} of that without an enemy in sight with one nearer than {WaitingWallMetres} m in the middle of the picture, "
        + $"{Percent(besideWall, looks - facing)} with one that fills half of it, "
        + $"{Percent(crowded, looks)} within {CrowdMetres} m of one, {Percent(merged, looks)} arm in arm with one, {1000.0 * faceToFace / Math.Max(looks, 1):0.0} ‰ with an enemy within {FaceMetres} m, "
        + $"{Percent(facing, looks)} with an enemy in sight, {Percent(covered, facing)} of that with a team-mate in the middle of the picture, {Percent(peering, facing)} without the enemy's hips, {Percent(heaps, meetings)} of {meetings} meetings with {Heap} enemies or more within a second, "
        + $"{Percent(scopedAtFriend, scoped)} of {scoped} looks through a scope with a team-mate in it, "
        + $"{Percent(standing, looks)} standing, and {Percent(standingAtWall, standing)} of that before a wall";

    static string Percent(int part, int whole) => $"{100.0 * part / Math.Max(whole, 1):0.0} %";

    static bool IsWallAt(PlayerController player, float degrees) =>
        player.World.Physics.CastRay(player.Aim.ShotOrigin, Vector3.Transform(player.Aim.AimPivot.Forward, Rotations.FromAngles(0, degrees)), BesideMetres, out _, (int)Layers.BulletMask);

    static bool IsWithin(float metres, PlayerController player, bool isFriend)
    {
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            if ((other.Team == player.Team) == isFriend && other.Health > 0 && Vector3.Distance(other.Transform.Position, player.Transform.Position) < metres)
                return true;
        }

        return false;
    }

    /// <summary>The one in sight whom the player looks at, more or less.</summary>
    static PlayerController? FindEnemy(PlayerController player)
    {
        PlayerController? found = null;
        float nearest = PictureDegrees;
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            Vector3 way = other.Transform.Position - player.Transform.Position;
            if (other.Team == player.Team || other.Health < 1 || way.Length() > EnemyMetres || AngleTo(player, way) is var degrees && degrees >= nearest)
                continue;
            if (!IsFree(player, other, Head) && !IsFree(player, other, Hips))
                continue;
            nearest = degrees;
            found = other;
        }

        return found;
    }

    void FollowStare(PlayerController player, bool isAtWall)
    {
        double now = player.World.Clock.Time;
        if (!isAtWall)
        {
            facingWall.Remove(player);
        }
        else if (!facingWall.TryAdd(player, now) && now - facingWall[player] >= SecondsOfStare)
        {
            stares++;
            facingWall[player] = double.PositiveInfinity;   // the same one is counted once
        }
    }

    void FollowMeeting(PlayerController player)
    {
        double now = player.World.Clock.Time;
        if (!lastMeetings.TryGetValue(player, out Meeting? meeting) || now - meeting.LastSight > SecondsBetweenMeetings)
        {
            lastMeetings[player] = meeting = new Meeting(now);
            meetings++;
        }

        meeting.LastSight = now;
        if (now - meeting.Begin > SecondsOfArrival)
            return;
        int before = meeting.Enemies.Count;
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            if (SeesEnemy(player, other) && Vector3.Distance(player.Transform.Position, other.Transform.Position) < EnemyMetres)
                meeting.Enemies.Add(other.OwnerId);
        }

        heaps += before < Heap && meeting.Enemies.Count >= Heap ? 1 : 0;
    }

    /// <summary>Whether a team-mate stands before what the player looks at.</summary>
    /// <param name="distance">Of that: who is farther away covers nothing.</param>
    /// <param name="degrees">To each side of the aim.</param>
    static bool IsCovered(PlayerController player, float distance, float degrees)
    {
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            Vector3 way = other.Transform.Position - player.Transform.Position;
            float length = way.Length();
            if (other.Team == player.Team && other.Health > 0 && length > 0 && length < distance
                && AngleTo(player, way) - float.RadiansToDegrees(MathF.Atan(Shoulder / length)) < degrees && IsFree(player, other, Head))
                return true;
        }

        return false;
    }

    static bool IsFree(PlayerController player, PlayerController other, float height) =>
        !player.World.Physics.CastLine(player.Aim.ShotOrigin, other.Transform.Position + new Vector3(0, height, 0), out _, (int)Layers.BulletMask);

    /// <summary>To either side, in degrees.</summary>
    static float AngleTo(PlayerController player, Vector3 way) => MathF.Abs(VectorMath.SignedAngle(player.Aim.AimPivot.Forward with { Y = 0 }, way with { Y = 0 }, Vector3.UnitY));

    /// <summary>From the first enemy in sight until there has been none for a while.</summary>
    sealed class Meeting(double begin)
    {
        public double Begin { get; } = begin;

        public double LastSight { get; set; }

        /// <summary>Those of the first second, by actor number.</summary>
        public HashSet<int> Enemies { get; } = [];
    }
}
