using Quorvane.Zandrove.App.Simulations.Attack.Matches;
using Quorvane.Zandrove.App.Simulations.Attack.Relay;
using Quorvane.Zandrove.App.Simulations.Attack.Services;

namespace Quorvane.Zandrove.App.Simulations.Attack;

/// <summary>
/// Honest players beside the worst clients that we can think of. First each single way to spoil a match or the menus, with what it costs the
/// others. Then relay and services under everything at once, for twice <c>--seconds</c>: the honest ones are alone, then they are attacked, and
/// nobody of them may notice. With <c>--server FILE</c> only the services of another build are attacked, to see that it can be won.
/// </summary>
static class AttackSimulation
{
    const int Seconds = 30;

    public static async Task<int> RunAsync(Options options)
    {
        int runs = options.Count("runs", 1);
        int first = options.Whole("seed", 1);
        var length = TimeSpan.FromSeconds(options.Count("seconds", Seconds));
        string program = typeof(AttackSimulation).Assembly.Location;
        string? other = options.Text("server");
        if (other == null && !TryCases())
            return 1;
        for (int seed = first; seed < first + runs; seed++)
        {
            string?[] problems = other == null
                ? await Task.WhenAll(RelayAttack.RunAsync(program, seed, length), ServicesAttack.RunAsync(program, seed, length))
                : [await ServicesAttack.RunAsync(other, seed, length)];
            if (Array.TrueForAll(problems, problem => problem == null))
                continue;
            Console.Error.WriteLine($"{string.Join('\n', problems.Where(problem => problem != null))}\nRepeat it with: ./run simulate attack --seed {seed} --seconds {length.TotalSeconds}");
            return 1;
        }

        Console.WriteLine($"{runs} attacks of {length.TotalSeconds} s: no honest player noticed.");
        return 0;
    }

    /// <summary>Matches side by side, in their own time. The services' clients wait for real answers, so they come when it is quiet.</summary>
    static bool TryCases()
    {
        int harmful = 0;
        Parallel.ForEach(MatchAttacks.All, attack =>
        {
            if (!attack.Try())
                Interlocked.Increment(ref harmful);
        });
        harmful += MenuAttacks.All.Count(static attack => !attack.Try());
        if (harmful > 0)
            Console.Error.WriteLine($"{harmful} ways to spoil the game for others are open.");
        return harmful == 0;
    }
}
