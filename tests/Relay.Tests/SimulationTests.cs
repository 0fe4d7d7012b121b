/*
 * Runs the relay's own room simulation and message fuzzing over many seeds in parallel, and fails
 * with the seed and the problem if one is found.
 */
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.RelayServer.Simulation;
using Xunit;

namespace Quorvane.Relay.Tests;

public class SimulationTests
{
    /// <summary>Other tests wait for real time and sockets meanwhile.</summary>
    static readonly ParallelOptions HalfTheMachine = new() { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) };

    [Fact]
    public void After_a_random_session_everybody_has_the_same_room()
    {
        string? problem = null;
        Parallel.For(1, 101, HalfTheMachine, seed =>
        {
            if (RoomSimulation.Run(seed, NullLogger.Instance).Problem is { } found)
                problem = $"Seed {seed}: {found}";
        });
        Assert.Null(problem);
        // The same seed has to end the same way twice, or a reported seed could not be used to
        // repeat its failure.
        Assert.Equal(RoomSimulation.Run(5, NullLogger.Instance).Outcome, RoomSimulation.Run(5, NullLogger.Instance).Outcome);
    }

    [Fact]
    public void A_million_damaged_messages_hurt_nobody()
    {
        string? problem = null;
        Parallel.For(1, 11, HalfTheMachine, seed =>
        {
            // The upper bound is exclusive: seeds 1 to 10 with 100,000 messages each make the
            // million.
            if (MessageFuzz.Run(seed, 100_000) is { } found)
                problem = $"Seed {seed}: {found}";
        });
        Assert.Null(problem);
    }
}
