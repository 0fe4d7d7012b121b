using Quorvane.Engine;
using Quorvane.Zandrove.Settings.Video;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>Puts the match's main camera into one player's head.</summary>
public sealed class PlayerMainCamera : Component
{
    public PlayerController? Player { get; private set; }

    public Camera Camera => this.GetRequiredComponent<Camera>();

    /// <summary>Leaves the player whose eyes it was before.</summary>
    public void Attach(PlayerController player, Transform holder)
    {
        Detach();
        Player = player;
        Owner.SetParent(holder.Owner, PoseChange.ResetLocal);
        Owner.GetOrAdd<CameraScopeZoomer>().SetPlayer(player);
        Camera.Grading = VideoSettingsStore.Instance.Get().PostEffects ? Camera.Grading ?? new ColorGrading() : null;
    }

    /// <summary>Stays where it is now.</summary>
    public void Detach()
    {
        if (Player == null)
            return;
        Owner.SetParent(null);
        Owner.Get<CameraScopeZoomer>()?.SetPlayer(null);
        PlayerController left = Player;
        Player = null;
        left.ClearMainCamera();
    }
}
