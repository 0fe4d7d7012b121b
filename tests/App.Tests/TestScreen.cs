using System.Runtime.CompilerServices;
using Quorvane.Engine;
using Quorvane.Zandrove.App.Simulations.Match;
using Xunit;

namespace Quorvane.Zandrove.App.Tests;

/// <summary>A scene in a window of 1280 × 720, and a person with mouse and keyboard. An error in the log fails the test.</summary>
sealed class TestScreen : IDisposable
{
    const float FrameTime = 1 / 60f;

    readonly ErrorLog log = new();
    readonly World.Scope scope;

    /// <param name="language">A player's system speaks it before the game opens.</param>
    public TestScreen(string scene, string language = Localization.DefaultLanguage)
    {
        AppScenes.Register();
        World = new World(new WorldOptions { Log = log, Seed = 3 });
        scope = World.Enter();
        Localization.Language = language;
        World.Drawing.Resize(1280, 720);
        World.Input.Source = Input;
        World.Scenes.LoadNow(scene);
    }

    public World World { get; }

    public ScriptedInput Input { get; } = new();

    public bool Shows(string text) => World.FindComponents<Text>().Exists(t => t.Value == text && t.IsRunning);

    /// <summary>Whether this is written anywhere, and isn't transparent.</summary>
    public bool IsSeen(string text) => World.FindComponents<Text>().Exists(t => t.Value == text && t.IsRunning && IsOpaque(t.Owner));

    /// <summary>The lines of the small menu that is open beside a click; none without one.</summary>
    public string[] Offered => [.. World.FindComponents<PopupItemView>().Where(static line => line.IsRunning).Select(static line => line.Caption!.Value)];

    public void Strike(Key key)
    {
        Input.Press(key);
        Step(1);
        Input.Release(key);
        Step(2);
    }

    /// <summary>Clicks the first visible text that says this.</summary>
    public void Click(string caption)
    {
        Text text = World.FindComponents<Text>().Find(t => t.Value == caption && t.IsRunning)
            ?? throw new InvalidOperationException($"Nothing says \"{caption}\".");
        Click(text.Rectangle);
    }

    /// <summary>Clicks the middle of something, whatever lies above it there.</summary>
    public void Click(Rectangle place)
    {
        Input.MousePosition = place.ToScreen(place.Area.Center);
        Step(1);
        Input.Press();
        Step(1);
        Input.Release();
        Step(2);
    }

    public void Step(int frames)
    {
        for (int i = 0; i < frames; i++)
            World.Step(FrameTime);
    }

    /// <summary>What stands in the way is in the log, mostly: a failure tells it, too.</summary>
    public void Until(Func<bool> condition, float seconds, [CallerArgumentExpression(nameof(condition))] string? awaited = null)
    {
        for (float time = 0; !condition(); time += FrameTime)
        {
            Assert.True(time < seconds, $"Not within {seconds} s: {awaited}\n{string.Join("\n", log.Errors)}");
            Step(1);
        }
    }

    static bool IsOpaque(SceneObject item) =>
        item.Get<CanvasGroup>() is not ({ IsHidden: true } or { Alpha: 0 }) && (item.Parent == null || IsOpaque(item.Parent));

    public void Dispose()
    {
        scope.Dispose();
        World.Dispose();
        Assert.True(log.Errors.Count == 0, string.Join("\n", log.Errors));
    }
}
