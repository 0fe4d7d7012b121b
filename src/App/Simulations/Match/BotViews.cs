using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>How bots look to somebody who watches through their eyes: whether they run against things, and what stands before them.</summary>
sealed class BotViews
{
    public const int FramesBetweenLooks = 6;

    /// <summary>Who looks at a wall that is nearer sees nothing else. Those who wait somewhere can do better.</summary>
    const float WallMetres = 1.2f;
    const float WaitingWallMetres = 3;

    /// <summary>So near, a team-mate's neck fills the middle of the picture.</summary>
    const float NeckMetres = 1.8f;
    const float NeckCosine = 0.94f;

    /// <summary>Half the width of somebody who hides whom one fights, in metres.</summary>
    const float Shoulder = 0.3f;

    /// <summary>Metres per second. Slower with a wish to walk, and something is in the way.</summary>
    const float BlockedSpeed = 0.8f;

    /// <summary>Team-mates who are nearer stand in each other's way, and fall to one burst.</summary>
    const float CrowdMetres = 2;

    /// <summary>Arms and guns of two who are nearer go through each other: they look like one.</summary>
    const float ArmsMetres = 1;

    /// <summary>The back of a team-mate who is so near, and so near to the line to an enemy, hides them.</summary>
    const float BackMetres = 3, BackDegrees = 6;

    int looks;
    int crowded;
    int merged;
    int blocked;
    int atWall;
    int behindNeck;
    int fighting;
    int fightingPastFriends;
    int fightingPastBacks;
    int standing;
    int standingAtWall;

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
        behindNeck += IsBehindNeck(player) ? 1 : 0;
        crowded += IsWithin(CrowdMetres, player) ? 1 : 0;
        merged += IsWithin(ArmsMetres, player) ? 1 : 0;
        if ((PlayerControls.Instance?.Simulator as MatchBot)?.Enemy is { } enemy)
        {
            fighting++;
            fightingPastFriends += IsFriendBefore(player, enemy) ? 1 : 0;
            fightingPastBacks += IsBackBefore(player, enemy) ? 1 : 0;
        }

        if (wantsToWalk)
            return;
        standing++;
        standingAtWall += wall < WaitingWallMetres ? 1 : 0;
    }

    public string Describe() =>
        $"{Percent(blocked, looks)} of the time blocked, {Percent(atWall, looks)} before a wall, {Percent(behindNeck, looks)} behind a team-mate's neck, {Percent(crowded, looks)} within {CrowdMetres} m of one, {Percent(merged, looks)} arm in arm with one, "
        + $"{Percent(fightingPastFriends, fighting)} of the fights with one before the enemy, {Percent(fightingPastBacks, fighting)} with one's back in the way, "
        + $"{Percent(standing, looks)} standing, and {Percent(standingAtWall, standing)} of that before a wall";

    static string Percent(int part, int whole) => $"{100.0 * part / Math.Max(whole, 1):0.0} %";

    /// <summary>Whether a team-mate is so near.</summary>
    static bool IsWithin(float metres, PlayerController player)
    {
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            if (other.Team == player.Team && other.Health > 0 && Vector3.Distance(other.Transform.Position, player.Transform.Position) < metres)
                return true;
        }

        return false;
    }

    static bool IsFriendBefore(PlayerController player, PlayerController enemy)
    {
        Vector3 way = (enemy.Transform.Position - player.Transform.Position) with { Y = 0 };
        float length = way.Length();
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            Vector3 there = (other.Transform.Position - player.Transform.Position) with { Y = 0 };
            float ahead = Vector3.Dot(there, way) / Math.Max(length, 0.01f);
            if (other.Team == player.Team && other.Health > 0 && ahead > 0 && ahead < length && there.LengthSquared() - (ahead * ahead) < Shoulder * Shoulder)
                return true;
        }

        return false;
    }

    static bool IsBackBefore(PlayerController player, PlayerController enemy)
    {
        Vector3 way = (enemy.Transform.Position - player.Transform.Position) with { Y = 0 };
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            Vector3 there = (other.Transform.Position - player.Transform.Position) with { Y = 0 };
            if (other.Team == player.Team && other.Health > 0 && there.Length() < Math.Min(BackMetres, way.Length()) && MathF.Abs(VectorMath.SignedAngle(there, way, Vector3.UnitY)) < BackDegrees)
                return true;
        }

        return false;
    }

    static bool IsBehindNeck(PlayerController player)
    {
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            Vector3 way = other.Transform.Position - player.Transform.Position;
            if (other.Team == player.Team && way.Length() is > 0 and < NeckMetres and var metres && Vector3.Dot(way / metres, player.Aim.AimPivot.Forward) > NeckCosine)
                return true;
        }

        return false;
    }
}
