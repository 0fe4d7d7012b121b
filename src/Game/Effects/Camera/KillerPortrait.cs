/*
 * Switches off the renderers of fallen bodies, remote players and their weapons when constructed,
 * and remembers them so that Dispose can switch the same ones on again.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Effects;

/// <summary>As long as a camera takes somebody's picture: all others are out of it, also those who have fallen.</summary>
sealed class KillerPortrait : IDisposable
{
    readonly List<Renderer> others = [];

    public KillerPortrait()
    {
        foreach (RagdollController fallen in RagdollManager.Instance.Bodies)
            Hide(fallen.LodGroup.CurrentRenderer);
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            Hide(other.CharacterLodGroup.CurrentRenderer);
            // With no weapon in hand there is nothing to go through, and only the body is hidden.
            foreach (MeshRenderer part in other.Weaponry.CurrentWeapon?.Owner.GetAllBelow<MeshRenderer>() ?? [])
                Hide(part);
        }
    }

    public void Dispose()
    {
        foreach (Renderer renderer in others)
            renderer.Enabled = true;
    }

    void Hide(Renderer renderer)
    {
        // What was off already stays out of the list, or Dispose would show it.
        if (!renderer.Enabled)
            return;
        renderer.Enabled = false;
        others.Add(renderer);
    }
}
