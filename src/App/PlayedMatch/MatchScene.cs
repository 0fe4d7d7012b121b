using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tools;

namespace Quorvane.Zandrove.App.PlayedMatch;

/// <summary>
/// A match with bots for whoever starts the game. In a world without a connection, as for pictures, a bot plays for the person too.
/// </summary>
static class MatchScene
{
    public const string Name = "Match";

    /// <summary>One for each mode, for tools that take a scene: "Match" is a deathmatch.</summary>
    public static void Register()
    {
        Register(new MatchWish { Scene = Name });
        foreach (string mode in GameModeNames.All)
            Register(new MatchWish { Scene = $"{Name} {mode}", Mode = mode });
    }

    public static void Register(MatchWish wish) => Scenes.Register(wish.Scene, scene => Build(wish, scene.World));

    static void Build(MatchWish wish, World world)
    {
        MemoryRelay? relay = null;
        if (!RelayNetwork.IsInstalled)
        {
            relay = new MemoryRelay(new RelayServerOptions(), world.Clock, seed: 1, new LineQuality(0.02, 0.04, 0.01), world.Log);
            RelayNetwork.Install(new RelayClient(relay.CreateLine(), world.Clock, world.Log) { UserId = "person" });
        }

        if (wish.Players > 1 && world.FindComponent<Opponents>() == null)
            Opponents.Install(wish.Players, relay);

        // Pictures show the same level each time.
        LevelDefinition? level = wish.Level ?? (relay == null ? null : LevelCatalog.Get("square"));
        StartScene.Build(wish.Scene, wish.Mode, level, startsAtOnce: true, isSimulated: relay != null);
    }
}
