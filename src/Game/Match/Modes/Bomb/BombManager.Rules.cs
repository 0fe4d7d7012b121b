using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// What no player can do, but a changed client may try. All clients must judge alike, also those who hear of it later. So only the calls
/// themselves and the level count, and not where anybody is seen: that differs from client to client. What it takes eyes for is up to the
/// master client, which ends it by a call.
/// </summary>
public sealed partial class BombManager
{
    /// <summary>Clocks and frames are not exact.</summary>
    const float LeastShareOfPlant = 0.8f;

    /// <summary>So much faster than full speed nobody gets anywhere.</summary>
    const float SpeedLimit = 1.25f;

    /// <summary>For those who begin with the bomb. Metres.</summary>
    const float StartLeeway = 8;

    /// <summary>A bomb that was thrown rolls on, and its taker runs on while the request is under way: for 3 s if the line stalls. Metres.</summary>
    const float TakeLeeway = 20;

    /// <summary>Others are seen where they were a moment ago. Metres.</summary>
    const float SapperLeeway = 5;

    /// <summary>For so many seconds the master client believes what it sees to be late.</summary>
    const float Patience = 2;

    readonly List<SpawnZone> attackersStarts = [];
    float fastest;

    /// <summary>A playground: everybody carries, plants and defuses, wherever they come from.</summary>
    bool isForAll;

    /// <summary>
    /// When the carrier got the bomb, by the server's clock; later if it can't have come so far by then. So nobody wins time by telling that they
    /// threw it to the other end of the level.
    /// </summary>
    double carriedSince;

    /// <summary>Where it lay then. Null for a round's first carrier, who got it at the attackers' start.</summary>
    Vector3? foundAt;

    float wrongBomberFor;
    float wrongSapperFor;

    /// <summary>What <see cref="SceneRelayBehavior{T}.Create"/> needs for a playground.</summary>
    public static object?[] ForAll => [true];

    void ReadRules(object?[]? data)
    {
        isForAll = data is [true];
        fastest = Assets.Load<MovementSettings>(MovementSettings.Path).BaseSpeed * SpeedLimit;
        attackersStarts.Clear();
        attackersStarts.AddRange(World.FindComponents<SpawnZone>().Where(static zone => zone.Team == Team.Tr));
    }

    bool MayCarry(Team side) => isForAll || side == Team.Tr;

    /// <summary>Attackers carry and plant the bomb, defenders defuse it.</summary>
    bool IsOnSide(Team side, MessageInfo info, string deed)
    {
        if (isForAll || PlayerManager.Instance.SideOf(info) == side)
            return true;
        Log.ErrorOf(info.SenderActorNumber, $"{deed} without being on the side {side}; ignored.", Owner, deed);
        return false;
    }

    /// <summary>Nobody moves or plants before. It stays the same for the whole round, so that late clients know it, too.</summary>
    static double EndOfFreeze =>
        GameController.Instance is { Settings: DefuseSettings rules } && RelayNetwork.Client.Room!.GetOrdered(RoomProperties.RoundStartTimeKey) is double start
            ? start + rules.RoundStartingTime
            : 0;

    void NoteDrop(Vector3 place)
    {
        carriedSince = Math.Max(carriedSince, EndOfFreeze) + (WayTo(place) / fastest);
        foundAt = place;
    }

    /// <summary>Whether the carrier can have run to a place and planted the bomb there since they have it.</summary>
    bool CanHavePlanted(Vector3 place, MessageInfo info)
    {
        if (isForAll)
            return true;
        double carried = info.Time - Math.Max(carriedSince, EndOfFreeze);
        double run = carried - (bomb.PlantDuration * LeastShareOfPlant);
        float way = WayTo(place);
        if (run >= 0 && way <= (foundAt == null ? StartLeeway : TakeLeeway) + (fastest * run))
            return true;
        Log.ErrorOf(info.SenderActorNumber, $"planted the bomb {way:0} m from where they got it after {carried:0.0} s; ignored.", Owner);
        return false;
    }

    /// <summary>From where the carrier got the bomb, as the crow flies. Falling takes no time.</summary>
    float WayTo(Vector3 place) => foundAt is { } start
        ? Distance(start, place)
        : attackersStarts.Select(zone => Distance(zone.ZoneBounds.Nearest(place), place)).DefaultIfEmpty().Min();

    static float Distance(Vector3 from, Vector3 to) => Vector2.Distance(new(from.X, from.Z), new(to.X, to.Z));

    /// <summary>The dead let the bomb fall. The master client does it for one who keeps it.</summary>
    bool IsWrongBomber(RelayPlayer bomber, float seconds)
    {
        bool isWrong = wrongBomberFor > Patience;
        wrongBomberFor = bomber.IsDead() && !VitalsLog.Instance.IsCatchingUp && !isWrong ? wrongBomberFor + seconds : 0;
        return isWrong;
    }

    /// <summary>Whether somebody defuses the bomb who doesn't stand beside it.</summary>
    bool IsWrongSapper(float seconds)
    {
        bool isAway = (RelayNetwork.Client.FindObject(sapperViewId)?.Instance as SceneObject)?.Get<PlayerController>() is { } sapper
            && Vector3.Distance(sapper.Transform.Position, BombPosition) > kit.DefuseDistance + SapperLeeway;
        bool isWrong = wrongSapperFor > Patience;
        wrongSapperFor = isAway && !isForAll && !isWrong ? wrongSapperFor + seconds : 0;
        return isWrong;
    }
}
