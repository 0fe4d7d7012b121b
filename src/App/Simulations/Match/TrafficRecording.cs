using Quorvane.Relay;
using Quorvane.Zandrove.App.Bench.Relay;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>Writes down what ten players send in the middle of a deathmatch, for <see cref="RelayBench"/>.</summary>
static class TrafficRecording
{
    const double Begins = 60, Seconds = 20;

    public static Task<int> RunAsync(Options options)
    {
        string file = options.Text("out") ?? throw new UsageException("--out names the file, src/App/Bench/Relay/match-traffic.txt as a rule.");
        var messages = new List<(int, MatchTraffic.Message)>();
        SimulatedMatch? match = null;
        void Note(int player, bool isCall, int bytes)
        {
            if (match?.Seconds is >= Begins and < Begins + Seconds)
                messages.Add((player, new MatchTraffic.Message(match.Seconds - Begins, isCall, bytes)));
        }

        ClientPlan[] plans = [.. Enumerable.Range(0, LoadClients.RoomSize).Select(ClientPlan.Calm)];
        using (match = new SimulatedMatch(SimulatedMode.Find(GameModeNames.Deathmatch, isWhole: true).Mode, options.Whole("seed", 1), plans, wrapLine: (player, line) => new NotingLine(line, (isCall, bytes) => Note(player, isCall, bytes))))
        {
            while (match.Seconds < Begins + Seconds)
            {
                if (match.Step() is { } fault)
                {
                    Console.Error.WriteLine(fault);
                    return Task.FromResult(1);
                }
            }
        }

        File.WriteAllText(file, new MatchTraffic(Seconds, messages).Write());
        Console.WriteLine($"{messages.Count} messages of {LoadClients.RoomSize} players in {Seconds} s, {messages.Sum(static m => m.Item2.Bytes) / 1000} kB.");
        return Task.FromResult(0);
    }

    sealed class NotingLine(ITransport line, Action<bool, int> note) : ITransport
    {
        public void Connect(string address, int port) => line.Connect(address, port);

        public void Send(ReadOnlySpan<byte> message, bool reliable)
        {
            if (!reliable)
            {
                if (message[0] == (byte)ClientMessage.Stream)
                    note(false, message.Length);
            }
            else
            {
                // A batch: each message stands behind its length.
                var reader = new WireReader(message);
                while (reader.Left > 0)
                    note(true, reader.Bytes(Limits.MessageBytes).Length);
            }

            line.Send(message, reliable);
        }

        public void Flush() => line.Flush();

        public void Poll(ITransportListener listener) => line.Poll(listener);

        public void Disconnect() => line.Disconnect();

        public void Dispose() => line.Dispose();
    }
}
