using Quorvane.Engine;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>A shooter carries out a script, and somebody watches through their eyes, on another client and over a usual line.</summary>
sealed class WatchedPlay : IDisposable
{
    const float FrameTime = 1f / 60;

    static readonly LineQuality Line = new(0.03, 0.05, 0.015);

    readonly GameWindow window;
    readonly World shooter;
    readonly World watcher;
    readonly MemoryRelay relay;
    readonly List<(float Time, Picture Own, Picture? Watched)> seen = [];
    PlayerController player = null!;
    CharacterPlayer playback = null!;

    /// <param name="enter">Puts a player of a side into a world.</param>
    public WatchedPlay(GameWindow window, ConsoleLog log, Action<World, MemoryRelay, Team> enter)
    {
        this.window = window;
        shooter = new World(new WorldOptions { Name = "shooter", Log = log });
        watcher = new World(new WorldOptions { Name = "watcher", Log = log, Seed = 2 });
        relay = new MemoryRelay(new RelayServerOptions(), shooter.Clock, seed: 1, Line, log);
        enter(shooter, relay, Team.Tr);
        enter(watcher, relay, Team.Ct);
    }

    /// <param name="every">Seconds from one moment to the next.</param>
    /// <returns>A sheet with two pictures of each moment: the shooter's, and the watcher's.</returns>
    public Picture Film(Script script, double every)
    {
        PlayerController copy = Meet();
        playback = copy.Require<CharacterPlayer>();
        TakeInHand(script.Weapon);
        Act(1.5f, default);
        LookThroughEyesOf(copy);
        Act(0.5f, default);

        float begin = player.SimulationTime;
        foreach (var (seconds, input) in script.Steps)
            Act(Math.Max(seconds, FrameTime), input, () => player.SimulationTime - begin >= seen.Count * every);
        Act(0.4f, default);   // until the watcher has seen it all
        return PictureSheet.LayOut([.. seen.Where(static moment => moment.Watched != null).SelectMany(static moment => new[] { moment.Own, moment.Watched! })], columns: 4);
    }

    public void Dispose()
    {
        shooter.Dispose();
        watcher.Dispose();
    }

    /// <returns>The shooter as the watcher has them.</returns>
    PlayerController Meet()
    {
        for (double waited = 0; waited < 20; waited += FrameTime)
        {
            shooter.Step(FrameTime);
            watcher.Step(FrameTime);
            relay.Step();
            if (PlayerIn(shooter, static manager => manager.LocalPlayer) is not { } own)
                continue;
            player = own;
            if (PlayerIn(watcher, manager => manager.GetPlayer(own.OwnerId)) is { } copy)
                return copy;
        }

        throw new TimeoutException("The players didn't meet.");
    }

    void TakeInHand(WeaponId weapon)
    {
        using World.Scope scope = shooter.Enter();
        if (!player.Weaponry.HasWeapon(weapon))
            player.Weaponry.GiveWeapon(weapon, WeaponTakeMode.SetAndTake);
        player.Weaponry.SelectSlot(weapon.SlotIndexOf());
    }

    /// <summary>The watcher's own body goes out of the line of fire: a new life would have eyes of its own.</summary>
    void LookThroughEyesOf(PlayerController copy)
    {
        const float aside = 2;
        using World.Scope scope = watcher.Enter();
        PlayerManager.Instance.LocalPlayer!.Transform.Position = copy.Transform.Position + (copy.Transform.Right * aside);
        copy.SetMainCamera(watcher.FindComponents<Camera>().First(static camera => camera.Order == 0));
        copy.SetFpsCamera(watcher.FindComponents<Camera>().First(static camera => camera.Order == 1));
        copy.SwitchToFirstPerson();
    }

    /// <param name="isMoment">Whether the shooter's next picture is kept.</param>
    void Act(float seconds, PlayerInput input, Func<bool>? isMoment = null)
    {
        for (float time = 0; time < seconds - (FrameTime / 2); time += FrameTime)
        {
            using (watcher.Enter())
                PlayerManager.Instance.LocalPlayer?.ApplyInput(default, FrameTime);   // or the shooter would not hear where they stand
            using (shooter.Enter())
                player.ApplyInput(input with { Aim = input.Aim && time == 0, Reload = input.Reload && time == 0 }, FrameTime);
            if (isMoment?.Invoke() == true)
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

    static PlayerController? PlayerIn(World world, Func<PlayerManager, PlayerController?> find)
    {
        using World.Scope scope = world.Enter();
        return PlayerManager.IsCreated ? find(PlayerManager.Instance) : null;
    }

    /// <summary>What the shooter does with a weapon, and for how long each.</summary>
    public sealed record Script(WeaponId Weapon, (float Seconds, PlayerInput Input)[] Steps);
}
