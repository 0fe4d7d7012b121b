namespace Quorvane.Engine;

/// <summary>Where a world's input comes from: the window, or a script.</summary>
public interface IInputSource
{
    /// <summary>Text that was copied, here or in another program.</summary>
    string Clipboard { get; set; }

    /// <summary>Fills in the state of all devices, once a frame.</summary>
    void Read(InputState state);

    /// <summary>Hides the cursor and keeps it in the window, so that the mouse can turn for ever.</summary>
    void CaptureCursor(bool captured);
}
