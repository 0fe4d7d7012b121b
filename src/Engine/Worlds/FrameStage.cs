namespace Quorvane.Engine;

/// <summary>
/// Where a part of the engine, the relay client for example, takes its turn in a frame. Between these stages run the
/// components' steps, routines and posted work, in the order that <see cref="World.Step"/> shows.
/// </summary>
public enum FrameStage
{
    /// <summary>Keyboard, mouse and touches are read.</summary>
    Input,

    /// <summary>Messages that came over the network are delivered.</summary>
    Receive,

    /// <summary>Rigid bodies move and triggers are noticed. Runs for each physics step, with its fixed length.</summary>
    PhysicsStep,

    /// <summary>Animators work out their poses.</summary>
    Animate,

    /// <summary>Cameras and occlusion: the last changes before drawing.</summary>
    BeforeDraw,

    /// <summary>State streams are written and messages leave.</summary>
    Send,

    /// <summary>Canvases are laid out and the picture is drawn.</summary>
    Draw,
}
