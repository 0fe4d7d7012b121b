/*
 * Registers a scene for each of three modes; loading one creates a BotMatch that lives on through
 * scene changes. OnCreated makes nine bots, each with a world and a line of its own, and starts
 * Enter, which connects the person's client, creates the room and then loads the match. Update
 * steps the bots' worlds and, once the room is open, lets them act and join. Without an installed
 * network, BotMatch makes a relay in memory, which Update has to step as well.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.TestLevel;

/// <summary>
/// A whole match against bots: <c>./run --scene Match</c> is a deathmatch, "Match Defuse" and "Match ArmsRace" are the other modes. In a
/// world without a connection, as for pictures, a bot plays for the person too.
/// </summary>
static class BotMatchScene
{
    public const string Name = "Match";

    public static void Register()
    {
        Register(Name, GameModeNames.Deathmatch);
        Register($"{Name} {GameModeNames.Defuse}", GameModeNames.Defuse);
        Register($"{Name} {GameModeNames.ArmsRace}", GameModeNames.ArmsRace);
    }

    static void Register(string scene, string mode) => Scenes.Register(scene, _ =>
    {
        var stage = new SceneObject("Bots");
        // Loading the match changes the scene, and the bots must outlast that. GoOn therefore has
        // to destroy this object itself.
        stage.SurviveSceneChange();
        stage.Add(new BotMatch { Scene = scene, Mode = mode });
    });

    /// <summary>Keeps the bots' clients, which take their frames with this world.</summary>
    sealed class BotMatch : Component
    {
        const int Bots = 9;
        const string NoAccount = "person";

        static readonly TimeSpan timeToLogIn = TimeSpan.FromSeconds(3);

        readonly List<SimulatedClient> bots = [];
        readonly MatchConditions conditions = new();
        /// <summary>
        /// Null when a network was installed already. Otherwise all lines run through it, a bot
        /// plays for the person, and the world ends with the match.
        /// </summary>
        MemoryRelay? relay;
        bool isRoomOpen;

        public required string Scene { get; init; }

        public required string Mode { get; init; }

        public override void OnCreated()
        {
            // Must come before the bots are created, because CreateBot takes their lines from this
            // relay.
            if (!RelayNetwork.IsInstalled)
            {
                relay = new MemoryRelay(new RelayServerOptions(), World.Clock, seed: 1, new LineQuality(0.02, 0.04, 0.01), World.Log);
                RelayNetwork.Install(new RelayClient(relay.CreateLine(), World.Clock, World.Log) { UserId = NoAccount });
            }

            for (int i = 1; i <= Bots; i++)
                bots.Add(CreateBot(i));
            Enter(RelayNetwork.Client, isHost: true).Forget();
        }

        public override void Update(float seconds)
        {
            // Looked at in each frame, since the controls may appear late or be replaced. Once a
            // MatchBot is set the pattern no longer fits, so none is added twice.
            if (relay != null && PlayerControls.Instance is { Simulator: not MatchBot } controls)
                controls.Simulator = controls.Owner.Add(new MatchBot(new WorldRandom(World.Options.Seed)));
            foreach (SimulatedClient bot in bots)
            {
                // Before the room exists there is nothing to join; the bots' worlds are stepped
                // all the same.
                if (isRoomOpen)
                    bot.Act(World.Clock.Time, () => JoinRoom(isHost: false));
                bot.World.Step(seconds);
            }

            relay?.Step();
        }

        public override void OnDestroyed()
        {
            foreach (SimulatedClient bot in bots)
                bot.Dispose();
        }

        SimulatedClient CreateBot(int number)
        {
            var log = new ErrorLog(keepsAll: false);
            // Each bot gets a seed of its own: with 10 for this world, bot 3 has 13.
            var world = new World(World.Options with { Name = $"bot {number}", Seed = World.Options.Seed + (ulong)number, DataFolder = null, Log = log });
            // Read before the bot's world is entered, so it is this world's region, which
            // UseServer then sets for the bot's.
            Region region = RegionCatalog.Regions[0];
            using World.Scope scope = world.Enter();
            RegionCatalog.UseServer(region.Address, region.Port);
            var bot = new SimulatedClient(number, seed: 1, relay?.CreateLine() ?? (ITransport)new UdpTransport(world.Clock), world, log);
            bot.Begin(ClientPlan.Calm(number), conditions);
            return bot;
        }

        async Task Enter(RelayClient client, bool isHost)
        {
            Region region = RegionCatalog.Regions[0];
            // Settled before connecting, because the room makes the user ids known to the others.
            client.UserId = await FindAccount();
            await RelayTasks.Connect(region.Address, region.Port, "", "1");
            await JoinRoom(isHost);
            isRoomOpen = true;
            GameManager.LoadMatch(new PlayerIdentity(client.UserId, "Newcomer", IsSimulated: relay != null), GoOn);
        }

        /// <summary>The services must know the player of the room as theirs, or nobody reads what he writes. They are just logging him in.</summary>
        async Task<string> FindAccount()
        {
            // Waits only if there are services that are not connected yet, asking every 0.05 s for
            // at most 3 s. Without services, or without a player by then, the name for no account
            // is used.
            long start = World.Clock.GetTimestamp();
            while (FoxieVorn.Instance is { IsConnected: false } && World.Clock.GetElapsedTime(start) < timeToLogIn)
                await Task.Delay(TimeSpan.FromSeconds(0.05), World.Clock);
            return FoxieVorn.Instance?.GetOwnPlayer()?.Id ?? NoAccount;
        }

        /// <summary>Another match when this one was played to its end; the reason when something went wrong.</summary>
        void GoOn(bool finished, string? error)
        {
            if (relay != null || (!finished && error == null))
            {
                World.End();
                return;
            }

            // Destroying the owner also disposes of the bots through OnDestroyed. After a finished
            // match the scene is then loaded anew and makes new ones; after an error the way leads
            // back to the start scene.
            World.Destroy(Owner);
            if (finished)
                World.Scenes.Load(Scene);
            else
                StartScene.GoBack(finished, error);
        }

        async Task JoinRoom(bool isHost)
        {
            // The bots call this through this component, so the seed is that of the person's world
            // and all arrive at the same name, though their own seeds differ.
            string room = $"bots {World.Options.Seed}";
            if (!isHost)
            {
                await RelayTasks.JoinRoom(room, null, isMessageQueueRunning: false);
                return;
            }

            var properties = new PropertyTable
            {
                [RoomProperties.GameModeKey] = Mode,
                [RoomProperties.LevelKey] = "square",
                [RoomProperties.RegionKey] = RegionCatalog.Regions[0].Code,   // they all go on to the next match there
            };
            await RelayTasks.CreateRoom(room, new RoomOptions { MaxPlayers = Bots + 1, PublishUserId = true, CustomRoomProperties = properties }, TypedLobby.Default, null);
            // For those who join, the argument of JoinRoom does the same.
            RelayNetwork.Client.IsMessageQueueRunning = false;
        }
    }
}
