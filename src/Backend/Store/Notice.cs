namespace Quorvane.Backend;

/// <summary>Something that players must hear of at once. Each door tells those who are connected to it, in its own words.</summary>
public abstract record Notice(IReadOnlyCollection<string> To);

/// <summary>Something that a player has done, for their own other connections.</summary>
public abstract record OwnNotice(string PlayerId) : Notice([PlayerId]);
