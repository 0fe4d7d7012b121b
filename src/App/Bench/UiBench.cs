/*
 * Steps and paints the gallery's list scene without a window loop, first while the list scrolls
 * and then while it rests. Run is the common loop of a fixed number of frames; Scroll moves the
 * list in it, and Time wraps such a run and gives milliseconds and bytes for each frame. The order
 * in Measure matters, since each measured run relies on an unmeasured one before it.
 */
using System.Diagnostics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.App.Bench;

/// <summary>What a long list costs: its rows must not grow in number, and a still one must cost nothing.</summary>
static class UiBench
{
    const int Frames = 600;
    const float FrameTime = 1f / 60;

    public static Task Measure(FigureReport report)
    {
        GameScenes.Register();
        using var world = new World();
        using World.Scope scope = world.Enter();
        world.Drawing.Resize(1280, 720);
        world.Scenes.LoadNow("Gallery Lists");
        AvatarImage.Loader = null;   // the gallery paints its pictures itself
        ScrollArea area = world.FindComponent<ScrollArea>()!;
        Scroll(world, area);   // once through, for code that is compiled late and letters that are drawn for the first time

        // Counted after the first pass, when the list has made the rows it needs, so any growth in
        // the second pass is a leak of rows.
        int objects = CountObjects(world);
        var (moving, _) = Time(() => Scroll(world, area));
        report.Note("objects of the screen", objects, "");
        report.AtMost("more of them after 10,000 items went by", CountObjects(world) - objects, "", 0);
        report.AtMost("a frame while the list moves, with its picture", moving, "ms", 1);

        Action stand = () => Run(world, static _ => { });
        // Once unmeasured, so that work left over from scrolling isn't charged to the still list.
        stand();
        var (still, bytes) = Time(stand);
        report.Note("a frame while it stands still", still, "ms");
        report.AtMost("memory taken while it stands still", bytes, "B/frame", 0);
        return Task.CompletedTask;
    }

    /// <summary>
    /// Goes from 1 - 1/600 in the first frame to exactly 0 in the last, so each pass covers the
    /// whole list.
    /// </summary>
    static void Scroll(World world, ScrollArea area) => Run(world, frame => area.VerticalPosition = 1 - ((frame + 1) / (float)Frames));

    static void Run(World world, Action<int> act)
    {
        for (int frame = 0; frame < Frames; frame++)
        {
            act(frame);
            world.Step(FrameTime);
            world.Canvases.Paint();
        }
    }

    /// <summary>
    /// The run must take exactly Frames frames, as both sums are divided by that. Only memory
    /// allocated on the calling thread counts.
    /// </summary>
    static (double Milliseconds, double Bytes) Time(Action run)
    {
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        long start = Stopwatch.GetTimestamp();
        run();
        double milliseconds = Stopwatch.GetElapsedTime(start).TotalMilliseconds / Frames;
        return (milliseconds, (GC.GetAllocatedBytesForCurrentThread() - bytes) / (double)Frames);
    }

    /// <summary>
    /// Counts components, also inactive ones, so rows that are merely hidden can't escape the
    /// count.
    /// </summary>
    static int CountObjects(World world) => world.FindComponents<Component>(includeInactive: true).Count;
}
