/*
 * Runs several complete game worlds and a relay in memory, all on one thread, so that voice can be
 * measured in game time. The constructor makes the worlds, then the relay and a counted line for
 * each player, and lets the players enter one by one. From then on Run drives everything: each
 * frame steps the worlds, then the relay, and then renders what the first player hears. The voice
 * and network singletons belong to the world that is entered, so code that touches them enters
 * that world first.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Settings.Audio;
using Quorvane.Zandrove.Voice;

namespace Quorvane.Zandrove.App.Bench.Voice;

/// <summary>Mates in one room, on one clock, who do nothing but talk and listen. All of them say the same.</summary>
sealed class VoiceRoom : IDisposable
{
    public const float FrameTime = 1 / 60f;

    const int StatesPerSecond = 15;
    const string Name = "talk";

    readonly World[] worlds;
    readonly CountingLine[] lines;
    readonly MemoryRelay relay;

    public VoiceRoom(int count, LineQuality quality, SoundClip speech)
    {
        worlds = [.. Enumerable.Range(0, count).Select(static i => new World(new WorldOptions { Name = $"player {i}", Seed = (ulong)i + 1 }))];
        // The relay goes by the first world's clock, so that world has to be stepped for time to
        // pass on the line.
        relay = new MemoryRelay(new RelayServerOptions(), worlds[0].Clock, seed: 1, quality, worlds[0].Log);
        lines = [.. worlds.Select(_ => new CountingLine(relay.CreateLine()))];
        // In this order, because player 0 creates the room that the others join.
        for (int i = 0; i < count; i++)
            Enter(i, speech);
        Run(1);
    }

    /// <summary>How many mates the first player hears at this moment.</summary>
    public int VoicesHeard
    {
        get
        {
            using World.Scope scope = worlds[0].Enter();
            return VoiceManager.Instance!.SpeakingPlayers.Count;
        }
    }

    public CountingLine LineOf(int player) => lines[player];

    public void Talk(int player, bool isOn)
    {
        using World.Scope scope = worlds[player].Enter();
        if (!isOn)
            VoiceManager.Instance!.StopSpeaking();
        else if (!VoiceManager.Instance!.StartSpeaking() || !VoiceManager.Instance.IsRecording)
            throw new InvalidOperationException($"Player {player} can't talk.");
    }

    /// <param name="seconds">Game time.</param>
    /// <param name="stepFirst">Takes the first player's frame, if it is to be measured.</param>
    /// <param name="hearFirst">Gets what the first player hears during each frame: left and right in turn.</param>
    public void Run(double seconds, Action<World>? stepFirst = null, Action<short[]>? hearFirst = null)
    {
        // Rounds to whole frames: 1 second makes 60, and Run(FrameTime) makes exactly one.
        int frames = (int)Math.Round(seconds / FrameTime);
        for (int frame = 0; frame < frames; frame++)
        {
            // A given stepFirst replaces the step, so it has to step the world itself, or the
            // first player's time stands still.
            if (stepFirst != null)
                stepFirst(worlds[0]);
            else
                worlds[0].Step(FrameTime);
            for (int i = 1; i < worlds.Length; i++)
                worlds[i].Step(FrameTime);
            relay.Step();
            // Rendered in every frame, even if nobody asked to hear it, so that the sound keeps
            // pace with the game's time.
            short[] heard = worlds[0].Audio.Output!.Render(FrameTime);
            hearFirst?.Invoke(heard);
        }
    }

    public void Dispose()
    {
        foreach (World world in worlds)
            world.Dispose();
    }

    void Enter(int player, SoundClip speech)
    {
        World world = worlds[player];
        using World.Scope scope = world.Enter();
        // Only the first player has an output, as Run renders no other. It must be there before
        // the loop below, which already calls Run.
        if (player == 0)
            world.Audio.Output = SoundOutput.OpenMemory();
        world.Audio.Microphone = new ClipMicrophone(speech, world.Clock);
        AudioSettingsStore.Instance.Current.VoiceChatEnabled = true;
        RelayNetwork.Install(new RelayClient(lines[player], world.Clock, world.Log) { UserId = $"player{player}", StreamRate = StatesPerSecond });
        var pool = new NetworkObjectPool();
        RelayNetwork.Pool = pool;
        new SceneObject(nameof(VoiceManager)).Add(new VoiceManager()).Init(pool);
        Task joined = Join(isFirst: player == 0);
        // Joining needs frames and relay steps to get on, and they happen on this very thread;
        // blocking on the task would wait forever. All worlds are stepped, also those of players
        // who are yet to enter.
        while (!joined.IsCompleted)
            Run(FrameTime);
        // Throws the exception of a failed join itself, not wrapped in an AggregateException.
        joined.GetAwaiter().GetResult();
        RelayNetwork.Client.LocalPlayer.SetTeam(Team.Ct);
    }

    static async Task Join(bool isFirst)
    {
        await RelayTasks.Connect("", 0, "", "");
        if (isFirst)
            await RelayTasks.CreateRoom(Name, new RoomOptions { MaxPlayers = 10 }, TypedLobby.Default, null);
        else
            await RelayTasks.JoinRoom(Name, null, isMessageQueueRunning: true);
    }
}
