using Quorvane.Relay;

namespace Quorvane.RelayServer;

/// <summary>
/// Measures how much a user sends. Bursts are fine: a line that was blocked delivers seconds at once. What no game sends for long is a flood.
/// In large rooms everything counts for more, since it goes to everybody there.
/// </summary>
struct FloodGuard(double now)
{
    /// <summary>Members of a room in which a message counts once.</summary>
    const double UsualMembers = 10;

    /// <summary>A player in the middle of a fight sends about 50 messages a second.</summary>
    Allowance messages = new(now, perSecond: 400, seconds: 6);

    /// <summary>Calls and tables. Everybody in the room waits for them, so they must leave room for the others' calls on every line.</summary>
    Allowance reliableBytes = new(now, perSecond: 32 * 1024, seconds: 4);

    /// <summary>States. The largest that an object may have, with voice in it, take half of this.</summary>
    Allowance streamBytes = new(now, perSecond: 128 * 1024, seconds: 4);

    /// <summary>
    /// Coming in, searching all rooms and having one described are the dearest things to ask for. Ours waits two seconds after a refusal.
    /// </summary>
    Allowance entries = new(now, perSecond: 1, seconds: 12);

    /// <param name="members">Of the user's room.</param>
    /// <returns>False when it has been too much.</returns>
    public bool Allow(double now, ClientMessage kind, int messageBytes, int members)
    {
        double weight = Math.Max(1, members / UsualMembers);
        if (kind is ClientMessage.Hello or (>= ClientMessage.CreateRoom and <= ClientMessage.Rejoin) && !entries.Take(now, 1))
            return false;
        ref var bytes = ref streamBytes;
        if (kind is not (ClientMessage.Stream or ClientMessage.TimeRequest))
            bytes = ref reliableBytes;
        return messages.Take(now, weight) && bytes.Take(now, messageBytes * weight);
    }

    /// <summary>So much a second, and what was not used during the last seconds.</summary>
    struct Allowance(double now, double perSecond, double seconds)
    {
        double left = perSecond * seconds;
        double last = now;

        public bool Take(double now, double amount)
        {
            left = Math.Min(perSecond * seconds, left + perSecond * (now - last)) - amount;
            last = now;
            return left >= 0;
        }
    }
}
