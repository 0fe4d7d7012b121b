using Quorvane.Data;
using Quorvane.Vorn;

namespace Quorvane.Backend;

/// <summary>An amount in each currency, in whole units.</summary>
public sealed record AmountsData
{
    [Between(0, 1_000_000)]
    public int Coins { get; init; }

    [Between(0, 1_000_000)]
    public int Gold { get; init; }

    internal int Of(CurrencyType currency) => currency == CurrencyType.Coins ? Coins : Gold;
}

/// <summary>What new players have, and accounts for tests: <c>assets/data/backend/accounts.json</c>.</summary>
public sealed record AccountsData
{
    public required AmountsData StartingBalance { get; init; }

    public IReadOnlyList<int> StartingItems { get; init; } = [];

    /// <summary>Files beside the accounts' own: a face until the player chooses one. None for no face.</summary>
    public IReadOnlyList<string> StartingPictures { get; init; } = [];

    public IReadOnlyList<TestAccountData> TestAccounts { get; init; } = [];
}

public sealed record TestAccountData
{
    [NotEmpty]
    public required string Id { get; init; }

    [NotEmpty]
    public required string Name { get; init; }

    /// <summary>Signs in to the account. Everybody knows it, so only servers that no other machine can reach take it.</summary>
    [NotEmpty]
    public required string Token { get; init; }

    /// <summary>A file beside the accounts' own.</summary>
    public string? Picture { get; init; }

    public AmountsData? Balance { get; init; }
}
