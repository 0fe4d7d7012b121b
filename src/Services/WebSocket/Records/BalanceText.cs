using System.Globalization;
using Quorvane.Vorn;

namespace Quorvane.Zandrove.Websocket;

/// <summary>What a player has of one currency now.</summary>
/// <param name="Place">See <see cref="PlaceOf"/>.</param>
public sealed record BalanceText(int Place, decimal Amount)
{
    const char Separator = '%';

    /// <summary>In the profile's list of balances: coins, then gold.</summary>
    public static int PlaceOf(CurrencyType currency) => currency == CurrencyType.Gold ? 1 : 0;

    public string Write() => RecordText.Join(Separator, Place.ToString(CultureInfo.InvariantCulture), MoneyText.Of(Amount));

    public static BalanceText Read(string record)
    {
        var fields = new RecordReader(Separator, record);
        return new BalanceText(fields.Number(), fields.Money());
    }
}
