/*
 * Plays a deathmatch with its real rules among calm simulated players and saves what they send
 * from second 60 to second 80. Each player's line is wrapped in a RecordingLine; after every step
 * RunAsync collects what the lines have gathered, lets Read turn it into messages with time,
 * reliability and size, and empties them. A fault in the match ends the run with 1 before any file
 * is written.
 */
using Quorvane.Relay;
using Quorvane.RelayServer.Simulation;
using Quorvane.Zandrove.App.Bench.Relay;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>Writes down what ten players send in the middle of a deathmatch, for <see cref="RelayBench"/>.</summary>
static class TrafficRecording
{
    const double Begins = 60, Seconds = 20;

    public static Task<int> RunAsync(Options options)
    {
        string file = options.Text("out") ?? throw new UsageException("--out names the file, src/App/Bench/Relay/match-traffic.txt as a rule.");
        var messages = new List<(int, MatchTraffic.Message)>();
        var lines = new RecordingLine[LoadClients.RoomSize];
        ClientPlan[] plans = [.. Enumerable.Range(0, LoadClients.RoomSize).Select(ClientPlan.Calm)];
        using (var match = new SimulatedMatch(
            SimulatedMode.Find(GameModeNames.Deathmatch, isWhole: true).Mode, options.Whole("seed", 1), plans, wrapLine: (player, line) => lines[player] = new RecordingLine(line)))
        {
            while (match.Seconds < Begins + Seconds)
            {
                // Counted from the start of the recording: second 45 gives -15 and is left out,
                // second 62.5 gives 2.5.
                double time = match.Seconds - Begins;
                if (match.Step() is { } fault)
                {
                    Console.Error.WriteLine(fault);
                    return Task.FromResult(1);
                }

                for (int player = 0; player < lines.Length; player++)
                {
                    if (time >= 0)
                        messages.AddRange(lines[player].Sent.SelectMany(sent => Read(sent.Message, sent.IsReliable, time)).Select(message => (player, message)));
                    // Emptied before the recording begins too, or its first step would bring along
                    // everything sent since the match started.
                    lines[player].Sent.Clear();
                    lines[player].Received.Clear();
                }
            }
        }

        File.WriteAllText(file, new MatchTraffic(Seconds, messages).Write());
        Console.WriteLine($"{messages.Count} messages of {LoadClients.RoomSize} players in {Seconds} s, {messages.Sum(static m => m.Item2.Bytes) / 1000} kB.");
        return Task.FromResult(0);
    }

    /// <summary>
    /// An unreliable packet counts whole, and only if it is a stream. A reliable one is split:
    /// messages of 12 and 30 bytes give two entries of 12 and 30, without their lengths in front.
    /// </summary>
    static List<MatchTraffic.Message> Read(byte[] sent, bool isReliable, double time)
    {
        if (!isReliable)
            return sent[0] == (byte)ClientMessage.Stream ? [new(time, false, sent.Length)] : [];

        // A batch: each message stands behind its length.
        var calls = new List<MatchTraffic.Message>();
        var reader = new WireReader(sent);
        while (reader.Left > 0)
            calls.Add(new(time, true, reader.Bytes(Limits.MessageBytes).Length));
        return calls;
    }
}
