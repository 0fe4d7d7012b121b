/*
 * Labels the keyboard and mouse bindings. The getters return the name of an action, not the key
 * bound to it, so the caller places the key beside the term.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    /// <summary>Of the settings. What beginners read is in <see cref="Tutorial"/>.</summary>
    public static class Keys
    {
        public static string Title => Of(nameof(Keys));

        public static string Forward => Of(nameof(Keys));

        /// <summary>
        /// A direction of movement here, which is why it should not be exchanged for Back in Common
        /// or Lobby.
        /// </summary>
        public static string Back => Of(nameof(Keys));

        public static string Left => Of(nameof(Keys));

        public static string Right => Of(nameof(Keys));

        /// <summary>
        /// Inventory has an Inspect too; the group name makes them two requests.
        /// </summary>
        public static string Inspect => Of(nameof(Keys));

        public static string Use => Of(nameof(Keys));

        public static string Drop => Of(nameof(Keys));

        public static string Shop => Of(nameof(Keys));

        public static string Map => Of(nameof(Keys));

        public static string Scores => Of(nameof(Keys));

        public static string Chat => Of(nameof(Keys));

        public static string Talk => Of(nameof(Keys));

        public static string Ask => Of(nameof(Keys));

        public static string Fixed => Of(nameof(Keys));

        public static string HowToChange => Of(nameof(Keys));

        public static string Moved => Of(nameof(Keys));

        /// <summary>
        /// The number of the button is not passed in and must be added by the caller.
        /// </summary>
        public static string MouseButton => Of(nameof(Keys));
    }
}
