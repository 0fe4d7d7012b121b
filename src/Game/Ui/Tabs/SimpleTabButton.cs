using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove;

/// <summary>A tab whose caption changes its colour when it is selected.</summary>
public sealed class SimpleTabButton : TabButton
{
    public Text? Text { get; set; }

    /// <summary>Shown while the tab is selected.</summary>
    public SceneObject? Mark { get; set; }

    public Color SelectedColor { get; set; } = Colors.Text;

    public Color UnselectedColor { get; set; } = Colors.TextCalm;

    /// <summary>Its parent is the badge.</summary>
    public Text? NotificationCountText { get; set; }

    /// <summary>A badge without a number.</summary>
    public SceneObject? Badge { get; set; }

    public override Button Button => this.GetRequiredComponent<Button>();

    public override void SetSelected(bool selected)
    {
        if (Text != null)
            Text.Color = selected ? SelectedColor : UnselectedColor;
        if (Mark != null)
            Mark.Active = selected;
    }

    public override void SetNotificationCount(int count)
    {
        if (NotificationCountText == null)
            return;
        NotificationCountText.Owner.Parent!.Active = count > 0;
        NotificationCountText.Write(count);
    }

    public override void SetBadge(bool visible)
    {
        if (Badge != null)
            Badge.Active = visible;
    }
}
