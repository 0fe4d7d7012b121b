using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>A row of a menu.</summary>
public sealed class PopupItemView : View
{
    public Text? Caption { get; set; }

    /// <summary>Between this row and the next.</summary>
    public SceneObject? SplitLine { get; set; }

    [NotCloned]
    public Action? ClickAction { get; set; }

    public override void OnCreated() => this.GetRequiredComponent<Button>().Clicked += () => ClickAction?.Invoke();
}
