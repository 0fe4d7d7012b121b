using Quorvane.Vorn;

namespace Quorvane.Backend;

public sealed partial class Market
{
    /// <summary>
    /// Lets the test accounts offer and ask for what the data says, once in the life of a store: when nobody has ever sold anything. The things
    /// and the gold come with it, since the accounts may have spent theirs.
    /// </summary>
    internal Task AddSeeds(IReadOnlyList<TestAccountData> accounts) => store.Change(transaction =>
    {
        if (accounts.Count == 0 || transaction.Data.Any("select 1 from sqlite_sequence where name = 'sales'"))
            return;

        int turn = 0;
        var deal = new Deal(transaction, Limits, players);
        foreach (SeedOffersData offers in data.Offers)
        {
            foreach (decimal price in offers.Prices)
                Offer(deal, transaction, NextAccount(), offers.Item, (long)(price * 100));
            if (offers.Wanted == 0)
                continue;
            var purchase = new Purchase(NextAccount(), offers.Item, (long)(offers.Pays * 100), offers.Wanted);
            Balances.Give(transaction, purchase.BuyerId, CurrencyType.Gold, purchase.Price * purchase.Wanted);
            Ask(deal, transaction, purchase);
        }

        string NextAccount() => accounts[turn++ % accounts.Count].Id;
    });
}
