using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>Says at the lower edge when players fight again, and counts down to it.</summary>
public sealed class NextLifeView : View
{
    const float Height = 30, Gap = 5;

    Text text = null!;
    Text seconds = null!;

    /// <summary>By the engine's clock; 0 if nothing is counted down.</summary>
    double comesAt;

    /// <summary>From the screen's lower edge to the upper one of what stands there; 0 for nothing.</summary>
    public Func<float> TopOfOthers { get; set; } = static () => 0;

    public static NextLifeView Add(SceneObject parent)
    {
        SceneObject plate = parent.AddPlate("Next life", Rectangle.At(Corner.Bottom, 0, Gap, 0, Height), Colors.Dock, new Edges(14, 0), Space.Small);
        Text text = plate.AddText("Text", Rectangle.Fitted(), "", TextStyles.Row);
        Text seconds = plate.AddText("Seconds", Rectangle.Fitted(), "", TextStyles.HudMedium with { Weight = FontWeight.Bold }, Colors.Accent);
        plate.Active = false;
        return plate.Add(new NextLifeView { text = text, seconds = seconds });
    }

    /// <param name="secondsLeft">To be counted down behind the text; 0 if nobody knows.</param>
    public void Tell(string message, double secondsLeft = 0)
    {
        text.Value = message;
        comesAt = secondsLeft > 0 ? World.Clock.Time + secondsLeft : 0;
        seconds.Owner.Active = comesAt > 0;
        Show();
        Update(0);
    }

    public override void Update(float passed)
    {
        Rectangle.Position = new(0, TopOfOthers() + Gap);
        if (comesAt > 0)
            seconds.Write(Math.Max(1, (int)Math.Ceiling(comesAt - World.Clock.Time)));
    }
}
