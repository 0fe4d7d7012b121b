namespace Quorvane.Engine;

/// <summary>What one world shows: its cameras and everything that they may see, then the canvases over it.</summary>
public sealed class WorldDrawing
{
    internal WorldDrawing(World world) => world.AddTurn(FrameStage.Draw, Draw);

    /// <summary>The picture's size in pixels. Without a window it keeps the size that was set last.</summary>
    public int Width { get; private set; } = 1280;

    public int Height { get; private set; } = 720;

    internal List<Renderer> Renderers { get; } = [];

    /// <summary>Where this frame is drawn, or null when nobody looks.</summary>
    internal Graphics? Output { get; set; }

    /// <summary>
    /// Draws the canvases. Called last in a frame that is shown, with the screen as target, blending on and no depth test.
    /// </summary>
    internal Action<Graphics>? PaintCanvases { get; set; }

    /// <summary>Sets the picture's size. The window does it in each frame; a host without a window may do it to lay out canvases.</summary>
    public void Resize(int width, int height)
    {
        Width = Math.Max(1, width);
        Height = Math.Max(1, height);
    }

    void Draw(float seconds)
    {
        if (Output is not { } graphics)
            return;
        graphics.BeginOverlay();
        PaintCanvases?.Invoke(graphics);
    }
}
