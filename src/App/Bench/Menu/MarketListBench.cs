using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Marketplace;

namespace Quorvane.Zandrove.App.Bench.Menu;

/// <summary>The market's list while a player narrows it down and sorts it again and again.</summary>
static class MarketListBench
{
    const float FrameTime = 1f / 60;
    const int Rounds = 40;
    const int FramesBetween = 15;

    public static void Measure(FigureReport report)
    {
        AppScenes.Register();
        using var window = new GameWindow("Zandrove", 1280, 720, visible: false);
        using var world = new World(new WorldOptions { RealTime = TimeProvider.System });
        world.Scenes.LoadNow("Gallery Market");
        using World.Scope scope = world.Enter();
        for (int frame = 0; frame < 300; frame++)
            window.Step(world, FrameTime);

        var times = new FrameTimes();
        var changes = new FrameTimes();
        for (int round = 0; round < Rounds; round++)
        {
            int number = round;
            changes.Measure(
                () =>
                {
                    if (number % 2 == 0)
                        FilterController.Instance!.Applied!([new SkinValueFilter((ItemRarity)(1 + (number / 2 % 6)))]);
                    else
                        world.FindComponents<OrderButtonView>()[number / 2 % 2].OnClick();
                    window.Step(world, FrameTime);
                },
                isCounted: true);
            for (int frame = 0; frame < FramesBetween; frame++)
                times.Measure(() => window.Step(world, FrameTime), isCounted: true);
        }

        report.AtMost("the longest frame while the market's list is filtered and sorted", Math.Max(times.Clock(1), changes.Clock(1)), "ms", 30);
        report.Note("the main thread's share of a frame that changes the list", changes.MainThread, "ms");
        report.Note("and of others", times.MainThread, "ms");
    }
}
