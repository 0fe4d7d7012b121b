using System.Numerics;
using System.Runtime.CompilerServices;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Xunit;

namespace Quorvane.Zandrove.Tests.Ui;

/// <summary>One canvas in a window that the test sizes, and a player who clicks and types.</summary>
sealed class UiFixture : IDisposable
{
    readonly TestWorld test;

    public UiFixture(int width = 1280, int height = 720, PlatformKind platform = PlatformKind.Desktop)
    {
        test = new TestWorld(new WorldOptions { Platform = platform });
        World.Drawing.Resize(width, height);
        World.Input.Source = Input;
        Root = new SceneObject("Canvas");
        Canvas = Root.Add(new Canvas());
    }

    public SceneObject Root { get; }

    public Canvas Canvas { get; }

    public World World => test.World;

    public ListLogger Log => test.Log;

    public ScriptedInput Input { get; } = new();

    public void Step(int frames = 1) => test.Step(frames);

    public void Run(float seconds) => test.Step((int)MathF.Ceiling(seconds * 60));

    /// <summary>Steps until a condition holds, for two seconds of the game at most.</summary>
    public void Until(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string? awaited = null)
    {
        for (int frame = 0; !condition(); frame++)
        {
            Assert.True(frame < 120, $"Not within two seconds: {awaited}");
            if (frame > 30)
                Thread.Sleep(20);   // what other threads do for the game takes real time, and more of it on a busy machine
            Step();
        }
    }

    public void Click(Vector2 pixels)
    {
        Input.MousePosition = pixels;
        Step();
        Input.Press();
        Step();
        Input.Release();
        Step();
    }

    /// <summary>Clicks the middle of an object, whatever lies above it there.</summary>
    public void Click(SceneObject target) => Click(PlaceOf(target.Require<Rectangle>()));

    /// <summary>Clicks the visible button with this caption.</summary>
    public void Click(string caption) => Click(ButtonNamed(caption).Owner);

    public void Drag(Vector2 from, Vector2 to)
    {
        Input.MousePosition = from;
        Step();
        Input.Press();
        Step();
        for (int i = 1; i <= 10; i++)
        {
            Input.MousePosition = Vector2.Lerp(from, to, i / 10f);
            Step();
        }

        Input.Release();
        Step();
    }

    /// <summary>The middle of an element, in pixels of the window.</summary>
    public static Vector2 PlaceOf(Rectangle element) => element.ToScreen(element.Area.Center);

    public Button ButtonNamed(string caption) =>
        World.FindComponents<Button>().FindLast(b => b.Owner.GetBelow<Text>()?.Value == caption)
        ?? throw new InvalidOperationException($"No button says \"{caption}\".");

    public bool Shows(string text) => World.FindComponents<Text>().Exists(t => t.Value == text);

    public void Press(Key key)
    {
        Input.Press(key);
        Step();
        Input.Release(key);
        Step();
    }

    public void Dispose() => test.Dispose();
}
