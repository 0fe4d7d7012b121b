/*
 * Answers the client's marketplace requests from fixed tables of names, counts and prices, and
 * pushes changes to a page that is already open. Answer runs while a page is built: it fills the
 * catalogue, merges the market's limits into the configuration and sets a handler for each request
 * type. ChangePrices and Trade are called later, with the same InventedServices, and send updates
 * that nobody asked for. Records are made as text by the small helpers at the end; those that go
 * through IdOf need the catalogue to be filled first.
 */
using System.Globalization;
using Quorvane.Backend;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Marketplace;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.MenuGallery;

/// <summary>What players who don't exist sell and buy.</summary>
static class InventedMarket
{
    /// <summary>
    /// The thing that Offers, the purchase requests and Trade are about. The seed data must hold
    /// this number, as GetMarketItem looks it up in Definitions.
    /// </summary>
    public const int Rifle = 44003;

    const MarketplaceRequestKind Sale = MarketplaceRequestKind.Sale;
    /// <summary>
    /// Milliseconds, to fit DateText.NowUnixMillis: a Day is 24 * 60 * 60,000 = 86,400,000.
    /// </summary>
    const long Minute = 60_000, Day = 24 * 60 * Minute;

    /// <summary>
    /// Vesna and Marlow trade too but have no entry here; PlayerOf gives them an empty face.
    /// </summary>
    static readonly Dictionary<string, string> Faces = new()
    {
        ["Anna"] = "fox", ["Boris"] = "bear", ["Clara"] = "owl", ["David"] = "wolf", ["Emma"] = "cat", ["Felix"] = "tiger", ["Greta"] = "panda", ["Henry"] = "frog",
    };

    /// <summary>
    /// LineOf searches by exact name. A traded item that isn't listed still gets a line, with count
    /// 0 and price 0.
    /// </summary>
    static readonly (string Name, int Count, decimal Price)[] Things =
    [
        ("Karambit Ice Dragon", 3, 184.50m), ("AKR Treasure Hunter", 5, 95.00m), ("M4 Necromancer", 2, 88.40m), ("AWM Phoenix", 9, 72.30m), ("AWM Sport", 14, 64.99m),
        ("Deagle Red Dragon", 11, 58.00m), ("AKR Tiger", 8, 52.75m), ("M16 Winged", 23, 12.30m), ("AKR12 Cyber", 18, 11.20m), ("M4 Predator", 31, 9.80m),
        ("UMP45 Cyberpunk", 12, 9.45m), ("Deagle Blood", 26, 8.70m), ("P90 Ghoul", 19, 8.10m), ("M40 Pro", 8, 7.95m),
    ];

    /// <summary>
    /// The position in this list is the offer's id, so reordering changes what Trade refers to: id
    /// 1 is Felix with 53.00, id 7 is Emma with 61.50.
    /// </summary>
    static readonly (string Seller, decimal Price)[] Offers =
    [
        ("Clara", 52.75m), ("Felix", 53.00m), ("Vesna", 54.10m), ("Anna", 55.00m), ("Greta", 56.40m), ("Marlow", 58.00m), ("Boris", 59.99m), ("Emma", 61.50m), ("Henry", 64.00m),
    ];

    static readonly (string Name, decimal Price)[] OwnSales =
        [("AKR Tiger", 55.00m), ("AWM Phoenix", 74.00m), ("M4 Pro", 2.10m), ("P90 Ghoul", 8.60m), ("Paradise", 31.00m)];

    /// <summary>
    /// Ago is taken from the present time when a request comes, so the trades keep their age
    /// however late the page is opened.
    /// </summary>
    static readonly (string Name, decimal Price, string Buyer, long Ago)[] Sold =
    [
        ("Deagle Red Dragon", 57.00m, "David", 5 * Minute), ("M16 Winged", 12.10m, "Vesna", 9 * Minute), ("AWM Sport", 66.00m, "Clara", Day), ("UMP45 Shark", 1.95m, "Emma", 8 * Day),
        ("G22 Nest", 1.20m, "Boris", 11 * Day), ("Cassie", 14.00m, "Greta", 29 * Day), ("Knife Scratch", 140.00m, "Clara", 32 * Day),
    ];

    public static void Answer(InventedServices services)
    {
        // Fill sets the configuration and the limits are merged in below, so this order has to
        // stay. The handlers also need its definitions.
        InventedCatalogue.Fill();
        var config = new FoxieMessage();
        SeedData.Load().Market.Limits.AddTo(config);
        FoxieVorn.Instance!.ServerConfig.Merge(config);
        services.Answers[FoxieTypes.GetMarket] = static _ => List(SeedData.Load().Catalogue.Items.Where(item => Market.IsTraded(item.Id)).Select(item => LineOf(item.Name)));
        services.Answers[FoxieTypes.GetMarketItem] = static request => Record(LineOf(ZurInventory.Definitions[request.FindNumber("id")!.Value].Name));
        // The first answer already holds all the offers, so a request with afterId, for those that
        // follow, gets an empty list.
        services.Answers[FoxieTypes.GetSales] = static request => List(request.ContainsKey("afterId") ? [] : Offers.Select((offer, i) => SaleOf(i, offer.Seller, offer.Price)));
        services.Answers[FoxieTypes.GetPurchaseRequest] = static request => Record(new PurchaseText(request.FindNumber("id")!.Value, 50, 2).Write());
        // Null makes InventedServices send nothing back, so the purchase stays under way.
        services.Answers[FoxieTypes.OpenPurchase] = static _ => null;
        // Sale gives OwnSales under Anna's name; any other kind gives two purchase requests.
        services.Answers[FoxieTypes.GetOwnRequests] = static request => List(request.FindNumber("kind") == (int)Sale
            ? OwnSales.Select((sale, i) => new SaleText(IdOf(sale.Name), Text(i), PlayerOf("Anna"), sale.Price).Write())
            : [new PurchaseText(Rifle, 50, 2).Write(), new PurchaseText(51001, 60, 1).Write()]);
        services.Answers[FoxieTypes.GetClosedRequests] = static request =>
        {
            // The side asked for is written into every record, so the same seven trades serve as
            // sales and as purchases.
            var side = (MarketplaceRequestKind)request.FindNumber("kind")!.Value;
            FoxieMessage answer = List(Sold.Select((trade, i) => ClosedText(IdOf(trade.Name), i, "Anna", trade.Price, side, trade.Buyer, trade.Ago)));
            answer["total"] = Sold.Length;
            return answer;
        };
    }

    /// <summary>Two things become dearer, and one cheaper.</summary>
    public static void ChangePrices(InventedServices services)
    {
        // Counts are those of Things and only prices move: 95.00 to 96.00, 72.30 to 71.20 and
        // 11.20 to 11.90.
        foreach (var (name, count, price) in new[] { ("AKR Treasure Hunter", 5, 96.00m), ("AWM Phoenix", 9, 71.20m), ("AKR12 Cyber", 18, 11.90m) })
            Push(services, MarketChange.Summary, new MarketItemText(IdOf(name), 0, 0, price, count).Write());
    }

    /// <summary>One offer comes, one is withdrawn, one is taken.</summary>
    public static void Trade(InventedServices services)
    {
        Push(services, MarketChange.Sale, SaleOf(7, "Emma", 61.50m));
        Push(services, MarketChange.Closed, ClosedText(Rifle, 99, "Marlow", 60, Sale, "", 0, MarketplaceTransactionResult.Cancelled));
        Push(services, MarketChange.Closed, ClosedText(Rifle, 1, "Felix", 53, Sale, "David", 0));
    }

    static string LineOf(string name)
    {
        // Without a match Find returns the tuple's default, hence the zeros. Only AKR Tiger also
        // gets a purchase price and count, 51.20 and 12.
        var (_, count, price) = Array.Find(Things, thing => thing.Name == name);
        return new MarketItemText(IdOf(name), name == "AKR Tiger" ? 51.20m : 0, name == "AKR Tiger" ? 12 : 0, price, count).Write();
    }

    static string SaleOf(int id, string seller, decimal price) => new SaleText(Rifle, Text(id), PlayerOf(seller), price).Write();

    /// <summary>
    /// An empty other stays an empty text instead of becoming a player without a name.
    /// </summary>
    static string ClosedText(
        int definition, int id, string player, decimal price, MarketplaceRequestKind side, string other, long ago,
        MarketplaceTransactionResult result = MarketplaceTransactionResult.SuccessTransaction) =>
        new ClosedRequestText(definition, Text(id), PlayerOf(player), price, side, result, other.Length > 0 ? PlayerOf(other) : "", DateText.NowUnixMillis() - ago).Write();

    /// <summary>
    /// Anna gets the number of the logged-in profile; everybody else has the name as id, which
    /// differs from the numbers in InventedProfile.
    /// </summary>
    static string PlayerOf(string name) =>
        new PlayerText(OnlineStatus.StateOnline, name == "Anna" ? InventedProfile.Own : name, name, Faces.GetValueOrDefault(name) ?? "", "", "").Write();

    /// <summary>
    /// Throws if no definition has the name, so the tables may only use names from the seed data.
    /// </summary>
    static int IdOf(string name) => ZurInventory.Definitions.Values.First(thing => thing.Name == name).Id;

    static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// InventedServices drops what is pushed before the log-in, as it has no key until then.
    /// </summary>
    static void Push(InventedServices services, MarketChange kind, string record) =>
        services.Push(new FoxieMessage(FoxieTypes.MarketUpdate) { ["kind"] = (int)kind, ["record"] = record });

    static FoxieMessage Record(string record) => new() { ["record"] = record };

    static FoxieMessage List(IEnumerable<string> records) => new() { ["list"] = records.ToArray() };
}
