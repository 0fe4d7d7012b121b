using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Settings.Game;

namespace Quorvane.Zandrove.Matchmaking;

/// <summary>The regions that can be chosen, and the player's choice.</summary>
public static class RegionCatalog
{
    static readonly Slot<Region[]> Known = new(static () => RegionFile.Read().Regions);

    public static Region[] Regions
    {
        get => Known.Value!;
        internal set => Known.Value = value;
    }

    /// <summary>Puts one server in the place of all regions: the one on this machine, or one that the player named.</summary>
    public static void UseServer(string address, int port) =>
        Regions = [new Region { Code = Regions[0].Code, Address = address, Port = port }];

    /// <summary>The region's name in the player's language, or its code if the game has none.</summary>
    public static string GetDisplayName(Region region) => region.Code switch
    {
        "eu" => LocalizedTerms.Regions.Europe,
        "ru" => LocalizedTerms.Regions.Russia,
        "us" => LocalizedTerms.Regions.UsaEast,
        "usw" => LocalizedTerms.Regions.UsaWest,
        "asia" => LocalizedTerms.Regions.Asia,
        "sa" => LocalizedTerms.Regions.SouthAmerica,
        _ => region.Code,
    };

    public static Region? FindByCode(string? code) => Array.Find(Regions, r => r.Code == code);

    /// <summary>None when the player has not chosen, or chose a region that is gone.</summary>
    public static Region? GetSelectedRegion() => FindByCode(GameSettingsStore.Instance.Current.RegionCode);

    /// <summary>Where everybody plays without having chosen. None when there are several.</summary>
    public static Region? GetOnlyRegion() => Regions is [var only] ? only : null;

    /// <returns>Milliseconds; negative when nobody answered.</returns>
    public static Task<int> MeasurePing(Region region) => new RelayPing(region.Address, region.Port, World.Current.Clock).MeasureAsync();

    public static IEnumerator<Wait> SaveSelectedRegion(Region region) =>
        GameSettingsStore.Instance.Save(GameSettingsStore.Instance.Current with { RegionCode = region.Code });
}
