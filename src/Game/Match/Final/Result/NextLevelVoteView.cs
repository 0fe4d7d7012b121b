/*
 * Draws one vote mark as a bar that is either empty or full. It starts with a fill of 0, and
 * SetChecked then hands the gliding bar its new value.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>A mark on a level's card that one vote fills.</summary>
public sealed class NextLevelVoteView : View
{
    GlidingBar checkmark = null!;

    public static NextLevelVoteView Add(SceneObject parent)
    {
        SceneObject mark = parent.AddImage("Vote", Rectangle.Sized(0, 0, grow: 1), Shapes.Small, Colors.Chosen).Owner;
        Image filling = mark.AddImage("Checked", Rectangle.Fill(), Shapes.Small);
        (filling.Fill, filling.FillAmount) = (FillMode.FromLeft, 0);
        return mark.Add(new NextLevelVoteView { checkmark = mark.Add(new GlidingBar { Bar = filling }) });
    }

    /// <summary>
    /// Colours only the filling; the ground of the mark keeps its own colour.
    /// </summary>
    public void SetColor(Color color) => checkmark.Bar.Color = color;

    public void SetChecked(bool isChecked) => checkmark.SetValue(isChecked ? 1 : 0);
}
