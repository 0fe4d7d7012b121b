using Microsoft.Extensions.Logging;

namespace Quorvane.Engine;

/// <summary>
/// One running game: everything that changes belongs to it. Many worlds fit into one process, each stepped by a host,
/// side by side on one thread or on several.
/// </summary>
public sealed partial class World : IDisposable
{
    [ThreadStatic]
    static World? current;

    readonly List<(FrameStage Stage, Action<float> Turn)> turns = [];
    object?[] slots = new object?[64];
    float physicsDebt;

    public World(WorldOptions? options = null)
    {
        options ??= new WorldOptions();
        Options = options;
        Log = new WorldLog(options.Log);
        Clock = new WorldClock(options);
        Random = new WorldRandom(options.Seed);
        MainThread = new MainThread(this);
        Background = new Background(options.RealTime == null);
        Steps = new StepLists(this);
        Routines = new RoutineList(this);
        Scenes = new SceneSet(this);
    }

    /// <summary>The world whose code runs on this thread. Throws where there is none: hand workers what they need.</summary>
    public static World Current => current ?? throw new InvalidOperationException(
        "No world is current on this thread. Game code runs on a world's main thread; post to World.MainThread from others.");

    /// <summary>The current world, or null on a thread that has none.</summary>
    public static World? TryCurrent => current;

    public WorldOptions Options { get; }

    /// <summary>Writes a fault that comes back in every frame once, and then counts it.</summary>
    public ILogger Log { get; }

    public WorldClock Clock { get; }

    public WorldRandom Random { get; }

    public MainThread MainThread { get; }

    public Background Background { get; }

    public SceneSet Scenes { get; }

    /// <summary>True once the world was disposed of or asked to end; its host steps it no more.</summary>
    public bool HasEnded { get; private set; }

    internal StepLists Steps { get; }

    internal RoutineList Routines { get; }

    /// <summary>Makes this world current on this thread until the result is disposed of.</summary>
    public Scope Enter() => new(this);

    internal static Scope EnterNone() => new(null);

    /// <summary>Gives a part of the engine its turn in every frame, after those that were added before for the same stage.</summary>
    public void AddTurn(FrameStage stage, Action<float> turn) => turns.Add((stage, turn));

    /// <summary>Runs one frame that took the given real time in seconds.</summary>
    public void Step(float seconds)
    {
        using Scope scope = Enter();

        Clock.BeginFrame(seconds);
        float time = Clock.FrameTime;

        TakeTurns(FrameStage.Input, time);
        TakeTurns(FrameStage.Receive, time);
        MainThread.Drain();

        StepPhysics(time);

        Steps.Frame.Run(time);
        Routines.Resume();
        TakeTurns(FrameStage.Animate, time);
        Steps.Late.Run(time);
        MainThread.Drain();

        TakeTurns(FrameStage.BeforeDraw, time);
        TakeTurns(FrameStage.Send, time);
        TakeTurns(FrameStage.Draw, time);

        DestroyMarked();
        Scenes.FinishRequests();
    }

    /// <summary>Tells every component that the program was suspended, or goes on. Losing the focus is neither.</summary>
    public void SetPaused(bool paused)
    {
        using Scope scope = Enter();
        foreach (SceneObject item in Scenes.AllObjects())
        {
            if (item.ActiveInHierarchy)
                item.TellPaused(paused);
        }
    }

    /// <summary>Asks the host to step this world no more.</summary>
    public void End() => HasEnded = true;

    /// <summary>Destroys everything in the world.</summary>
    public void Dispose()
    {
        using Scope scope = Enter();
        HasEnded = true;
        Scenes.DestroyAll();
        Disposing?.Invoke();
        Disposing = null;
    }

    /// <summary>Raised after all objects are gone, for parts of the engine that hold something outside this process's memory.</summary>
    public event Action? Disposing;

    internal ref object? SlotPlace(int number)
    {
        if (number >= slots.Length)
            Array.Resize(ref slots, Math.Max(number + 1, slots.Length * 2));
        return ref slots[number];
    }

    void StepPhysics(float time)
    {
        float length = Options.PhysicsStep;
        physicsDebt += time;
        while (physicsDebt >= length)
        {
            physicsDebt -= length;
            TakeTurns(FrameStage.PhysicsStep, length);
            Steps.Fixed.Run(length);
        }
    }

    void TakeTurns(FrameStage stage, float time)
    {
        for (int i = 0; i < turns.Count; i++)
        {
            var (when, turn) = turns[i];
            if (when != stage)
                continue;
            try
            {
                turn(time);
            }
            catch (Exception e)
            {
                Log.LogError(e, "{Stage} failed", stage);
            }
        }
    }

    /// <summary>Ends a stay in a world; see <see cref="Enter"/>.</summary>
    public readonly struct Scope : IDisposable
    {
        readonly World? before;
        readonly SynchronizationContext? contextBefore;

        internal Scope(World? world)
        {
            before = current;
            contextBefore = SynchronizationContext.Current;
            current = world;
            SynchronizationContext.SetSynchronizationContext(world?.MainThread);
        }

        public void Dispose()
        {
            current = before;
            SynchronizationContext.SetSynchronizationContext(contextBefore);
        }
    }
}
