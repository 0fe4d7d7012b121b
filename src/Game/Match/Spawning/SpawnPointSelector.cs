using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match.Spawning;

/// <summary>
/// Chooses where players of a side appear in the loaded level. The side's places are shared out among its players, since nobody sees yet
/// where those will stand who choose in the same moment.
/// </summary>
public sealed class SpawnPointSelector
{
    /// <summary>Two players who are this many metres apart don't touch.</summary>
    const float Elbowroom = 0.8f;

    /// <summary>So far apart are the places of a side.</summary>
    const float MetresBetweenPlaces = 1.45f;

    /// <summary>From an enemy who sees the place. One behind a wall may be twice as near.</summary>
    const float SafeMetres = 15;

    /// <summary>A side with fewer players takes turns in as many of its first places, or who is alone would begin every round in the same one.</summary>
    const int PlacesInTurn = 5;

    /// <summary>Then a player's own places are other ones: nobody shall learn where to wait for them.</summary>
    const double SecondsInPlace = 10;

    readonly SpawnPoint[] tr;
    readonly SpawnPoint[] ct;

    public SpawnPointSelector()
    {
        List<SpawnZone> zones = World.Current.FindComponents<SpawnZone>();
        tr = PointsIn(zones.Where(z => z.Team == Team.Tr));
        ct = PointsIn(zones.Where(z => z.Team == Team.Ct));
        if (tr.Length == 0 || ct.Length == 0)
            throw new InvalidOperationException("The level needs spawn zones for both sides.");
    }

    /// <summary>
    /// For the beginning of a round, when all choose: the best of the player's own places where nobody stands; otherwise any free place of
    /// the side.
    /// </summary>
    public SpawnPoint Pick(Team team)
    {
        SpawnPoint[] points = PointsOf(team);
        var (number, players) = FindNumber(team, Math.Min(PlacesInTurn, points.Length));
        WorldRandom random = World.Current.Random;
        return FirstFree(points, Enumerable.Range(0, points.Length).OrderBy(p => p % players == number ? p : points.Length + random.Value));
    }

    /// <summary>For a life that begins in the middle of a fight: as far from enemies as it must be, and each time somewhere else.</summary>
    public SpawnPoint PickInFight(Team team)
    {
        SpawnPoint[] points = PointsOf(team);
        var (number, players) = FindNumber(team);
        int shift = (int)(RelayNetwork.Client.ServerTime / SecondsInPlace % players);
        WorldRandom random = World.Current.Random;
        return FirstFree(points, Enumerable.Range(0, points.Length)
            .OrderByDescending(p => Math.Min(FindDanger(points[p].Position, team), SafeMetres))
            .ThenBy(p => (p + shift) % players != number)
            .ThenBy(_ => random.Value));
    }

    /// <summary>Where the first player of a side appears, the second, and so on.</summary>
    public SpawnPoint[] PointsOf(Team team) => team switch
    {
        Team.Ct => ct,
        Team.Tr => tr,
        _ => throw new ArgumentException("A player without a side appears nowhere.", nameof(team)),
    };

    /// <summary>The first one where nobody stands, or else the last.</summary>
    static SpawnPoint FirstFree(SpawnPoint[] points, IEnumerable<int> order)
    {
        SpawnPoint point = default;
        foreach (int place in order)
        {
            point = points[place];
            if (!IsTaken(point.Position))
                break;
        }

        return point;
    }

    /// <returns>Metres to the nearest enemy, and twice as many if they can't see the place.</returns>
    static float FindDanger(Vector3 place, Team team)
    {
        var eyes = new Vector3(0, SpawnZone.EyeHeight, 0);
        float nearest = float.MaxValue;
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            if (other.Team == team || other.Health < 1)
                continue;
            Vector3 enemy = other.Transform.Position;
            bool isHidden = World.Current.Physics.CastLine(enemy + eyes, place + eyes, out _, (int)Layers.BulletMask);
            nearest = Math.Min(nearest, Vector3.Distance(enemy, place) * (isHidden ? 2 : 1));
        }

        return nearest;
    }

    /// <summary>
    /// Which of the side's players this client has, by their order in the room, and how many they are. Each round they change places. Whoever has no
    /// side may choose this one in the same moment.
    /// </summary>
    /// <param name="least">As if the side had at least so many players.</param>
    static (int Number, int Players) FindNumber(Team team, int least = 1)
    {
        if (!RelayNetwork.IsInstalled || RelayNetwork.Client.Room is not { } room)
            return (0, 1);
        int own = RelayNetwork.Client.LocalPlayer.ActorNumber;
        int[] others = [.. room.Players.Where(p => p.ActorNumber != own && (p.GetTeam() == team || p.GetTeam() == Team.None)).Select(p => p.ActorNumber)];
        int players = Math.Max(others.Length + 1, least);
        return ((others.Count(other => other < own) + room.GetRoundNumber()) % players, players);
    }

    static bool IsTaken(Vector3 place) => PlayerManager.IsCreated
        && PlayerManager.Instance.RemotePlayers.Any(other => Vector3.Distance(other.Transform.Position, place) < Elbowroom);

    /// <summary>
    /// In the same order on every client: as many as are needed from the first one on, and nobody waits for the round behind a team-mate's
    /// back.
    /// </summary>
    static SpawnPoint[] PointsIn(IEnumerable<SpawnZone> zones)
    {
        List<SpawnPoint> left = [.. zones.SelectMany(Divide)], ordered = [];
        while (left.Count > 0)
        {
            SpawnPoint next = left.MinBy(point => ordered.Select(other => Math.Max(HowMuchCovers(point, other), HowMuchCovers(other, point))).DefaultIfEmpty().Max());
            ordered.Add(next);
            left.RemoveAll(point => Vector3.Distance(point.Position, next.Position) < MetresBetweenPlaces);
        }

        return [.. ordered];
    }

    /// <summary>How large somebody at the one place stands in the view from the other. Beside it they count less than before it.</summary>
    static float HowMuchCovers(SpawnPoint one, SpawnPoint other)
    {
        const float middleOfView = 0.85f, beside = 0.5f;
        Vector3 way = one.Position - other.Position;
        float distance = Math.Max(way.Length(), 0.01f);
        bool isBefore = Vector3.Dot(way / distance, Vector3.Transform(Vector3.UnitZ, other.Rotation)) > middleOfView;
        return (isBefore ? 1 : beside) / distance;
    }

    /// <summary>Staggered: the corners of a large zone, and the middle if that is far enough from them.</summary>
    static IEnumerable<SpawnPoint> Divide(SpawnZone zone)
    {
        const float large = 1.65f;
        Vector3 size = zone.ZoneBounds.Size;
        if (Math.Min(size.X, size.Z) < large)
            return [zone.PointAt(0.5f, 0.5f)];
        return [zone.PointAt(0, 0), zone.PointAt(1, 1), zone.PointAt(1, 0), zone.PointAt(0, 1), zone.PointAt(0.5f, 0.5f)];
    }
}
