namespace Quorvane.Zandrove.Player;

/// <summary>A component of the player that bends bones, or reads animator states, after the animator.</summary>
public interface BodyAnimListener
{
    /// <summary>In each frame in which the player is visible, when the animator has posed them.</summary>
    void OnBodyAnimLateFrame()
    {
    }

    /// <summary>The layer states of this frame are in place.</summary>
    void OnBodyAnimStatesReady()
    {
    }
}
