namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Inventory
    {
        public static string ItemCount => Of(nameof(Inventory));

        public static string Inspect => Of(nameof(Inventory));

        public static string Equip => Of(nameof(Inventory));

        public static string Unequip => Of(nameof(Inventory));

        public static string Buy => Of(nameof(Inventory));

        public static string Open => Of(nameof(Inventory));

        public static string Craft => Of(nameof(Inventory));

        public static string Sell => Of(nameof(Inventory));

        public static string SellTitle => Of(nameof(Inventory));

        public static string SellText => Of(nameof(Inventory));

        public static string OpenFailed => Of(nameof(Inventory));

        public static string CraftFailed => Of(nameof(Inventory));

        public static string CraftSelected => Of(nameof(Inventory));

        public static string NotEnoughFunds => Of(nameof(Inventory));

        public static string PackTitle => Of(nameof(Inventory));

        public static string PackText => Of(nameof(Inventory));

        public static string CodeRefused => Of(nameof(Inventory));

        public static string RewardText => Of(nameof(Inventory));

        public static string New => Of(nameof(Inventory));
    }
}
