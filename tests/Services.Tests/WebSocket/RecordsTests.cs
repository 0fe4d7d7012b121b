/*
 * Checks that text records survive being written and read, that money is read exactly or refused,
 * and that incomplete records throw. All pairs each sample with a delegate that reads its written
 * form, and a single theory compares the two by record equality. A new kind of record is covered
 * by adding it to All.
 */
using Quorvane.Vorn;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Marketplace;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Services.Tests.WebSocket;

public sealed class RecordsTests
{
    /// <summary>
    /// Full of characters that mean something in records or markup, and ending in a backslash,
    /// which would swallow the separator after it if it were not escaped.
    /// </summary>
    const string Typed = @"a;b%c#d\e<f>;\";

    static readonly PlayerText Player = new(OnlineStatus.StateAway, "7", Typed, "face", "lobby", RoomText.Of("eu;1", Typed));

    public static TheoryData<object, Func<object>> All
    {
        get
        {
            var all = new TheoryData<object, Func<object>>();
            Add(Player, PlayerText.Read, Player.Write());
            var item = new ItemText(4, 301, 2);
            Add(item, ItemText.Read, item.Write());
            item = item with { Quantity = 3 };
            Add(item, ItemText.Read, item.Write());
            var kind = new ItemDefinitionText(301, "Origin", 0, 100, ItemRarity.Epic, Typed);
            Add(kind, ItemDefinitionText.Read, kind.Write());
            var balance = new BalanceText(1, 999_999.99m);
            Add(balance, BalanceText.Read, balance.Write());
            // 5,000,000,000 does not fit in 32 bits, so a reader that narrows the number would be
            // caught.
            var message = new ChatMessageText(Player, Typed, 1_790_000_000_123, 5_000_000_000);
            Add(message, ChatMessageText.Read, message.Write());
            var conversation = new ConversationText(Player, 2, Typed, 1_790_000_000_123);
            Add(conversation, ConversationText.Read, conversation.Write());
            var invitation = new InvitationText("lobby", Player, 1_790_000_000_123);
            Add(invitation, InvitationText.Read, invitation.Write());
            var kindOnMarket = new MarketItemText(301, 0.03m, 2, 999_999.99m, 1);
            Add(kindOnMarket, MarketItemText.Read, kindOnMarket.Write());
            var purchase = new PurchaseText(301, 12.5m, 4);
            Add(purchase, PurchaseText.Read, purchase.Write());
            // A written player is itself a field here, so its separators must survive inside
            // another record.
            var sale = new SaleText(301, "s1", Player.Write(), 1.05m);
            Add(sale, SaleText.Read, sale.Write());
            var closed = new ClosedRequestText(
                301, "s1", Player.Write(), 1.05m, MarketplaceRequestKind.Sale, MarketplaceTransactionResult.Cancelled, "", 1_790_000_000_123);
            Add(closed, ClosedRequestText.Read, closed.Write());
            return all;

            // The text is written at once, but reading waits until the theory runs, so a Read that
            // throws fails its own case and not the building of the whole list.
            void Add(object record, Func<string, object> read, string written) => all.Add(record, () => read(written));
        }
    }

    /// <summary>
    /// The rows hold delegates, which cannot be serialized as test cases, so they are enumerated
    /// only when the test runs.
    /// </summary>
    [Theory]
    [MemberData(nameof(All), DisableDiscoveryEnumeration = true)]
    public void What_one_end_writes_the_other_reads(object record, Func<object> read) => Assert.Equal(record, read());

    /// <summary>
    /// A missing second decimal is filled up, so 0.1 gives 10. Anything finer than a hundredth is
    /// refused and not rounded, and so are a decimal comma, an exponent and a number too large for
    /// a long.
    /// </summary>
    [Theory]
    [InlineData("0.1", 10L)]
    [InlineData("999999.99", 99_999_999L)]
    [InlineData("-5", -500L)]
    [InlineData("0.005", null)]
    [InlineData("1,5", null)]
    [InlineData("1e3", null)]
    [InlineData("NaN", null)]
    [InlineData("", null)]
    [InlineData("99999999999999999999999999", null)]
    public void Money_comes_in_whole_hundredths_or_not_at_all(string text, long? hundredths) =>
        Assert.Equal(hundredths, MoneyText.ReadHundredths(text));

    /// <summary>
    /// In turn: four fields where five are needed, a word in place of a number, a number beyond 32
    /// bits, and no text at all.
    /// </summary>
    [Theory]
    [InlineData("301;0.03;2;1.5")]
    [InlineData("301;0.03;two;1.5;1")]
    [InlineData("301;0.03;99999999999;1.5;1")]
    [InlineData("")]
    public void A_record_that_lacks_something_is_told_apart(string record) => Assert.Throws<FormatException>(() => MarketItemText.Read(record));
}
