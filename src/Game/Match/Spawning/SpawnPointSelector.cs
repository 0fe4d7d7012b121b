using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match.Spawning;

/// <summary>
/// Chooses where players of a side appear in the loaded level. The side's places are shared out among its players: when a round
/// begins, all choose in the same moment, and nobody sees yet where the others will stand.
/// </summary>
public sealed class SpawnPointSelector
{
    /// <summary>Two players who are this many metres apart don't touch.</summary>
    const float Elbowroom = 0.8f;

    readonly Place[] tr;
    readonly Place[] ct;

    public SpawnPointSelector()
    {
        List<SpawnZone> zones = World.Current.FindComponents<SpawnZone>();
        tr = PlacesIn(zones.Where(z => z.Team == Team.Tr));
        ct = PlacesIn(zones.Where(z => z.Team == Team.Ct));
        if (tr.Length == 0 || ct.Length == 0)
            throw new InvalidOperationException("The level needs spawn zones for both sides.");
    }

    /// <summary>One of the player's own places at random, if nobody stands there; otherwise any free place of the side.</summary>
    public SpawnPoint Pick(Team team)
    {
        Place[] places = team switch
        {
            Team.Ct => ct,
            Team.Tr => tr,
            _ => throw new ArgumentException("A player without a side appears nowhere.", nameof(team)),
        };
        var (number, players) = FindNumber(team);
        WorldRandom random = World.Current.Random;
        SpawnPoint point = default;
        foreach (int place in Enumerable.Range(0, places.Length).OrderBy(p => p % players != number).ThenBy(_ => random.Value))
        {
            point = places[place].ToPoint();
            if (!IsTaken(point.Position))
                break;
        }

        return point;
    }

    /// <summary>Which of the side's players this client has, by their order in the room, and how many they are.</summary>
    static (int Number, int Players) FindNumber(Team team)
    {
        if (!RelayNetwork.IsInstalled || RelayNetwork.Client.Room is not { } room)
            return (0, 1);
        int own = RelayNetwork.Client.LocalPlayer.ActorNumber;
        int[] others = [.. room.Players.Where(p => p.ActorNumber != own && p.GetTeam() == team).Select(p => p.ActorNumber)];
        return (others.Count(other => other < own), others.Length + 1);
    }

    static bool IsTaken(Vector3 place) => PlayerManager.IsCreated
        && PlayerManager.Instance.RemotePlayers.Any(other => Vector3.Distance(other.Transform.Position, place) < Elbowroom);

    /// <summary>Mixed, so that each player's places lie in several zones, but in the same way on every client.</summary>
    static Place[] PlacesIn(IEnumerable<SpawnZone> zones)
    {
        var mixed = new WorldRandom(1);
        return [.. zones.SelectMany(Divide).OrderBy(_ => mixed.Value)];
    }

    static IEnumerable<Place> Divide(SpawnZone zone)
    {
        int columns = Math.Max(1, (int)(zone.ZoneBounds.Size.X / Elbowroom));
        int rows = Math.Max(1, (int)(zone.ZoneBounds.Size.Z / Elbowroom));
        for (int i = 0; i < columns * rows; i++)
            yield return new Place(zone, ((i % columns) + 0.5f) / columns, ((i / columns) + 0.5f) / rows);
    }

    /// <summary>A point of a zone, by its share of the way along x and z.</summary>
    readonly record struct Place(SpawnZone Zone, float X, float Z)
    {
        public SpawnPoint ToPoint() => Zone.PointAt(X, Z);
    }
}
