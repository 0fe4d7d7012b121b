namespace Quorvane.Vorn;

/// <summary>The numbers under which prices and balances are kept.</summary>
public enum CurrencyType
{
    None = 0,
    Coins = 101,
    Gold = 102,
}
