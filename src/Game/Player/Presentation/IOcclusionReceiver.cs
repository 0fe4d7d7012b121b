namespace Quorvane.Zandrove.Player;

/// <summary>Hears when its object comes into sight of the main camera, and when it is hidden.</summary>
public interface IOcclusionReceiver
{
    void OnOcclusionBecameVisible();

    /// <summary>After all receivers of the object know that it is visible.</summary>
    void OnOcclusionPostBecameVisible()
    {
    }

    void OnOcclusionBecameInvisible();
}
