namespace Quorvane.Vorn;

/// <summary>What a player signs in with.</summary>
public abstract record Credentials
{
    /// <summary>The id of the player whose they are, where it is known: who is given a new token stays the same player.</summary>
    public string? Account { get; init; }

    /// <summary>Names only the kind: the values are secrets and must not end in a log.</summary>
    public sealed override string ToString() => GetType().Name;

    internal bool AreOfSamePlayer(Credentials other) => this == other || (Account is not null && Account == other.Account);
}
