using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>A view that is one text: its own, or the first one below it.</summary>
public class TextView : View
{
    public Text Element
    {
        get => field ??= Owner.GetBelow<Text>(includeInactive: true) ?? throw new MissingComponentException(Owner, typeof(Text));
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
