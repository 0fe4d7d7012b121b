namespace Quorvane.Engine;

/// <summary>The picture that a world draws into, in pixels. A world without a window has one too, so that its screens have a layout.</summary>
public sealed class Screen
{
    public int Width { get; private set; } = 1280;

    public int Height { get; private set; } = 720;

    /// <summary>The window, or whoever hosts the world, calls this when the size changes.</summary>
    public void Resize(int width, int height)
    {
        Width = Math.Max(1, width);
        Height = Math.Max(1, height);
    }
}

public sealed partial class World
{
    public Screen Screen { get; } = new();
}
