using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove;

/// <summary>The dot of one page. That of the open one is longer.</summary>
public sealed class PaginationElement : View
{
    /// <summary>Of a dot with the gap to its neighbours.</summary>
    internal const float Width = 16;
    internal const float Gap = 8;

    const float SelectedWidth = 24 + Gap;

    public Image? Image { get; set; }

    [NotCloned]
    public Action? Clicked { get; set; }

    [NotCloned]
    public bool Selected
    {
        get;
        set
        {
            field = value;
            Image!.Color = value ? Colors.Text : Colors.Text.WithAlpha(0.34f);
            Rectangle.Width = value ? SelectedWidth : Width;
        }
    }

    public override void OnCreated() => this.GetRequiredComponent<Button>().Clicked += () => Clicked?.Invoke();
}
