namespace Quorvane.Backend;

/// <summary>What a rule works with while it changes something: either all of its changes stay, or none.</summary>
public sealed class Transaction(Database data, DateTimeOffset now)
{
    readonly List<Notice> notices = [];
    readonly List<Action> undoing = [];

    public Database Data => data;

    /// <summary>Milliseconds since 1970-01-01 00:00 UTC, as the store keeps all times.</summary>
    public long Now { get; } = now.ToUnixTimeMilliseconds();

    internal IReadOnlyList<Notice> Notices => notices;

    /// <summary>Who changed something besides the store says how to put it back.</summary>
    internal void WhenTakenBack(Action undo) => undoing.Add(undo);

    /// <summary>Nothing of it is kept: memory becomes what it was.</summary>
    internal void TakeBack()
    {
        for (int i = undoing.Count - 1; i >= 0; i--)
            undoing[i]();
        undoing.Clear();
        notices.Clear();
    }

    /// <summary>Players hear of it once the change is kept, and before whoever asked for it gets the answer.</summary>
    public void Announce(Notice notice)
    {
        if (notice.To.Count > 0)
            notices.Add(notice);
    }
}
