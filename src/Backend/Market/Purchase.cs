namespace Quorvane.Backend;

/// <summary>What a player would buy. Each has one for a kind of thing at most.</summary>
/// <param name="Price">The most for each.</param>
/// <param name="Wanted">How many are still to come; 0 when the request is over.</param>
public sealed record Purchase(string BuyerId, int Definition, long Price, int Wanted);
