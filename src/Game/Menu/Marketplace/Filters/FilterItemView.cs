using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>One filter that can be chosen. What is chosen is dark on a light ground.</summary>
public sealed class FilterItemView : View
{
    static readonly Color Plain = Color.Hex(0x050B11, 0.34f);

    public required IMarketplaceFilter Filter { get; init; }

    public required Image Ground { get; init; }

    public required Text Caption { get; init; }

    /// <summary>Takes the colour of the letters; null for none, or one with colours of its own.</summary>
    public Image? Sign { get; init; }

    public Action<IMarketplaceFilter, bool>? Toggled { get; set; }

    public bool IsSelected { get; private set; }

    public override void OnCreated() => this.GetRequiredComponent<Button>().Clicked += OnClick;

    public void OnClick()
    {
        SetSelected(!IsSelected);
        Toggled?.Invoke(Filter, IsSelected);
    }

    /// <summary>Without a word to <see cref="Toggled"/>.</summary>
    public void SetSelected(bool selected)
    {
        IsSelected = selected;
        Ground.Color = selected ? Colors.Text.WithAlpha(0.94f) : Plain;
        Caption.Color = selected ? Colors.OnText : Colors.Text;
        if (Sign != null)
            Sign.Color = Caption.Color;
    }
}
