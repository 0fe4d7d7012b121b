namespace Quorvane.Zandrove.Player;

/// <summary>A component of the player that follows the aimed pose, after the bones have been turned in a frame.</summary>
public interface AimListener
{
    void OnFirstPersonAimApplied()
    {
    }

    void OnThirdPersonAimApplied()
    {
    }
}
