/*
 * Asks the bomb manager at each view update whether this player carries the bomb and stands in a
 * site, then hides or recolours its dock field accordingly.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Match;

/// <summary>Tells the player that they carry the bomb, and that they may plant it here.</summary>
public sealed class BombOwnerIndicator : HudComponentView
{
    Image field = null!;
    Image icon = null!;
    bool isInSite;

    public static BombOwnerIndicator Add(SceneObject dock)
    {
        Image field = dock.AddDockField("Bomb", 60);
        Image icon = field.Owner.AddImage("Icon", Rectangle.At(Corner.Center, 0, 0, 30, 30), Icons.Bomb, Colors.Text);
        field.Owner.Active = false;
        return field.Owner.Add(new BombOwnerIndicator { field = field, icon = icon });
    }

    public override void SetPlayer(PlayerController? player)
    {
        // UpdateView needs a player, so the field has to be hidden here once there is none.
        if (player == null)
            Hide();
    }

    public override void UpdateView(PlayerController player)
    {
        if (!BombManager.Exists || !BombManager.Instance.IsBomberView(player.NetView))
            Hide();
        else
            ShowBomb(BombManager.Instance.IsInBombSite(player.Transform));
    }

    /// <param name="inSite">It can be planted where its carrier is.</param>
    public void ShowBomb(bool inSite)
    {
        // Repeated updates end here, or the pulse would start again each time; a hidden field goes
        // on, since isInSite may be stale from its last showing.
        if (IsVisible && inSite == isInSite)
            return;
        Show();
        isInSite = inSite;
        field.Color = inSite ? Colors.Accent : Color.Clear;
        icon.Color = inSite ? Colors.OnAccent : Colors.Text;
        // Leaving the site only changes the colours.
        if (inSite)
            icon.Owner.GetOrAdd<Pulse>().Scale(1.4f, 1, Motion.Announce, Motion.Pop);
    }
}
