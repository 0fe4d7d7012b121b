/*
 * Shows a tab with a switch between incoming and outgoing offers, a list of friends, and the
 * chosen offer beside it. The tab is the list's own page source: a change of direction reloads the
 * list, and Load answers after a short delay with made-up friends. Selecting one replaces the hint
 * with a trade built on the spot. Add builds the elements, Init connects them, and OnShow returns
 * to the state with nothing chosen.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.MenuGallery.TradeOffers;

/// <summary>Offers of friends to trade thing for thing. They are made up: the services know of none, so no menu leads here.</summary>
sealed class TradesTabController : TabController<TradesTabController>, IPageSource<Friend>
{
    const int OffersOfPage = 10;
    const int Rifle = 44001, Knife = 72002;

    /// <summary>
    /// Stands in for the time a service would take, so that the list's loading can be seen.
    /// </summary>
    static readonly TimeSpan Delay = TimeSpan.FromSeconds(0.5);

    readonly TradeOffersScrollView list = new();
    readonly RadioButtonGroup<bool> directions = new();
    TradesController trades = null!;
    SceneObject noTrades = null!;

    public static TradesTabController Add(SceneObject parent)
    {
        const float listWidth = 320, left = 112, top = 76;
        TradesTabController screen = parent.AddScreen(new TradesTabController());
        SceneObject item = screen.Owner;
        item.AddImage("Ground", Rectangle.Fill(), null, Colors.Night);
        item.AddSegments("Directions", Rectangle.At(Corner.TopLeft, left, top, listWidth, Space.Control), screen.directions);
        // Anchored to the left edge at full height, so the right margin is negative: -(112 + 320)
        // puts the right side at 432 and makes the list 320 wide. The top, 76 + 52 = 128, leaves
        // room for the switch.
        item.AddList(
            "Offers", Rectangle.Between(new(0, 0), new(0, 1), new Edges(left, Space.Screen, -(left + listWidth), top + 52)), screen.list,
            static content => content.AddFriendRow("Friend", 64, new FriendRowView()));
        Rectangle rest = Rectangle.Fill(new Edges(left + listWidth + Space.Medium, Space.Screen, Space.Screen, top));
        screen.trades = TradesController.Add(item, rest);
        // Keeps the text's owner and not the text, because the whole element is switched on and
        // off.
        screen.noTrades = item.AddText("No offer", Rectangle.Fill(new Edges(left + listWidth, 0, 0, 0)),
            static () => LocalizedTerms.Trade.Choose, TextStyles.Body, Colors.TextSoft, Corner.Center).Owner;
        return screen;
    }

    public override void Init()
    {
        base.Init();
        directions.SetFormatter(static isIncoming => isIncoming ? LocalizedTerms.Trade.Incoming : LocalizedTerms.Trade.Outgoing);
        // True stands for incoming, here as in the formatter and in Load.
        directions.SetOptions([true, false]);
        list.SetPageSource(this, OffersOfPage);
        list.ItemSelected = OpenTrade;
        directions.OnValueChanged = _ => list.Reload();
    }

    /// <summary>
    /// Each page is filled alike, so the page number goes unused, and nothing is reported through
    /// the failure callback.
    /// </summary>
    public void LoadPage(int page, int pageSize, Action<Friend[]> loaded, Action<Exception> failed) => Load(pageSize, loaded).Forget();

    public void RequestCount(Action<int> counted, Action<Exception> failed) => counted(0);

    protected override void OnShow()
    {
        noTrades.Active = true;
        // Prepares both sides before a trade can be shown in them, and hides the one shown last
        // time.
        trades.Reset();
        directions.Value = true;
    }

    protected override void OnHide()
    {
        // The offer's view may already be destroyed when the tab is hidden, for instance while the
        // scene is cleared away.
        if (trades.Exists())
            trades.Hide();
    }

    /// <summary>
    /// The offer is the same for each friend: a knife comes in and a rifle goes out. Only the name
    /// in the headings differs.
    /// </summary>
    void OpenTrade(Friend friend)
    {
        noTrades.Active = false;
        trades.ShowTrade(new ZurTrade([ThingOf(Knife)], [ThingOf(Rifle)], friend));

        static InventoryItem ThingOf(int definition) => new() { Definition = ZurInventory.Definitions[definition] };
    }

    async Task Load(int count, Action<Friend[]> loaded)
    {
        await Task.Delay(Delay, World.Clock);
        // The tab may have been destroyed during the delay, and then the list must not be called
        // back.
        if (!this.Exists())
            return;
        VornPlayer own = FoxieVorn.Instance!.GetOwnPlayer()!;
        // Borrows the player's own ids and avatar under another name. The direction is read after
        // the delay, so a switch made meanwhile already counts.
        var player = new VornPlayer(own.Id, own.Uid, directions.Value ? "Clara" : "David", own.AvatarId, null)
        {
            Status = new PlayerStatus(null, OnlineStatus.StateOnline),
        };
        // All friends of a page wrap the same player: a page of 10 shows ten rows with one name.
        loaded([.. Enumerable.Range(0, count).Select(_ => new Friend(player))]);
    }
}
