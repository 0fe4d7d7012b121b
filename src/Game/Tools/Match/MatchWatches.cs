namespace Quorvane.Zandrove.Tools;

/// <summary>All that watches over simulated matches. See <see cref="MatchWatch"/> for how to add to it.</summary>
public static class MatchWatches
{
    public static MatchWatch[] Create() =>
    [
        new VitalsWatch(),
        new LifeWatch(),
        new StateWatch(),
        new KillWatch(),
    ];
}
