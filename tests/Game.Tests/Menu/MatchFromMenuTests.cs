using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Menu;
using Xunit;

namespace Quorvane.Zandrove.Tests.Menu;

/// <summary>Into a match and back to the menu.</summary>
public sealed class MatchFromMenuTests : IDisposable
{
    readonly RelayWorlds worlds = new(1);

    public MatchFromMenuTests()
    {
        GameScenes.Register();
        worlds.In(0, static () => CoroutineAwaiter.AwaitRoutine(RegionCatalog.SaveSelectedRegion(RegionCatalog.Regions[0])));
        worlds.In(0, static () => World.Current.Scenes.Load(SceneNames.Main));
        worlds.RunUntil(StandsInMenu, seconds: 5);
    }

    public void Dispose() => worlds.Dispose();

    [Fact]
    public void A_press_leads_into_one_match_and_the_menu_tells_why_it_ended()
    {
        for (int visit = 0; visit < 2; visit++)
        {
            Press();
            Press();   // impatient
            worlds.RunUntil(IsPlaying, seconds: 20);
            worlds.Await(0, static () => GameManager.Instance.LeaveAsync(finished: false, "Somebody pulled the plug."));
            worlds.RunUntil(StandsInMenu, seconds: 5);
            worlds.Run(0.1);
            Assert.Single(worlds[0].FindComponents<Text>(), static text => text.Value == "Somebody pulled the plug.");
        }
    }

    [Fact]
    public void Whose_match_is_lost_finds_another_one_without_a_press()
    {
        Press();
        worlds.RunUntil(IsPlaying, seconds: 20);
        string lost = worlds.Client(0).Room!.Name;
        worlds.Relay.Restart();
        worlds.RunUntil(() => worlds.Client(0).Room is { } room && room.Name != lost && IsPlaying(), seconds: 40);
        worlds.Log.TakeErrors("refused to take this player back");
    }

    void Press()
    {
        using World.Scope scope = worlds[0].Enter();
        PlayController.Search(GameModeNames.Deathmatch);
    }

    bool StandsInMenu() => worlds.In(0, static () => MainController.WhenReady().IsCompleted);

    bool IsPlaying() => worlds.In(0, static () => GameController.Instance is { IsStateMachineRunning: true });
}
