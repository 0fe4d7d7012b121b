/*
 * Supplies the wording of the player market: offers to sell, requests to buy, filters, price entry
 * and the history of trades. The getters receive no item, price or player, so every figure and
 * name shown beside a term comes from the caller. Many terms come in pairs for the two sides of a
 * trade, and the caller must know which side the player is on.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Marketplace
    {
        public static string OthersAsk => Of(nameof(Marketplace));

        public static string Find => Of(nameof(Marketplace));

        public static string NoSales => Of(nameof(Marketplace));

        /// <summary>
        /// NoSales covers the case of none, so the caller tests for zero first and adds the number
        /// only to this term. PurchaseCount and NoPurchases divide in the same way.
        /// </summary>
        public static string SaleCount => Of(nameof(Marketplace));

        public static string NoPurchases => Of(nameof(Marketplace));

        public static string PurchaseCount => Of(nameof(Marketplace));

        public static string OwnPurchase => Of(nameof(Marketplace));

        public static string Sold => Of(nameof(Marketplace));

        public static string Closed => Of(nameof(Marketplace));

        public static string NewSale => Of(nameof(Marketplace));

        public static string Cancelled => Of(nameof(Marketplace));

        public static string Seller => Of(nameof(Marketplace));

        public static string Buyer => Of(nameof(Marketplace));

        /// <summary>
        /// Addresses the player as seller; YouBought is its counterpart. Sold, by contrast, names
        /// no side.
        /// </summary>
        public static string YouSold => Of(nameof(Marketplace));

        public static string YouBought => Of(nameof(Marketplace));

        public static string SoldTo => Of(nameof(Marketplace));

        public static string BoughtFrom => Of(nameof(Marketplace));

        public static string Count => Of(nameof(Marketplace));

        /// <summary>
        /// Stands in for a number that is absent; the caller decides when to show it in place of
        /// Count.
        /// </summary>
        public static string NoCount => Of(nameof(Marketplace));

        public static string RequestCount => Of(nameof(Marketplace));

        public static string Offers => Of(nameof(Marketplace));

        public static string ByRarity => Of(nameof(Marketplace));

        public static string ByPrice => Of(nameof(Marketplace));

        public static string Filter => Of(nameof(Marketplace));

        public static string FilterName => Of(nameof(Marketplace));

        public static string ClearFilter => Of(nameof(Marketplace));

        public static string ApplyFilter => Of(nameof(Marketplace));

        public static string NobodySells => Of(nameof(Marketplace));

        /// <summary>
        /// Differs from NobodySells: offers exist, but they are the player's own. The caller has to
        /// compare the sellers to tell the two apart.
        /// </summary>
        public static string OnlyOwn => Of(nameof(Marketplace));

        /// <summary>
        /// No time is passed in, so how recent counts as just now is the caller's decision.
        /// </summary>
        public static string JustNow => Of(nameof(Marketplace));

        public static string SellOwn => Of(nameof(Marketplace));

        public static string Ask => Of(nameof(Marketplace));

        public static string OnePurchase => Of(nameof(Marketplace));

        /// <summary>
        /// FriendActions has a term of this name too, asked for under its own group.
        /// </summary>
        public static string Withdraw => Of(nameof(Marketplace));

        public static string Offer => Of(nameof(Marketplace));

        /// <summary>
        /// What the buyer pays and what the seller gets are separate labels, this one and YouGet.
        /// Any difference between the sums is worked out by the caller.
        /// </summary>
        public static string BuyerPays => Of(nameof(Marketplace));

        public static string YouGet => Of(nameof(Marketplace));

        public static string YouHave => Of(nameof(Marketplace));

        public static string AskTitle => Of(nameof(Marketplace));

        public static string AskButton => Of(nameof(Marketplace));

        public static string PayForEach => Of(nameof(Marketplace));

        public static string HowMany => Of(nameof(Marketplace));

        /// <summary>
        /// Labels a total that is not computed here: for 3 pieces at 20 each, the caller multiplies
        /// and shows 60 beside it.
        /// </summary>
        public static string InAll => Of(nameof(Marketplace));

        public static string PriceHint => Of(nameof(Marketplace));

        public static string CountHint => Of(nameof(Marketplace));

        public static string Sales => Of(nameof(Marketplace));

        public static string Purchases => Of(nameof(Marketplace));

        /// <summary>
        /// Kept apart from SoldTo, as BoughtFromCaption is from BoughtFrom; choose by where the
        /// text stands.
        /// </summary>
        public static string SoldToCaption => Of(nameof(Marketplace));

        public static string BoughtFromCaption => Of(nameof(Marketplace));

        /// <summary>
        /// The four Nothing terms cover empty lists of offers, requests, sales and purchases, so
        /// the caller picks by the list it found empty.
        /// </summary>
        public static string NothingOffered => Of(nameof(Marketplace));

        public static string NothingWanted => Of(nameof(Marketplace));

        public static string NothingSold => Of(nameof(Marketplace));

        public static string NothingBought => Of(nameof(Marketplace));
    }
}
