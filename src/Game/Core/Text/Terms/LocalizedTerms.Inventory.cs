/*
 * Supplies the wording for owned items, their purchase, sale and crafting, for currencies and for
 * reward codes. Reading a term changes no balance and moves no item; the caller performs the
 * action and then picks the text for its outcome. Confirmations come as a title and a text that
 * must be read separately.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Inventory
    {
        /// <summary>
        /// No count goes into the call, so the caller must join the number to the term.
        /// </summary>
        public static string ItemCount => Of(nameof(Inventory));

        public static string Inspect => Of(nameof(Inventory));

        public static string Equip => Of(nameof(Inventory));

        public static string Unequip => Of(nameof(Inventory));

        public static string Buy => Of(nameof(Inventory));

        public static string Open => Of(nameof(Inventory));

        public static string Craft => Of(nameof(Inventory));

        public static string Sell => Of(nameof(Inventory));

        /// <summary>
        /// The heading that belongs to SellText; Sell itself is a term of its own.
        /// </summary>
        public static string SellTitle => Of(nameof(Inventory));

        public static string SellText => Of(nameof(Inventory));

        public static string OpenFailed => Of(nameof(Inventory));

        public static string CraftFailed => Of(nameof(Inventory));

        /// <summary>
        /// Nothing here compares a price with a balance. The caller does that first and reads this
        /// term only when the funds fall short.
        /// </summary>
        public static string NotEnoughFunds => Of(nameof(Inventory));

        public static string PackTitle => Of(nameof(Inventory));

        public static string PackText => Of(nameof(Inventory));

        public static string CodeRefused => Of(nameof(Inventory));

        public static string RewardText => Of(nameof(Inventory));

        public static string New => Of(nameof(Inventory));

        public static string WornNote => Of(nameof(Inventory));

        /// <summary>
        /// Distinct from CoinAmount, just as Gold is from GoldAmount; the amounts themselves are
        /// passed to neither.
        /// </summary>
        public static string Coins => Of(nameof(Inventory));

        public static string Gold => Of(nameof(Inventory));

        public static string Exchange => Of(nameof(Inventory));

        public static string EnterCode => Of(nameof(Inventory));

        public static string Redeem => Of(nameof(Inventory));

        public static string DragToTurn => Of(nameof(Inventory));

        public static string GoldPage => Of(nameof(Inventory));

        public static string Channel => Of(nameof(Inventory));

        public static string CoinAmount => Of(nameof(Inventory));

        public static string GoldAmount => Of(nameof(Inventory));

        /// <summary>
        /// With CraftWornText it covers crafting that involves a worn item, and the caller has to
        /// detect that case before crafting.
        /// </summary>
        public static string CraftWornTitle => Of(nameof(Inventory));

        public static string CraftWornText => Of(nameof(Inventory));

        public static string SellForCoins => Of(nameof(Inventory));

        public static string MarketHint => Of(nameof(Inventory));

        public static string EarnGold => Of(nameof(Inventory));

        public static string OwnItems => Of(nameof(Inventory));

        public static string CraftHint => Of(nameof(Inventory));

        /// <summary>
        /// Meant for an empty inventory, which the caller must recognise, as no collection reaches
        /// this getter.
        /// </summary>
        public static string NothingOwned => Of(nameof(Inventory));
    }
}
