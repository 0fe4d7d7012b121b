namespace Quorvane.Engine;

/// <summary>
/// Hears of every press of a mouse button. The window library only tells which buttons are down when it looks, once a frame, and a tap on a
/// touchpad may be over by then.
/// </summary>
abstract class ButtonPresses : IDisposable
{
    /// <summary>For this system.</summary>
    public static ButtonPresses Listen() =>
        OperatingSystem.IsWindows() ? new WindowsPresses()
        : OperatingSystem.IsMacOS() ? new MacPresses()
        : new X11Presses();

    /// <summary>Takes the next press since the last look, wherever on the screen it was.</summary>
    public abstract bool TryTake(out MouseButton button);

    /// <summary>Waits for presses that the window has heard of and this hasn't.</summary>
    public virtual void CatchUp()
    {
    }

    public virtual void Dispose()
    {
    }
}
