using Microsoft.Extensions.Logging;
using Microsoft.Extensions.Logging.Abstractions;

namespace Quorvane.Engine;

/// <summary>What a world is given from outside, so that it never asks the system itself.</summary>
public sealed record WorldOptions
{
    /// <summary>Names the world in the log when several run in one process.</summary>
    public string Name { get; init; } = "game";

    /// <summary>Starts the random numbers and new ids.</summary>
    public ulong Seed { get; init; } = 1;

    /// <summary>
    /// Real time for a game that somebody plays. Without it the world's clock stands still until a step moves it, and
    /// background work runs on the spot: the same seed then always gives the same run.
    /// </summary>
    public TimeProvider? RealTime { get; init; }

    /// <summary>The date on which a world without real time starts.</summary>
    public DateTimeOffset StartDate { get; init; } = new(2030, 1, 1, 12, 0, 0, TimeSpan.Zero);

    public ILogger Log { get; init; } = NullLogger.Instance;

    /// <summary>Where the world keeps its files. Without it, a fresh folder that goes with the world.</summary>
    public string? DataFolder { get; init; }

    /// <summary>
    /// Where the key lies that opens the player's passwords. Players give others their <see cref="DataFolder"/>, so it belongs outside; without a
    /// place of its own it lies there.
    /// </summary>
    public string? KeyFolder { get; init; }

    /// <summary>What kind of machine the game takes this one for.</summary>
    public PlatformKind Platform { get; init; } = PlatformKind.Desktop;

    /// <summary>
    /// Somebody may see and hear it. In a bot's world, falling bodies, faces, particles and sounds are left out: nine such worlds run beside the
    /// player's, and what they throw away is cleared up while the player's picture waits.
    /// </summary>
    public bool IsWatched { get; init; } = true;

    /// <summary>Length of a physics step in seconds.</summary>
    public float PhysicsStep { get; init; } = 1f / 60f;
}
