/*
 * Measures the inventory screen with 3000 owned things. A scene of its own fills an invented
 * profile and catalogue and then builds the menu on them. One world in a hidden window then goes
 * through opening, turning pages, standing still and inspecting. The order matters: each part
 * works on the screen as the one before has left it, and the pages can only be turned once the
 * inventory is open.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.App.MenuGallery;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.Bench.Menu;

/// <summary>The inventory of somebody who owns as much as anybody can.</summary>
static class ThingsBench
{
    const string Scene = "Things bench";
    const float FrameTime = 1f / 60;
    const int Things = 3000;
    /// <summary>
    /// At the twelve views that MeasureOpening expects, 3000 things fill 250 pages, so all of these
    /// exist.
    /// </summary>
    const int Pages = 40;
    const int StillFrames = 300;

    public static Task Measure(FigureReport report)
    {
        GameScenes.Register();
        Scenes.Register(Scene, static _ =>
        {
            int[] skins = [.. SkinFile.Load().Skins.Select(static skin => skin.Id)];
            FoxieMessage profile = InventedProfile.Make();
            ((FoxieMessage)profile[ProfileKeys.Inventory]!)[ProfileKeys.Items] = Enumerable.Range(1, Things).Select(i => new ItemText(i, skins[i % skins.Length], 0).Write()).ToArray();
            InventedServices.For(profile);
            InventedCatalogue.Fill();
            MainScene.Build();
        });
        using var window = new GameWindow("Zandrove", 1280, 720, visible: false);
        using var world = new World(new WorldOptions { RealTime = TimeProvider.System });
        world.Scenes.Load(Scene);
        using World.Scope scope = world.Enter();
        while (!MainController.WhenReady().IsCompleted || MenuWorld.Instance is not { IsSeen: true })
            window.Step(world, FrameTime);
        Run(window, world, 120, null);

        MeasureOpening(report, window, world);
        MeasurePages(report, window, world);
        MeasureStill(report, world);
        MeasureInspecting(report, window, world);
        report.NoteLoadOfMachine();
        return Task.CompletedTask;
    }

    /// <summary>Pictures are there when all cells look as they will a second later.</summary>
    static void MeasureOpening(FigureReport report, GameWindow window, World world)
    {
        var pictures = new List<(double Seconds, Picture Picture)>();
        double start = world.Clock.RealSeconds;
        MainController.Instance!.Open(InventoryController.Instance!).Forget();
        // Sixty frames are one second of the world's time. Each picture is kept with the real time
        // at which it was ready.
        for (int frame = 0; frame < 60; frame++)
        {
            Picture seen = window.StepToPicture(world, FrameTime);
            pictures.Add((world.Clock.RealSeconds - start, seen));
            // The figure is 1 if twelve views exist after the first frame and 2 for any other
            // number; it doesn't count further frames.
            if (frame == 0)
                report.AtMost("frames until the inventory is open", world.FindComponents<InventoryItemView>().Count == 12 ? 1 : 2, "", 1);
        }

        // The last picture serves as the finished one. A match is certain to be found, as the last
        // picture is like itself.
        report.AtMost("until its pictures are there", pictures.First(picture => LooksLike(picture.Picture, pictures[^1].Picture)).Seconds, "s", 0.2);
    }

    static void MeasurePages(FigureReport report, GameWindow window, World world)
    {
        // The 40 frames that turn a page go to turns, the ten after each of them to times. The
        // percentile and the longest frame therefore come from those 400 following frames.
        var times = new FrameTimes();
        var turns = new FrameTimes();
        Action<int> showPage = world.FindComponent<OwnedThingsView>()!.PaginationLayout!.PageSelected!;
        for (int page = 1; page <= Pages; page++)
        {
            // A lambda shares the loop's variable, so it gets a copy that stays at this round's
            // page.
            int turned = page;
            turns.Measure(
                () =>
                {
                    showPage(turned);
                    window.Step(world, FrameTime);
                },
                isCounted: true);
            Run(window, world, 10, times);
        }

        report.AtMost("a frame while pages turn, 99 of 100", times.Clock(0.99), "ms", 30);
        report.Note("the longest", times.Clock(1), "ms");
        report.Note("the main thread's share of a frame that turns a page", turns.MainThread, "ms");
        report.Note("and of others", times.MainThread, "ms");
    }

    static void MeasureStill(FigureReport report, World world)
    {
        // The first 300 frames let the screen settle and aren't counted; the next 300 are.
        Step();
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        Step();
        report.AtMost("memory taken while nothing changes", (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)StillFrames, "B/frame", 0);

        void Step()
        {
            for (int frame = 0; frame < StillFrames; frame++)
            {
                // The world is stepped and its canvases painted without the window, so what the
                // window's own step allocates isn't in the figure.
                world.Step(FrameTime);
                world.Canvases.Paint();
            }
        }
    }

    static void MeasureInspecting(FigureReport report, GameWindow window, World world)
    {
        // One inspection comes before the first reading, so that what is loaded once for the
        // screen isn't charged to the skins.
        Inspect(ZurInventory.Definitions[44001]);
        long before = MemoryNow();
        foreach (SkinDefinition skin in SkinFile.Load().Skins)
            Inspect(ZurInventory.Definitions[skin.Id]);
        report.AtMost("more memory after every skin was inspected", (MemoryNow() - before) / 1e6, "MB", 80);

        void Inspect(InventoryItemDefinition thing)
        {
            InspectController.Instance!.Show(thing);
            Run(window, world, 30, null);
            InspectController.Instance.Close();
            Run(window, world, 5, null);
        }
    }

    static long MemoryNow()
    {
        // The first collection finds objects with finalizers, the wait lets these run, and the
        // second collection takes what they have let go. The working set is that of the whole
        // process, so memory outside the managed heap counts too.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        return Environment.WorkingSet;
    }

    /// <summary>But for a few points: between the cells, one sees the world behind, where something always moves.</summary>
    static bool LooksLike(Picture seen, Picture last)
    {
        const int mostOthers = 10;
        int others = 0;

        // Points of the first row of things, on their pictures.
        for (int x = 130; x < 900; x += 7)
        {
            // Four bytes a point, of which only the first is compared. In a picture 1280 wide, x =
            // 130 gives (130 * 1280 + 130) * 4 = 666120. Both pictures must have the same size.
            // The loop looks at 110 points, so 100 have to agree.
            int at = ((130 * seen.Width) + x) * 4;
            if (Math.Abs(seen.Pixels[at] - last.Pixels[at]) > 8)
                others++;
        }

        return others <= mostOthers;
    }

    static void Run(GameWindow window, World world, int frames, FrameTimes? times)
    {
        for (int frame = 0; frame < frames; frame++)
        {
            if (times == null)
                window.Step(world, FrameTime);
            else
                times.Measure(() => window.Step(world, FrameTime), isCounted: true);
        }
    }
}
