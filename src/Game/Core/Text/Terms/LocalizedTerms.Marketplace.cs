namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Marketplace
    {
        public static string Find => Of(nameof(Marketplace));

        public static string NotFound => Of(nameof(Marketplace));

        public static string NoSales => Of(nameof(Marketplace));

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

        public static string YouSold => Of(nameof(Marketplace));

        public static string YouBought => Of(nameof(Marketplace));

        public static string SoldTo => Of(nameof(Marketplace));

        public static string BoughtFrom => Of(nameof(Marketplace));

        public static string Count => Of(nameof(Marketplace));

        public static string NoCount => Of(nameof(Marketplace));

        public static string Category => Of(nameof(Marketplace));

        public static string RequestCount => Of(nameof(Marketplace));

        public static string CancelRequest => Of(nameof(Marketplace));

        public static string SaleGone => Of(nameof(Marketplace));

        public static string NotEnoughFunds => Of(nameof(Marketplace));
    }
}
