/*
 * Plays the written transcripts of the gallery's pages and fails where the screen, the sounds or
 * the requests differ from them. Each case hands its page name to Transcript.Check, which reads
 * the steps from the text file of that name and plays every step on a fresh Visit. After a
 * difference the remaining steps still run, so that the whole new text can be written for taking
 * over. xunit runs the cases within one class one after another, so splitting the pages among
 * classes is what lets them overlap.
 */
using Xunit;

namespace Quorvane.Zandrove.App.Tests.MenuGallery.Transcripts;

/// <summary>See <see cref="Transcript"/>. Classes run side by side.</summary>
public static class TranscriptTests
{
    public sealed class Market
    {
        /// <summary>
        /// The name serves twice: "Market" opens the screen "Gallery Market" and reads Market.txt,
        /// so a new case needs both. Keep a name in one class only, since the new text is deleted
        /// and written under it.
        /// </summary>
        [Theory]
        [InlineData("Market")]
        [InlineData("Market filter")]
        [InlineData("Thing on the market")]
        [InlineData("Own requests")]
        [InlineData("Trades")]
        public void Each_place_of_the_market_does_what_it_says(string page) => Transcript.Check(page);
    }

    public sealed class Orders
    {
        /// <summary>
        /// When a step ends with ", and the services refuse", the requests to refuse are taken from
        /// the "asks" lines already written below it, so those must stand there before the run.
        /// </summary>
        [Theory]
        [InlineData("Buying an offer")]
        [InlineData("Selling an own thing")]
        [InlineData("Asking for a thing")]
        [InlineData("Order under way")]
        public void Each_order_does_what_it_says(string page) => Transcript.Check(page);
    }

    public sealed class Things
    {
        /// <summary>
        /// Pictures of things are read by the names in their looks, so renaming a thing changes
        /// these texts, too.
        /// </summary>
        [Theory]
        [InlineData("Inventory")]
        [InlineData("Craft")]
        [InlineData("Case")]
        [InlineData("Box")]
        [InlineData("Inspecting")]
        [InlineData("Case won")]
        [InlineData("Medals")]
        [InlineData("Selling")]
        public void Each_page_of_ones_things_does_what_it_says(string page) => Transcript.Check(page);
    }

    public sealed class Shop
    {
        [Theory]
        [InlineData("Cases for sale")]
        [InlineData("Buying cases")]
        [InlineData("Gold")]
        [InlineData("Coins")]
        [InlineData("Code")]
        public void Each_page_of_the_shop_does_what_it_says(string page) => Transcript.Check(page);
    }

    public sealed class Play
    {
        [Theory]
        [InlineData("Play")]
        [InlineData("Play at the last level")]
        [InlineData("Play without friends")]
        [InlineData("Modes")]
        [InlineData("Clan")]
        [InlineData("Regions")]
        [InlineData("Notice")]
        [InlineData("Notice of a sale")]
        [InlineData("Advertisement")]
        public void Play_does_what_it_says(string page) => Transcript.Check(page);
    }

    public sealed class Profile
    {
        [Theory]
        [InlineData("Profile")]
        [InlineData("Profile at the last level")]
        [InlineData("Rename")]
        [InlineData("Face")]
        public void The_profile_does_what_it_says(string page) => Transcript.Check(page);
    }

    public sealed class People
    {
        [Theory]
        [InlineData("Friends")]
        [InlineData("Find players")]
        [InlineData("Friend requests")]
        [InlineData("Blocked players")]
        [InlineData("Conversations")]
        [InlineData("Lobby invitation")]
        public void Each_list_of_people_does_what_it_says(string page) => Transcript.Check(page);
    }

    public sealed class Lobby
    {
        /// <summary>
        /// The relay stands still during a visit, so a search for a match doesn't end by itself.
        /// </summary>
        [Theory]
        [InlineData("Lobby")]
        [InlineData("Lobby of many")]
        [InlineData("Lobby searching")]
        [InlineData("Lobby whose others play")]
        [InlineData("Lobby maps")]
        [InlineData("Lobby for all")]
        [InlineData("Lobby led by another")]
        [InlineData("Lobby access")]
        public void Each_state_of_a_lobby_does_what_it_says(string page) => Transcript.Check(page);
    }

    public sealed class Settings
    {
        [Theory]
        [InlineData("Settings")]
        [InlineData("Picture settings")]
        [InlineData("Control settings")]
        [InlineData("Keys")]
        [InlineData("Sound settings")]
        [InlineData("Unapplied changes")]
        [InlineData("Buttons for fingers")]
        public void Each_tab_of_the_settings_does_what_it_says(string page) => Transcript.Check(page);
    }

    public sealed class Start
    {
        /// <summary>
        /// A visit starts reading once a login dialog exists or the main menu is ready, so pages
        /// that stop at the login needn't reach the menu.
        /// </summary>
        [Theory]
        [InlineData("Sign in")]
        [InlineData("Locked")]
        [InlineData("New version")]
        [InlineData("Played elsewhere")]
        [InlineData("Wrong password")]
        [InlineData("Name taken")]
        [InlineData("Connection lost")]
        public void Whoever_cannot_play_yet_reads_why_and_what_to_do(string page) => Transcript.Check(page);
    }
}
