/*
 * Turns the seed data's items into the definitions in ZurInventory and sets a server configuration
 * with sell prices and exchange lists. Fill writes to FoxieVorn.Instance, so it has to run after
 * InventedServices.For has installed it. Whatever looks an item up by number or name has to run
 * after Fill.
 */
using Quorvane.Backend;
using Quorvane.Vorn;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.MenuGallery;

/// <summary>What the server sells and knows, out of its own files.</summary>
static class InventedCatalogue
{
    /// <summary>As after a log-in. The world needs its services.</summary>
    public static void Fill()
    {
        SeedData seeds = SeedData.Load();
        var sellPrices = new FoxieMessage();
        foreach (ItemData item in seeds.Catalogue.Items)
        {
            var definition = new InventoryItemDefinition { Id = item.Id, Name = item.Name, Properties = { ["rarity"] = $"{(int)item.Rarity}" } };
            if (item.Collection is { } collection)
                definition.Properties["collection"] = collection;
            foreach (var (currency, price) in new[] { (CurrencyType.Coins, item.BuyPrice?.Coins ?? 0), (CurrencyType.Gold, item.BuyPrice?.Gold ?? 0) })
            {
                // A missing price counts as 0 and leaves no entry: 200 coins and no gold give
                // BuyPrices one key, that of Coins.
                if (price > 0)
                    definition.BuyPrices[(int)currency] = price;
            }

            ZurInventory.Definitions[item.Id] = definition;
            if (item.SellPrice is { } sellPrice)
                sellPrices[$"{item.Id}"] = (long)sellPrice.Coins;
        }

        FoxieVorn.Instance!.ServerConfig.Set(new FoxieMessage
        {
            [CatalogueKeys.SellPrices] = sellPrices,
            [CatalogueKeys.CoinsForGold] = new List<object?> { 10L, 100L },
            [CatalogueKeys.AssistsForMedals] = new List<object?> { 25L, 100L, 300L, 1000L, 3000L },
        });
    }
}
