namespace Quorvane.Zandrove.Tools;

/// <summary>All that watches over simulated matches. See <see cref="MatchWatch"/> for how to add to it.</summary>
public static class MatchWatches
{
    /// <summary>For one client.</summary>
    public static MatchWatch[] Create(MatchConditions conditions)
    {
        MatchWatch[] all = CreateAll();
        foreach (MatchWatch watch in all)
            watch.Conditions = conditions;
        return all;
    }

    static MatchWatch[] CreateAll() =>
    [
        new VitalsWatch(),
        new LifeWatch(),
        new StateWatch(),
        new KillWatch(),
        new SidePointsWatch(),
        new LadderWatch(),
        new WeaponWatch(),
        new DropWatch(),
        new BombWatch(),
        new MoneyWatch(),
        new RoundWatch(),
        new SpectatorWatch(),
        new PoolWatch(),
    ];
}
