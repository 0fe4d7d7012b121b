/*
 * Drives MatchmakingHelper as a player would, through its search dialog and its region dialog, in
 * the world of a single client. The constructor builds both dialogs on one canvas and chooses a
 * region, so a search starts unasked until a test takes the region away. The tests start a search,
 * let time run, call the actions of the dialogs and then look at the task, the views and the
 * helper's own values.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Settings.Game;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Matchmaking;

public sealed class MatchmakingHelperTests : IDisposable
{
    static readonly SearchGameOptions wanted = Searches.Deathmatch;

    readonly RelayWorlds worlds = new(1);
    readonly SearchGameDialog view;
    readonly RegionSelectDialog regions;
    readonly MatchmakingHelper helper;

    public MatchmakingHelperTests()
    {
        using var scope = worlds[0].Enter();
        // A further region gives the player a choice; with a single one the dialog would stay
        // closed.
        RegionCatalog.Regions = [.. RegionCatalog.Regions, new Region { Code = "moon", Address = "moon" }];
        SceneObject canvas = new SceneObject("Canvas").With(new Canvas());
        view = SearchGameDialog.Build(canvas);
        regions = RegionSelectDialog.Build(canvas);
        helper = canvas.Add(new MatchmakingHelper { SearchGameView = view, RegionSelectDialog = regions });
        GameSettingsStore.Instance.Current.RegionCode = "eu";
    }

    public void Dispose() => worlds.Dispose();

    [Fact]
    public void A_second_tap_changes_nothing_and_cancelling_ends_the_search_at_once()
    {
        Task first = worlds.In(0, () => helper.Search(wanted));
        // After one and a half seconds the clock shows the full second, 00:01.
        worlds.Run(1.5);
        Assert.True(view.IsVisible);
        Assert.Equal("00:01", view.TimeText.Value);
        Assert.Equal("2", view.OnlinePlayerText.Value);   // the count is shown doubled
        Assert.InRange(worlds[0].Clock.RealSeconds - helper.SearchingSince!.Value, 1.4, 1.6);
        Assert.Equal(("eu", 2), (helper.Region!.Code, helper.OnlinePlayers));
        // No time runs before the result is read, so the second tap has to be answered at once.
        Assert.False(worlds.In(0, () => MatchEntry.Find(helper, wanted).Result));
        // Calling the helper directly throws, where MatchEntry answers false.
        Assert.Throws<InvalidOperationException>(() => worlds.Await(0, () => helper.Search(wanted)));
        Assert.True(view.IsVisible);

        // The action is called inside the client's world, as a tap would be.
        using (worlds[0].Enter())
            view.CancelAction!();
        worlds.RunUntil(() => first.IsCompleted, seconds: 1);
        Assert.True(first.IsCanceled);
        Assert.False(view.IsVisible);
        Assert.Null(view.CancelAction);
        Assert.Equal("", view.TimeText.Value);
        Assert.Null(helper.SearchingSince);
        worlds.Await(0, () => helper.Search(wanted with { SkipPlayerWait = true }), seconds: 5);
        Assert.True(view.IsVisible);   // the caller goes on into the match
    }

    [Fact]
    public void Who_has_no_region_is_asked_once_and_only_where_there_is_a_choice()
    {
        // Without a saved region the helper has to ask before it searches, so the search view
        // stays hidden.
        worlds.In(0, static () => GameSettingsStore.Instance.Current.RegionCode = null);
        Task closed = worlds.In(0, () => helper.Search(wanted));
        worlds.Run(0.1);
        Assert.True(regions.IsVisible);
        Assert.False(view.IsVisible);
        using (worlds[0].Enter())
            regions.CloseButton.CloseAction!();
        worlds.RunUntil(() => closed.IsCompleted, seconds: 1);
        Assert.True(closed.IsCanceled);

        worlds.Run(0.1);
        Task search = worlds.In(0, () => helper.Search(wanted with { SkipPlayerWait = true }));
        worlds.Run(0.1);
        // The first row in sight is tapped, and its region must then be the saved one.
        using (worlds[0].Enter())
            regions.Owner.GetAllBelow<RegionSelectRow>().First(static row => row.IsVisible).Clicked!();
        worlds.RunUntil(() => search.IsCompleted, seconds: 5);
        Assert.True(search.IsCompletedSuccessfully);
        Assert.Equal("eu", worlds.In(0, static () => GameSettingsStore.Instance.Current.RegionCode));
        Assert.False(regions.IsVisible);

        worlds.In(0, () =>
        {
            helper.Finish();
            // Leaves one region and forgets the choice: the search must take it without asking.
            RegionCatalog.Regions = [RegionCatalog.Regions[0]];
            return GameSettingsStore.Instance.Current.RegionCode = null;
        });
        worlds.Await(0, () => helper.Search(wanted with { SkipPlayerWait = true }), seconds: 5);
        Assert.False(regions.IsVisible);
    }
}
