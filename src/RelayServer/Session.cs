using Quorvane.Relay;

namespace Quorvane.RelayServer;

/// <summary>One connected client.</summary>
public sealed class Session
{
    internal Session(IClientLink link, double now)
    {
        Link = link;
        ConnectedAt = now;
        User = new User("", now);
        Outbox = new Batch(message => Link.Send(message, reliable: true));
    }

    internal IClientLink Link { get; }

    internal double ConnectedAt { get; }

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

    public override string ToString() => UserId.Length > 0 ? $"\"{UserId}\"" : "a client without a name";
}
