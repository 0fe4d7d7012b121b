/*
 * Films a scripted play or a duel and saves it as one PNG sheet. Run finds the script by name and
 * passes Enter to WatchedPlay or WatchedDuel, which own two worlds and a relay in memory and call
 * Enter once for each world. One hidden window draws both worlds in turn.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.App.TestLevel;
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
    const int Width = 640, Height = 360;
    const string Duel = "duel";

    /// <summary>
    /// Each step gives seconds and the input for them. A step of 0 seconds still lasts one frame,
    /// as WatchedPlay raises it to 1/60 s. Fire is held for the whole step, while Aim and Reload
    /// count only in its first frame. So "scope" waits 0.3 s, aims, waits 0.7 s, fires for one
    /// frame and looks on for 2 s.
    /// </summary>
    static readonly Dictionary<string, WatchedPlay.Script> Plays = new()
    {
        ["burst"] = new(WeaponId.AKR, [(0.5f, default), (1, new() { Fire = true }), (1, default)]),
        ["reload"] = new(WeaponId.M4, [(0.2f, new() { Fire = true }), (0.4f, default), (2.6f, new() { Reload = true })]),
        ["shells"] = new(WeaponId.SM1014, [(1, new() { Fire = true }), (0.4f, default), (2.6f, new() { Reload = true })]),
        ["scope"] = new(WeaponId.AWM, [(0.3f, default), (0, new() { Aim = true }), (0.7f, default), (0, new() { Fire = true }), (2, default)]),
        ["sight"] = new(WeaponId.M4, [(0.2f, default), (0, new() { Aim = true }), (0.5f, default), (0.6f, new() { Fire = true }), (0.3f, default), (0, new() { Aim = true }), (0.5f, default)]),
        ["knife"] = new(WeaponId.Knife, [(0.2f, default), (1.4f, new() { Fire = true }), (0.3f, default)]),
    };

    /// <summary>
    /// Must stay below Plays: static fields are set in the order of the text, and this one reads
    /// Plays through Names.
    /// </summary>
    public static readonly Command Command = new(
        "watch", "watch PLAY --out FILE.png [--every SECONDS]", $"shows a shooter's view beside that of somebody who watches: {Names}", Run);

    static string Names => string.Join(", ", Plays.Keys.Append(Duel));

    static Task<int> Run(Options options)
    {
        WatchedPlay.Script? play = null;
        // The duel has no script, so play stays null for it alone. Any other name must be found in
        // Plays.
        if (options.Plain.Count != 1 || (options.Plain[0] != Duel && !Plays.TryGetValue(options.Plain[0], out play)))
            throw new UsageException($"Name one play: {Names}.");
        string file = options.Text("out") ?? throw new UsageException("--out names the picture's file.");

        var log = new ConsoleLog();
        using var window = new GameWindow("Zandrove", Width, Height, visible: false);
        // --every counts only for scripts. At 0.2, a step of 1 s gives about five moments.
        Picture sheet = play == null ? FilmDuel(window, log) : Film(play, options.Number("every", 0.2), window, log);
        File.WriteAllBytes(file, sheet.ToPng());
        return Task.FromResult(log.Errors == 0 ? 0 : 1);
    }

    static Picture FilmDuel(GameWindow window, ConsoleLog log)
    {
        using var duel = new WatchedDuel(window, log, Enter);
        return duel.Film();
    }

    static Picture Film(WatchedPlay.Script play, double every, GameWindow window, ConsoleLog log)
    {
        using var watched = new WatchedPlay(window, log, Enter);
        return watched.Film(play, every);
    }

    static void Enter(World world, MemoryRelay relay, Team team)
    {
        using World.Scope scope = world.Enter();
        world.Drawing.Resize(Width, Height);
        // The world's name becomes the user id, so the two worlds of a film need different names,
        // such as "shooter" and "watcher".
        RelayNetwork.Install(new RelayClient(relay.CreateLine(), world.Clock, world.Log) { UserId = world.Options.Name });
        ShootingRangeScene.PlacePlayer(new LevelTestOptions { Team = team });
    }
}
