namespace Quorvane.Zandrove.Player;

/// <summary>
/// A component of a player that answers to jumps, landings and crouching: on the owner's client at once, on others when the
/// playback comes to that moment.
/// </summary>
public interface MovementEventListener
{
    /// <summary>Once, when the player object is assembled.</summary>
    void BindMovement(MovementController movement);

    void OnJumped();

    /// <param name="airTime">Seconds from the highest point, or from the edge, to the ground.</param>
    void OnLanded(float airTime);

    void OnCrouched();

    void OnStoodUp();
}
