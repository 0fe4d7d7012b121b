namespace Quorvane.Zandrove.Player;

/// <summary>Hears each foot of the player touch the ground while they walk.</summary>
public interface FootstepListener
{
    void OnFootstepA();

    /// <summary>The other foot.</summary>
    void OnFootstepB();
}
