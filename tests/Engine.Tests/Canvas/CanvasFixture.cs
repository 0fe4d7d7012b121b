/*
 * Sets up what the canvas tests share: a world, a root object with a Canvas, and scripted input.
 * Tests add objects below Root, and Click, Drag and Press play input by changing it and stepping
 * the world in turn. Every test that uses the fixture must dispose of it, which also checks that
 * nothing was logged.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Canvases;

/// <summary>A world of 1000 × 500 pixels with one canvas in which a unit is a pixel, and input that the test makes.</summary>
sealed class CanvasFixture : IDisposable
{
    readonly TestWorld test = new();

    /// <summary>
    /// The fields and Input are set before this body runs, so the world exists when Root is made.
    /// With 2 pixels per unit the drawing has 2000 × 1000 pixels and the canvas still 1000 × 500
    /// units.
    /// </summary>
    public CanvasFixture(float pixelsPerUnit = 1)
    {
        test.World.Drawing.Resize((int)(1000 * pixelsPerUnit), (int)(500 * pixelsPerUnit));
        test.World.Input.Source = Input;
        Root = new SceneObject("Canvas");
        Canvas = Root.Add(new Canvas { ReferenceSize = new Vector2(1000, 500) });
    }

    public SceneObject Root { get; }

    public Canvas Canvas { get; }

    public World World => test.World;

    public ListLogger Log => test.Log;

    public ScriptedInput Input { get; } = new();

    public SceneObject Add(string name, Rectangle place, SceneObject? parent = null) => new SceneObject(name, parent ?? Root).With(place);

    public void Step(int frames = 1) => test.Step(frames);

    /// <summary>
    /// Press and release each get a frame of their own; without the step between them no frame
    /// would see the button down.
    /// </summary>
    public void Click(float x, float y)
    {
        Input.MousePosition = new Vector2(x, y);
        Input.Press();
        Step();
        Input.Release();
        Step();
    }

    public void Drag(Vector2 from, Vector2 to)
    {
        Input.MousePosition = from;
        Input.Press();
        Step();
        // Moves in quarters of the way, so the drag passes through places in between and ends
        // exactly at its goal. With press and release it takes six frames.
        for (int i = 1; i <= 4; i++)
        {
            Input.MousePosition = Vector2.Lerp(from, to, i / 4f);
            Step();
        }

        Input.Release();
        Step();
    }

    /// <summary>
    /// All keys go down in the same frame, so several of them work as a combination.
    /// </summary>
    public void Press(params Key[] keys)
    {
        foreach (Key key in keys)
            Input.Press(key);
        Step();
        foreach (Key key in keys)
            Input.Release(key);
        Step();
    }

    public void Dispose()
    {
        // A test fails here if anything was logged, even when its own checks passed.
        Assert.Empty(Log.Lines);
        test.Dispose();
    }
}
