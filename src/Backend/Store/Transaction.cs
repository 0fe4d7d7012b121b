namespace Quorvane.Backend;

/// <summary>What a rule works with while it changes something: either all of its changes stay, or none.</summary>
public sealed class Transaction(Database data, DateTimeOffset now)
{
    readonly List<Notice> notices = [];

    public Database Data => data;

    /// <summary>Milliseconds since 1970-01-01 00:00 UTC, as the store keeps all times.</summary>
    public long Now { get; } = now.ToUnixTimeMilliseconds();

    internal IReadOnlyList<Notice> Notices => notices;

    /// <summary>Players hear of it once the change is kept, and before whoever asked for it gets his answer.</summary>
    public void Announce(Notice notice)
    {
        if (notice.To.Count > 0)
            notices.Add(notice);
    }
}
