/*
 * Plays twelve random users against one relay in memory and in simulated time, then checks that
 * they agree. Run steps each user, then the relay, then the clock, in frames of 20 ms: 40 s with
 * random acts, then 25 s without them in which lines are mended. A complaint from a user ends the
 * loop after that frame; without one, Compare looks for differences between the users.
 */
using System.Globalization;
using System.Text;
using Microsoft.Extensions.Logging;
using Quorvane.Relay;

namespace Quorvane.RelayServer.Simulation;

/// <summary>
/// A random session of one room over bad lines, from a seed that repeats it exactly. At its end everybody must have the same room: tables,
/// objects, and all calls in the same order.
/// </summary>
public sealed class RoomSimulation
{
    const int Users = 12;
    const double ActiveSeconds = 40;

    /// <summary>Long enough for every time-out, held place and late message of the active part.</summary>
    const double SettlingSeconds = 25;

    static readonly TimeSpan Frame = TimeSpan.FromMilliseconds(20);
    static readonly LineQuality BadLine = new(MinDelaySeconds: 0.03, MaxDelaySeconds: 0.2, Loss: 0.2, Doubled: 0.05);

    readonly SteppedTime time = new();
    readonly MemoryRelay relay;
    readonly SimulatedUser[] users = new SimulatedUser[Users];

    RoomSimulation(int seed, ILogger logger)
    {
        // The relay's seed is drawn first and the users' follow in index order; another order, or
        // one more draw in between, would turn each seed into another session.
        var random = new Random(seed);
        relay = new MemoryRelay(new RelayServerOptions(), time, random.Next(), BadLine, logger);
        for (int i = 0; i < users.Length; i++)
            users[i] = new SimulatedUser(relay, time, random.Next(), $"user{i}", logger);
    }

    /// <summary>What went wrong first, or none.</summary>
    public string? Problem { get; private set; }

    /// <summary>Everything that the users see at the end. Equal for equal seeds.</summary>
    public string Outcome { get; private set; } = "";

    public static RoomSimulation Run(int seed, ILogger logger)
    {
        var simulation = new RoomSimulation(seed, logger);
        simulation.Run();
        return simulation;
    }

    void Run()
    {
        double now = 0;
        // Each frame adds 0.02 s, so a session without a problem runs for about 3250 frames.
        while (now < ActiveSeconds + SettlingSeconds && Problem == null)
        {
            bool isActive = now < ActiveSeconds;
            foreach (var user in users)
            {
                if (!isActive)
                    user.Settle();
                user.Step(now, isActive);
                // The remaining users still finish this frame, but ??= keeps the complaint that
                // was found first.
                if (user.Complaints.Count > 0)
                    Problem ??= string.Create(CultureInfo.InvariantCulture, $"at {now:F2} s {user.Complaints[0]}");
            }

            relay.Step();
            time.Advance(Frame);
            now += Frame.TotalSeconds;
        }

        // Users are compared only after a full session, since a loop that stopped early left them
        // no time to settle. Outcome is written either way.
        Problem ??= Compare();
        Outcome = string.Join("\n", users.Select(u => $"{Describe(u.Client)}{u.StreamsRead} streams, {u.Rejoins} rejoins, {u.Calls.Count} calls"));
    }

    string? Compare()
    {
        if (Array.Find(users, u => !u.Client.InRoom) is { } missing)
            return $"{missing.Client.PlayerName} did not get back into the room: {missing.Client.ConnectionState}";

        string expected = Describe(users[0].Client);
        foreach (var user in users)
        {
            string found = Describe(user.Client);
            if (found != expected)
                return $"{users[0].Client.PlayerName} and {user.Client.PlayerName} see different rooms:\n{OnlyIn(expected, found)}\nbut\n{OnlyIn(found, expected)}";
        }

        // Whoever came later has the end of what the others have.
        var longest = users.MaxBy(u => u.Calls.Count)!;
        foreach (var user in users)
        {
            // Calls starts anew with each entry into the room, so a shorter list must be the tail
            // of the longest: [3, 4] fits [1, 2, 3, 4], but [2, 4] does not. An empty list fits.
            if (!longest.Calls.TakeLast(user.Calls.Count).SequenceEqual(user.Calls))
                return $"{longest.Client.PlayerName} and {user.Client.PlayerName} got different calls, or in another order";
        }

        return null;
    }

    /// <summary>
    /// Except works on sets of lines, so a line that is repeated shows once.
    /// </summary>
    static string OnlyIn(string text, string other) => string.Join("\n", text.Split('\n').Except(other.Split('\n')));

    /// <summary>
    /// Players are written in the order of the room's list, so that order is compared too; objects
    /// are sorted by ViewId first, so theirs is not.
    /// </summary>
    static string Describe(RelayClient client)
    {
        if (client.Room is not { } room)
            return "";
        var text = new StringBuilder();
        text.AppendLine(CultureInfo.InvariantCulture, $"master {room.MasterClientId}, room {Text(room.CustomProperties)}");
        foreach (var player in room.Players)
            text.AppendLine(CultureInfo.InvariantCulture, $"player {player} {player.UserId} {Text(player.CustomProperties)}");
        foreach (var living in client.AllObjects.OrderBy(o => o.ViewId))
        {
            var state = (SimulatedObject)living.Instance!;
            text.AppendLine(CultureInfo.InvariantCulture, $"object {living} at {living.Position} with {Text(living.Data)}: {state.OwnState}, {state.RoomState}");
        }

        return text.ToString();
    }

    /// <summary>
    /// The type stands before the value, so a byte 7 ("Byte 7") and an int 7 ("Int32 7") count as
    /// different. Table entries are sorted, so the order in which they were written does not
    /// matter; array items keep theirs.
    /// </summary>
    static string Text(object? value) => value switch
    {
        PropertyTable table => $"{{{string.Join(", ", table.Select(e => $"{e.Key}: {Text(e.Value)}").Order(StringComparer.Ordinal))}}}",
        Array array => $"[{string.Join(", ", array.Cast<object?>().Select(Text))}]",
        null => "nothing",
        _ => $"{value.GetType().Name} {Convert.ToString(value, CultureInfo.InvariantCulture)}",
    };
}
