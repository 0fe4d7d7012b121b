/*
 * Pins down the rules of the market in tables of cases: typed prices, commission and price limits,
 * the place of a new sale, and the sorting and filtering of the item list. Each test calls its
 * rule directly on values built here, and only the filter test has to enter a game world. Line and
 * Offer fill in just what those rules read.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Marketplace;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.Market;

public sealed class MarketRulesTests
{
    [Theory]
    [InlineData("50", "50")]
    [InlineData("12,50", "12.5")]
    [InlineData(" 12.5 ", "12.5")]
    [InlineData("0.125", "0.13")]
    [InlineData("999999.99", "999999.99")]
    [InlineData("", null)]
    [InlineData("1e3", null)]
    [InlineData("-5", null)]
    [InlineData("1 000", null)]
    [InlineData("1,000.50", null)]
    [InlineData("1,000", null)]   // a thousand for some, and one for others
    [InlineData("12.500", null)]
    [InlineData("1.25", "1.25")]
    [InlineData("many", null)]
    public void What_players_type_is_a_price_or_nothing(string typed, string? price)
    {
        // A lone comma counts as the decimal point. Three digits after a separator are refused
        // where they could be thousands, as in 12.500, but 0.125 is read and its half is rounded
        // up to 0.13.
        decimal? read = TypedPrice.Read(typed, MidpointRounding.AwayFromZero);
        Assert.Equal(price, read is { } amount ? MoneyText.Of(amount) : null);
    }

    [Theory]
    [InlineData("10", "1", true)]
    [InlineData("0.3", "0.05", true)]   // the least commission
    [InlineData("0.05", "0.05", false)]   // nothing would be left
    [InlineData("0.125", "0.05", false)]
    [InlineData("999999.99", "100000", true)]
    [InlineData("1000000", "100000", false)]
    public void The_seller_gets_the_price_less_the_commission(string text, string commission, bool isPrice)
    {
        // The commission is a tenth, but at least 0.05: 0.3 would give 0.03 and is raised to 0.05.
        // It is rounded to cents, so 999999.99 gives 100000.
        var limits = new MarketLimits(0.1m, 0.05m, 1_000_000, 100);
        decimal price = MoneyText.Read(text);
        Assert.Equal((MoneyText.Read(commission), isPrice), (limits.CommissionOf(price), limits.IsPrice(price)));
    }

    [Theory]
    [InlineData(4, false, 0)]
    [InlineData(7, false, 3)]   // behind those who came earlier
    [InlineData(9, false, null)]   // it may stand behind others of that price on the next page
    [InlineData(9, true, 4)]
    [InlineData(10, true, 4)]
    public void A_new_offer_stands_where_it_will_be_sold(int price, bool isComplete, int? place)
    {
        // Places count from zero, cheapest first. A 4 goes before the 5, at 0, and a 7 behind both
        // sevens, at 3. A 9 would come last, which is certain only when the list is complete.
        OpenMarketplaceRequest[] offers = [.. new[] { 5, 7, 7, 9 }.Select((known, i) => Offer($"{i}", known))];
        Assert.Equal(place, SaleOrder.PlaceOf(Offer("new", price), offers, isComplete));
        // An offer that already is in the list gets no place, complete or not.
        Assert.Null(SaleOrder.PlaceOf(offers[1], offers, isComplete));
    }

    [Theory]
    [InlineData(OrderType.Price, OrderDirection.Desc, "dear, cheap, cheap too, none, none too")]
    [InlineData(OrderType.Price, OrderDirection.Asc, "cheap, cheap too, dear, none, none too")]
    [InlineData(OrderType.SkinValue, OrderDirection.Desc, "cheap too, cheap, none, none too, dear")]
    [InlineData(OrderType.SkinValue, OrderDirection.Asc, "dear, cheap, none, none too, cheap too")]
    public void What_is_equal_keeps_its_order_and_what_nobody_sells_comes_last(OrderType type, OrderDirection direction, string expected)
    {
        // By skin value, "dear" ranks lowest in spite of its Arcane rarity, and a count of 0 does
        // not matter. The three equal Common lines keep this order in both directions, so one
        // result is not simply the other reversed.
        MarketItemSummary[] market =
        [
            Line(1001, "cheap", ItemRarity.Common, 1, 2), Line(1002, "none", ItemRarity.Common, 0, 0), Line(100, "dear", ItemRarity.Arcane, 1, 9),
            Line(1003, "cheap too", ItemRarity.Epic, 3, 2), Line(1004, "none too", ItemRarity.Common, 0, 0),
        ];
        Assert.Equal(expected, string.Join(", ", MarketOrder.Sort(market, type, direction).Select(line => line.Definition.Name)));
    }

    [Theory]
    [InlineData("", "AKR Sport, AKR Tiger, M4 Tiger, M4 Pro")]
    [InlineData("Rare", "AKR Sport, M4 Tiger")]
    [InlineData("Rare Epic", "AKR Sport, M4 Tiger, M4 Pro")]
    [InlineData("Rare Epic m4", "M4 Tiger, M4 Pro")]
    [InlineData("Legendary m4", "")]
    public void Of_each_kind_of_filter_a_thing_fits_one(string chosen, string expected)
    {
        using var world = new World();
        using World.Scope scope = world.Enter();   // names are in the player's language
        // A word that names a rarity becomes a rarity filter, and any other a name filter. Filters
        // of one kind are alternatives, while different kinds must all fit: "Rare Epic m4" means
        // Rare or Epic, and m4 in the name. No words make an empty array, which everything fits.
        IMarketplaceFilter[] filters = [.. chosen.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(static word => Enum.TryParse(word, out ItemRarity rarity) ? (IMarketplaceFilter)new SkinValueFilter(rarity) : new NameFilter(word))];
        MarketItemSummary[] market =
        [
            Line(44001, "AKR Sport", ItemRarity.Rare, 1, 2), Line(44003, "AKR Tiger", ItemRarity.Legendary, 1, 2),
            Line(46003, "M4 Tiger", ItemRarity.Rare, 1, 2), Line(46004, "M4 Pro", ItemRarity.Epic, 1, 2),
        ];
        Assert.Equal(expected, string.Join(", ", market.Select(static line => line.Definition).Where(filters.Match).Select(static thing => thing.Name)));
    }

    /// <summary>
    /// Takes the count before the price, while the summary's constructor wants the price first.
    /// Swapped whole numbers in a row would still compile.
    /// </summary>
    static MarketItemSummary Line(int id, string name, ItemRarity rarity, int count, decimal price) =>
        new(new InventoryItemDefinition { Id = id, Name = name, Properties = { ["rarity"] = $"{(int)rarity}" } }, 0, 0, price, count);

    /// <summary>
    /// All offers share one definition, so only the id and the price can make a difference.
    /// </summary>
    static OpenMarketplaceRequest Offer(string id, decimal price) =>
        new() { Id = id, Price = price, Kind = MarketplaceRequestKind.Sale, Definition = new InventoryItemDefinition { Id = 44003 } };
}
