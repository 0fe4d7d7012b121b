using System.Globalization;

namespace Quorvane.Zandrove.Websocket;

/// <summary>
/// What both ends of a line scramble with: the name that the player logged in with, then the first digits of the time. So it changes a
/// little each day, and what is under way meanwhile was made with the key before or after.
/// </summary>
/// <param name="name">ASCII only.</param>
/// <param name="time">The clock of the end that asks.</param>
/// <param name="ahead">How far the server's clock is ahead of it.</param>
public sealed class ScramblingKey(string name, TimeProvider time, TimeSpan ahead = default)
{
    const int Digits = 5;

    /// <summary>Seconds have ten digits until the year 2286; the first five count.</summary>
    const int SecondsOfKey = 100_000;

    string[] lately = [];
    long period = -1;

    /// <summary>As many as the key has letters.</summary>
    public string Blanks { get; } = new(' ', name.Length + Digits);

    /// <summary>Blanks as hexadecimal digits, which cover the key too.</summary>
    public string HexBlanks { get; } = string.Concat(Enumerable.Repeat("20", (name.Length + Digits + 1) / 2));

    /// <summary>The key of this moment, then the one before and the next.</summary>
    public IReadOnlyList<string> Candidates
    {
        get
        {
            long now = (time.GetUtcNow() + ahead).ToUnixTimeSeconds() / SecondsOfKey;
            if (now != Volatile.Read(ref period))
            {
                lately = [Of(now), Of(now - 1), Of(now + 1)];
                Volatile.Write(ref period, now);
            }

            return lately;
        }
    }

    string Of(long number) => name + Math.Max(0, number).ToString($"D{Digits}", CultureInfo.InvariantCulture);
}
