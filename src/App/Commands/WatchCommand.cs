using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.App.TestLevel;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>
/// The same moments twice: on the left as a shooter saw them, on the right as somebody did who watched through the shooter's
/// eyes, on another client and over a usual line. A duel is seen by both who fight it.
/// </summary>
static class WatchCommand
{
    const float FrameTime = 1f / 60;
    const int Width = 640, Height = 360;
    const string Duel = "duel";

    static readonly Dictionary<string, Play> Plays = new()
    {
        ["burst"] = new(WeaponId.AKR, [(0.5f, default), (1, new() { Fire = true }), (1, default)]),
        ["reload"] = new(WeaponId.M4, [(0.2f, new() { Fire = true }), (0.4f, default), (2.6f, new() { Reload = true })]),
        ["shells"] = new(WeaponId.SM1014, [(1, new() { Fire = true }), (0.4f, default), (2.6f, new() { Reload = true })]),
        ["scope"] = new(WeaponId.AWM, [(0.3f, default), (0, new() { Aim = true }), (0.7f, default), (0, new() { Fire = true }), (2, default)]),
        ["sight"] = new(WeaponId.M4, [(0.2f, default), (0, new() { Aim = true }), (0.5f, default), (0.6f, new() { Fire = true }), (0.3f, default), (0, new() { Aim = true }), (0.5f, default)]),
        ["knife"] = new(WeaponId.Knife, [(0.2f, default), (1.4f, new() { Fire = true }), (0.3f, default)]),
    };

    public static readonly Command Command = new(
        "watch", "watch PLAY --out FILE.png [--every SECONDS]", $"shows a shooter's view beside that of somebody who watches: {Names}", Run);

    static string Names => string.Join(", ", Plays.Keys.Append(Duel));

    static Task<int> Run(Options options)
    {
        Play? play = null;
        if (options.Plain.Count != 1 || (options.Plain[0] != Duel && !Plays.TryGetValue(options.Plain[0], out play)))
            throw new UsageException($"Name one play: {Names}.");
        string file = options.Text("out") ?? throw new UsageException("--out names the picture's file.");
        double every = options.Number("every", 0.2);

        var log = new ConsoleLog();
        using var window = new GameWindow("Zandrove", Width, Height, visible: false);
        if (play == null)
        {
            using var duel = new WatchedDuel(window, log, Enter);
            File.WriteAllBytes(file, duel.Film().ToPng());
            return Task.FromResult(log.Errors == 0 ? 0 : 1);
        }

        using var shooter = new World(new WorldOptions { Name = "shooter", Log = log });
        using var watcher = new World(new WorldOptions { Name = "watcher", Log = log, Seed = 2 });
        var relay = new MemoryRelay(new RelayServerOptions(), shooter.Clock, seed: 1, new LineQuality(0.03, 0.05, 0.015), log);
        Enter(shooter, relay, Team.Tr);
        Enter(watcher, relay, Team.Ct);

        PlayerController? player = null;
        PlayerController? copy = null;
        CharacterPlayer playback = null!;
        float begin = 0;
        var seen = new List<(float Time, Picture Own, Picture? Watched)>();
        for (double waited = 0; copy == null; waited += FrameTime)
        {
            if (waited > 20)
                throw new TimeoutException("The players didn't meet.");
            Step();
            player = PlayerIn(shooter, static manager => manager.LocalPlayer);
            if (player != null)
                copy = PlayerIn(watcher, manager => manager.GetPlayer(player.OwnerId));
        }

        playback = copy.Require<CharacterPlayer>();
        using (shooter.Enter())
        {
            if (!player!.Weaponry.HasWeapon(play.Weapon))
                player.Weaponry.GiveWeapon(play.Weapon, WeaponTakeMode.SetAndTake);
            player.Weaponry.SelectSlot(play.Weapon.SlotIndexOf());
        }

        Act(1.5f, default);
        using (watcher.Enter())
        {
            copy.SetMainCamera(watcher.FindComponents<Camera>().First(c => c.Order == 0));
            copy.SetFpsCamera(watcher.FindComponents<Camera>().First(c => c.Order == 1));
            copy.SwitchToFirstPerson();
        }

        Act(0.5f, default);

        begin = player.SimulationTime;
        foreach (var (seconds, input) in play.Script)
            Act(Math.Max(seconds, FrameTime), input, isFilmed: true);
        Act(0.4f, default);   // until the watcher has seen it all
        List<Picture> pictures = [.. seen.Where(s => s.Watched != null).SelectMany(s => new[] { s.Own, s.Watched! })];
        File.WriteAllBytes(file, PictureSheet.LayOut(pictures, columns: 4).ToPng());
        return Task.FromResult(log.Errors == 0 ? 0 : 1);

        void Step()
        {
            shooter.Step(FrameTime);
            watcher.Step(FrameTime);
            relay.Step();
        }

        void Act(float seconds, PlayerInput input, bool isFilmed = false)
        {
            for (float time = 0; time < seconds - (FrameTime / 2); time += FrameTime)
            {
                using (shooter.Enter())
                    player.ApplyInput(input with { Aim = input.Aim && time == 0, Reload = input.Reload && time == 0 }, FrameTime);
                if (isFilmed && player.SimulationTime - begin >= seen.Count * every)
                    seen.Add((player.SimulationTime, window.StepToPicture(shooter, FrameTime), null));
                else
                    shooter.Step(FrameTime);

                // The watcher comes to this moment a little later.
                int next = seen.FindIndex(static moment => moment.Watched == null);
                if (next >= 0 && playback.PlaybackTime + FrameTime - playback.Settings.Delay >= seen[next].Time)
                    seen[next] = seen[next] with { Watched = window.StepToPicture(watcher, FrameTime) };
                else
                    watcher.Step(FrameTime);
                relay.Step();
            }
        }
    }

    static void Enter(World world, MemoryRelay relay, Team team)
    {
        using World.Scope scope = world.Enter();
        world.Drawing.Resize(Width, Height);
        RelayNetwork.Install(new RelayClient(relay.CreateLine(), world.Clock, world.Log) { UserId = world.Options.Name });
        ShootingRangeScene.PlacePlayer(new LevelTestOptions { Team = team });
    }

    static PlayerController? PlayerIn(World world, Func<PlayerManager, PlayerController?> find)
    {
        using World.Scope scope = world.Enter();
        return PlayerManager.IsCreated ? find(PlayerManager.Instance) : null;
    }

    sealed record Play(WeaponId Weapon, (float Seconds, PlayerInput Input)[] Script);
}
