using Quorvane.Relay;

namespace Quorvane.RelayServer;

/// <summary>One connected client.</summary>
public sealed class Session
{
    /// <summary>A game asks for the time once a second from its frames, so silence means that it has finished none.</summary>
    const double LongestFrameSeconds = 5;

    internal Session(IClientLink link, double now)
    {
        Link = link;
        ConnectedAt = HeardAt = now;
        User = new User("", now);
        Outbox = new Batch(message => Link.Send(message, reliable: true));
    }

    internal IClientLink Link { get; }

    internal double ConnectedAt { get; }

    /// <summary>Server time of the last message. The line's own signs of life don't count: another thread gives them.</summary>
    internal double HeardAt { get; set; }

    internal Batch Outbox { get; }

    /// <summary>The relay has let the user in.</summary>
    internal bool IsWelcome { get; set; }

    internal bool IsClosed { get; set; }

    internal User User { get; set; }

    /// <summary>A ticket has proved who this is.</summary>
    internal bool HasTicket { get; set; }

    internal string UserId => User.Id;

    /// <summary>Users of different applications or versions never meet.</summary>
    internal string Scope { get; set; } = "";

    internal Room? Room { get; set; }

    internal Member? Member { get; set; }

    internal bool IsAwake(double now) => now - HeardAt < LongestFrameSeconds;

    public override string ToString() => UserId.Length > 0 ? $"\"{UserId}\"" : "a client without a name";
}
