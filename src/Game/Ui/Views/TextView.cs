using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>A view that is one text: its own, or the first one below it.</summary>
public class TextView : View
{
    public Text Element
    {
        get => field ??= this.GetRequiredComponentInChildren<Text>(includeInactive: true);
        set;
    }

    public string Text => Element.Value;

    [NotCloned]
    public Color Color
    {
        get => Element.Color;
        set => Element.Color = value;
    }

    public void SetText(string text) => Element.Value = text;
}
