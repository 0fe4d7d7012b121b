using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Content of <c>assets/data/services.json</c>: where the services are, and what this game is called there.</summary>
[DataIn(VornSettings.Path)]
public sealed record VornSettings
{
    const string Path = "data/services.json";

    static readonly Slot<VornSettings> Used = new(static () => DataFile.Read<VornSettings>(Path));

    public static VornSettings Instance => Used.Value!;

    [NotEmpty]
    public required string GameId { get; init; }

    [NotEmpty]
    public required string PrimaryHost { get; init; }

    /// <summary>Tried when the primary host can't be reached; empty for none.</summary>
    public string FallbackHost { get; init; } = "";

    [Between(1, 65535)]
    public int Port { get; init; } = 2222;

    /// <summary>Where a newer version of the game is found; empty for nowhere.</summary>
    public string GamePage { get; init; } = "";

    /// <summary>Where accounts are made; empty where the game itself asks for them.</summary>
    public string AccountPage { get; init; } = "";

    /// <summary>Where the makers tell what is new: names and addresses.</summary>
    public IReadOnlyDictionary<string, string> Pages { get; init; } = new Dictionary<string, string>();

    /// <summary>Where players read about medals; without it the game shows them itself.</summary>
    public string MedalsPage { get; init; } = "";

    /// <summary>Where gold is sold; empty for nowhere.</summary>
    public string GoldPage { get; init; } = "";

    /// <summary>Where players hear what is new; empty for nowhere.</summary>
    public string ChannelPage { get; init; } = "";

    /// <summary>Puts one server in the place of the file's. Call it before the services SDK starts.</summary>
    public static void UseServer(string host, int port) =>
        Used.Value = Instance with { PrimaryHost = host, FallbackHost = "", Port = port };
}
