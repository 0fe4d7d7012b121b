namespace Quorvane.RelayServer;

/// <summary>
/// What the relay remembers of somebody through all of their connections. Without a ticket nobody has proved to be the user they name, so
/// there each connection is a user of its own.
/// </summary>
sealed class User(string id, double now)
{
    /// <summary>Longer than a place is held, a user is refused, and a used-up allowance takes to come back.</summary>
    const double RememberedSeconds = 150;

    double goneAt;

    /// <summary>What they may still send: coming back over a new connection refills nothing.</summary>
    public FloodGuard Flood = new(now);

    public string Id { get; } = id;

    /// <summary>Their one connection, the newest. None while they are gone.</summary>
    public Session? Session { get; private set; }

    /// <summary>The room in which they were last; it may hold a place for them.</summary>
    public Room? Room { get; set; }

    /// <summary>Server time until which they get no connection.</summary>
    public double RefusedUntil { get; set; }

    public void Connect(Session session) => Session = session;

    public void Disconnect(double now)
    {
        Session = null;
        goneAt = now;
    }

    public bool IsForgotten(double now) => Session == null && now - goneAt > RememberedSeconds;
}
