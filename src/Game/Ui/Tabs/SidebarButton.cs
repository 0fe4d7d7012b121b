using Quorvane.Engine;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove;

/// <summary>One of the menu's places. See <see cref="Kit.Parts.AddPlace"/>.</summary>
public sealed class SidebarButton : TabButton
{
    public const float Width = 84;
    public const float Height = 76;

    /// <summary>Shown while the place is open, as is the bar at its edge.</summary>
    public Image? Ground { get; set; }

    public Image? Bar { get; set; }

    public Image? Sign { get; set; }

    public Text? Caption { get; set; }

    public AvatarImage? Face { get; set; }

    /// <summary>Its parent is the pill.</summary>
    public Text? NotificationCountText { get; set; }

    public SceneObject? Search { get; set; }

    public Text? SearchTime { get; set; }

    public Text? SearchCaption { get; set; }

    public override Button Button => this.GetRequiredComponent<Button>();

    public override void SetSelected(bool selected)
    {
        Ground!.Enabled = Bar!.Enabled = selected;
        Sign!.Color = Caption!.Color = selected ? Colors.Text : Colors.TextSoft;
    }

    public override void SetNotificationCount(int count)
    {
        NotificationCountText!.Owner.Parent!.Active = count > 0;
        NotificationCountText.Write(count);
    }

    /// <summary>Counts in the accent colour over the place while a search goes on. May be called in every frame.</summary>
    /// <param name="caption">What goes on.</param>
    public void ShowSearch(double seconds, string caption)
    {
        Search!.Active = true;
        SearchTime!.WriteMinutesSeconds(seconds);
        SearchCaption!.Value = caption;
    }

    public void HideSearch() => Search!.Active = false;

    /// <summary>A player's face in the place of the icon.</summary>
    public void ShowFace(VornPlayer player)
    {
        Sign!.Owner.Active = false;
        Face!.Owner.Parent!.Active = true;
        Face.ShowAvatar(player);
    }
}
