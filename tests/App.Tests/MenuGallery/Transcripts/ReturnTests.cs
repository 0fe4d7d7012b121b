/*
 * Checks that a menu place forgets the player's choices once it is left. Each case goes to
 * CheckReturn, which opens one fresh page, follows the way, keeps what the screen shows, plays the
 * visit, follows the same way again and compares both readings line by line.
 */
using Xunit;

namespace Quorvane.Zandrove.App.Tests.MenuGallery.Transcripts;

/// <summary>Nobody finds a place as they left it by chance: whatever was chosen there before, it begins as it did the first time.</summary>
public sealed class ReturnTests
{
    /// <summary>
    /// The way is done as one act, but the visit is split at ", then ", so it must end where the
    /// way can be clicked again. Bracketed names are clicked, while a bare Escape is struck as a
    /// key.
    /// </summary>
    [Theory]
    [InlineData("Play", "[<Inventory> Inventory]", "[Market], then [<Play> Play]")]
    [InlineData("Play", "[<Friends> Friends 2]", "[Blocked], then [<Play> Play]")]
    [InlineData("Play", "[<Platinum Medal for Assistance> Medals Claim]", "[<Silver Medal for Assistance> Silver <Check>], then [Esc]")]
    [InlineData("Play", "[<Settings> Settings]", "[Sound], then Escape")]
    [InlineData("Friends", "[Requests 2]", "[Ignored], then [Friends]")]
    [InlineData("Friends", "[Find players]", "writes ma into Name or id <Search>, then [Friends]")]
    [InlineData("Inventory", "[Market]", "[My requests], then [Items]")]
    [InlineData("Market", "[My requests]", "[Purchases], then [Offers]")]
    [InlineData("Market", "[History]", "[Purchases], then [Offers]")]
    [InlineData("Market", "[<Filter> Filter]", "[Common], then Escape")]
    [InlineData("Market", "[<M4 Necromancer> M4 2 for sale Necromancer 88.40]", "[(off)], then [<Back>]")]
    [InlineData("Lobby", "[<Map> Map Starwell]", "[Saltmarket], then Escape")]
    public void A_place_begins_anew_each_time(string page, string way, string visit) => Transcript.CheckReturn(page, way, visit);
}
