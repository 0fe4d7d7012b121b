using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Match;

/// <summary>One mark on the radar.</summary>
public sealed class BalloonView : View
{
    public Image Image => field ??= this.GetRequiredComponent<Image>();

    /// <summary>Its place is counted from the parent's middle.</summary>
    public static BalloonView Add(SceneObject parent, string name) => parent.AddImage(name, new Rectangle()).Owner.Add(new BalloonView());

    /// <param name="turn">Degrees, counter-clockwise.</param>
    public void SetMark(Sprite sprite, Color color, Vector2 place, float turn, float size)
    {
        Image.Sprite = sprite;
        Image.Color = color;
        Rectangle.Position = place;
        Rectangle.Rotation = turn;
        Rectangle.SizeDelta = new Vector2(size);
    }
}
