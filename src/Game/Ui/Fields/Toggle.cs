using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove;

/// <summary>Something that is on or off. <see cref="Kit.Parts.AddToggle"/> makes it.</summary>
public sealed class Toggle : Field<bool>
{
    float shown;   // where the knob is on its way, from 0 to 1

    public Image? Ground { get; set; }

    public Image? Edge { get; set; }

    public Image? Knob { get; set; }

    /// <summary>How far the knob moves to either side of the middle.</summary>
    public float Reach { get; set; }

    float Wanted => Value ? 1 : 0;

    public override void OnCreated()
    {
        this.GetRequiredComponent<Button>().Clicked += () => Value = !Value;
        Place(Wanted);
    }

    public override void OnEnabled() => Place(Wanted);

    public override void Update(float seconds)
    {
        if (shown != Wanted)
            Place(shown < Wanted ? Math.Min(1, shown + (seconds / Motion.Answer)) : Math.Max(0, shown - (seconds / Motion.Answer)));
    }

    void Place(float at)
    {
        shown = at;
        Ground!.Color = Color.Blend(Colors.Sunken, Colors.Text, at);
        Edge!.Color = Color.Blend(Colors.Line, Colors.Text, at);
        Knob!.Color = Color.Blend(Colors.TextSoft, Colors.OnText, at);
        Knob.Rectangle.Position = new(float.Lerp(-Reach, Reach, Motion.Move(at)), 0);
    }
}
