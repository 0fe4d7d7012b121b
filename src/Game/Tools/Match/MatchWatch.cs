namespace Quorvane.Zandrove.Tools;

/// <summary>
/// Watches over a part of simulated matches: what all clients must agree on, and what must always be true. One object watches one
/// match on one client, and runs in that client's world, after each of its frames.
/// <para>
/// To add one: derive a class from this one, beside what it watches or in <c>Tools/Match/Watches</c>, and name it in
/// <see cref="MatchWatches.Create"/>. <c>./run simulate match</c> then stops at the first match in which it finds a fault, and
/// prints the seed that repeats it. Prove that it sees the fault: break the rule once, and look whether the run stops.
/// </para>
/// </summary>
public abstract class MatchWatch
{
    public MatchConditions Conditions { get; internal set; } = null!;

    /// <summary>
    /// Tells what follows from the room's order: clients that have handled the same messages must tell the same. What players write
    /// into their own tables doesn't belong here, since their own client sees it earlier.
    /// </summary>
    /// <param name="digest">Takes names and numbers. It is asked for in every frame, so make no texts.</param>
    public virtual void Describe(MatchDigest digest)
    {
    }

    /// <summary>After each frame while the match runs on this client and its connection holds.</summary>
    /// <returns>What is wrong, with the numbers that show it; or null.</returns>
    public virtual string? FindFault(float seconds) => null;

    /// <summary>When this client has left the room, and the scene of the match is still there.</summary>
    public virtual string? FindFaultAtEnd() => null;
}
