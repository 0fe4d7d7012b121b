using System.Globalization;

namespace Quorvane.Zandrove.App.Simulations.Attack;

/// <summary>One way to spoil the game for others.</summary>
/// <param name="Most">What it may cost the others.</param>
/// <param name="Unit">Of the cost.</param>
/// <param name="Measure">Does it, and tells what it has cost them.</param>
sealed record AttackCase(string Name, double Most, string Unit, Func<AttackCost> Measure)
{
    /// <returns>False if the others have suffered more than they may. A line tells either way.</returns>
    public bool Try()
    {
        long start = TimeProvider.System.GetTimestamp();
        AttackCost cost = Measure();
        bool isHeld = cost.Amount <= Most && cost.Fault == null;
        Console.WriteLine(string.Create(
            CultureInfo.InvariantCulture,
            $"{(isHeld ? "held " : "HARM ")} {Name}: {cost.Amount:0.0} {Unit}, at most {Most:0.#} allowed{(cost.Fault == null ? "" : $"; {cost.Fault}")} ({TimeProvider.System.GetElapsedTime(start).TotalSeconds:0} s)"));
        return isHeld;
    }
}

/// <param name="Fault">What should never happen at all, or null.</param>
readonly record struct AttackCost(double Amount, string? Fault = null);
