/*
 * Gives the text for an item count, from Of under the group Inventory.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Inventory
    {
        public static string ItemCount => Of(nameof(Inventory));
    }
}
