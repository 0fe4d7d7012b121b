namespace Quorvane.Vorn;

/// <summary>What a player signs in with. Equal credentials stand for the same player.</summary>
public abstract record Credentials
{
    /// <summary>Names only the kind: the values are secrets and must not end in a log.</summary>
    public sealed override string ToString() => GetType().Name;
}
