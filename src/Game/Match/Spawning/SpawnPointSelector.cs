using Quorvane.Engine;

namespace Quorvane.Zandrove.Match.Spawning;

/// <summary>Chooses where players of a side appear in the loaded level.</summary>
public sealed class SpawnPointSelector
{
    readonly SpawnZone[] tr;
    readonly SpawnZone[] ct;

    public SpawnPointSelector()
    {
        List<SpawnZone> zones = World.Current.FindComponents<SpawnZone>();
        tr = [.. zones.Where(z => z.Team == Team.Tr)];
        ct = [.. zones.Where(z => z.Team == Team.Ct)];
        if (tr.Length == 0 || ct.Length == 0)
            throw new InvalidOperationException("The level needs spawn zones for both sides.");
    }

    public SpawnPoint Pick(Team team)
    {
        if (team == Team.None)
            throw new ArgumentException("A player without a side appears nowhere.", nameof(team));
        return (team == Team.Ct ? ct : tr).RandomElement()!.RandomPoint();
    }
}
