namespace Quorvane.Engine;

/// <summary>What one world shows: its cameras and everything that they may see, then the canvases over it.</summary>
public sealed class WorldDrawing
{
    internal WorldDrawing(World world) => world.AddTurn(FrameStage.Draw, Draw);

    internal List<Renderer> Renderers { get; } = [];

    /// <summary>Where this frame is drawn, or null when nobody looks.</summary>
    internal Graphics? Output { get; set; }

    /// <summary>
    /// Draws the canvases. Called last in a frame that is shown, with the screen as target, blending on and no depth test.
    /// </summary>
    internal Action<Graphics>? PaintCanvases { get; set; }

    void Draw(float seconds)
    {
        if (Output is not { } graphics)
            return;
        graphics.BeginOverlay();
        PaintCanvases?.Invoke(graphics);
    }
}
