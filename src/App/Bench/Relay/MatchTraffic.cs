using System.Globalization;

namespace Quorvane.Zandrove.App.Bench.Relay;

/// <summary>What ten players of a match sent for some seconds: when, whether as state or as a call, and how much.</summary>
sealed class MatchTraffic
{
    const string File = "match-traffic.txt";

    readonly Message[][] players;

    public MatchTraffic(double seconds, IEnumerable<(int Player, Message Message)> messages)
    {
        Seconds = seconds;
        players = [.. messages.GroupBy(static m => m.Player).OrderBy(static g => g.Key).Select(static g => g.Select(static m => m.Message).ToArray())];
        if (players.Length != LoadClients.RoomSize)
            throw new FormatException($"{players.Length} players have sent something; a match has {LoadClients.RoomSize}.");
    }

    public double Seconds { get; }

    /// <summary>As it was recorded with <c>./run simulate traffic</c>.</summary>
    public static MatchTraffic Load()
    {
        using var reader = new StreamReader(typeof(MatchTraffic).Assembly.GetManifestResourceStream(typeof(MatchTraffic), File)!);
        double seconds = double.Parse(reader.ReadLine()!, CultureInfo.InvariantCulture);
        var messages = new List<(int, Message)>();
        while (reader.ReadLine() is { } line)
        {
            string[] words = line.Split(' ');
            messages.Add((int.Parse(words[0], CultureInfo.InvariantCulture), new Message(
                int.Parse(words[1], CultureInfo.InvariantCulture) / 1000.0, words[2] == "call", int.Parse(words[3], CultureInfo.InvariantCulture))));
        }

        return new MatchTraffic(seconds, messages);
    }

    public Message[] Of(int player) => players[player];

    public string Write() => string.Join('\n', players.SelectMany(static (messages, player) => messages.Select(m => string.Create(
        CultureInfo.InvariantCulture, $"{player} {m.Seconds * 1000:0} {(m.IsCall ? "call" : "state")} {m.Bytes}"))).Prepend(Seconds.ToString(CultureInfo.InvariantCulture))) + "\n";

    /// <param name="Seconds">Since the record began.</param>
    /// <param name="IsCall">Reliable, and to all. States are neither kept nor repeated.</param>
    /// <param name="Bytes">With the head that the relay reads.</param>
    internal readonly record struct Message(double Seconds, bool IsCall, int Bytes);
}
