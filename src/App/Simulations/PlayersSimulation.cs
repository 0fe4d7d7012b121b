/*
 * Looks for faults in how the copies of other players move. RunAsync tries one seed after the
 * other and stops at the first fault, naming the seed that repeats it. FindFault wraps nine copies
 * in Watched and has each checked from the callback of PlayerWorlds.Run. A Watched remembers the
 * last place and the time without ground, so its result depends on being asked in order, with the
 * true time since the last check.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.RelayServer;
using Quorvane.Zandrove.App.TestLevel;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.App.Simulations;

/// <summary>Ten players run about in the square for five minutes a run. No copy may go through a wall, float or fall out of the level.</summary>
static class PlayersSimulation
{
    const int Players = 10;
    const double Seconds = 300;

    /// <summary>Nobody jumps or falls for longer.</summary>
    const float LongestFlight = 2;
    /// <summary>
    /// How far below the feet ground still counts: the ray starts 1.1 above them and reaches 1.7
    /// down.
    /// </summary>
    const float Ground = 0.6f;

    static readonly LineQuality Line = new(0.03, 0.05, 0.015);

    public static Task<int> RunAsync(Options options)
    {
        int seed = options.Whole("seed", 1);
        int runs = options.Count("runs", 1);
        for (int run = 0; run < runs; run++, seed++)
        {
            if (FindFault(seed) is not { } fault)
                continue;
            Console.Error.WriteLine($"{fault} Repeat it with --seed {seed}.");
            return Task.FromResult(1);
        }

        Console.WriteLine($"{runs} runs of {Players} players for {Seconds} s went well.");
        return Task.FromResult(0);
    }

    static string? FindFault(int seed)
    {
        using var worlds = new PlayerWorlds(Players, Line, seed, onlyRun: false);
        // These ten seconds go unchecked and are not part of the time in the fault's message.
        worlds.Run(10);
        var copies = Enumerable.Range(1, Players - 1).Select(i => new Watched(worlds.Copy(0, i))).ToArray();
        string? fault = null;
        double time = 0;
        while (fault == null && time < Seconds)
        {
            worlds.Run(1, () =>
            {
                foreach (Watched copy in copies)
                    fault ??= copy.FindFault(1 / 60f);
            });
            time++;
        }

        return fault == null ? null : $"After {time} s {fault}";
    }

    sealed class Watched(PlayerController player)
    {
        static readonly Vector3 Chest = new(0, 1.1f, 0);

        Vector3 last = player.Transform.Position;
        float flight;

        public string? FindFault(float seconds)
        {
            Physics physics = player.World.Physics;
            Vector3 place = player.Transform.Position;
            // Tested at chest height along the way since the last check, so that a thin wall
            // between two places is noticed too. A copy that stands still has no way to test.
            bool wentThrough = place != last && physics.CastLine(last + Chest, place + Chest, out _, (int)Layers.BulletMask);
            last = place;
            bool hasGround = physics.CastRay(place + Chest, -Vector3.UnitY, Chest.Y + Ground, out _, (int)Layers.BulletMask);
            // Any ground below sets the flight back to 0, so only an unbroken one of more than 2
            // s, about 120 checks, is a fault.
            flight = hasGround ? 0 : flight + seconds;
            if (wentThrough)
                return $"player {player.OwnerId} went through something at {place}.";
            return flight > LongestFlight ? $"player {player.OwnerId} floats or falls at {place}." : null;
        }
    }
}
