using Quorvane.Zandrove.App.Simulations.Attack.Relay;
using Quorvane.Zandrove.App.Simulations.Attack.Services;

namespace Quorvane.Zandrove.App.Simulations.Attack;

/// <summary>
/// Honest players beside the worst clients that we can think of. Each run lasts twice <c>--seconds</c>: first the honest ones are alone, then
/// they are attacked, and nobody of them may notice. With <c>--server FILE</c> the services of another build are attacked, to see that it can
/// be won.
/// </summary>
static class AttackSimulation
{
    const int Seconds = 600;

    public static async Task<int> RunAsync(Options options)
    {
        int runs = options.Whole("runs", 1);
        int first = options.Whole("seed", 1);
        var length = TimeSpan.FromSeconds(options.Whole("seconds", Seconds));
        string program = typeof(AttackSimulation).Assembly.Location;
        string? other = options.Text("server");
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
}
