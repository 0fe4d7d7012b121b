/*
 * Draws a share as an arc over a full, fainter circle, with a text in the middle and perhaps a
 * caption. Add works out the layout once from the size of the place, and Show sets arc and text
 * independently, so the text need not be the share.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Profile;

/// <summary>A share as a ring, with its number inside.</summary>
public sealed class StatRing : View
{
    Image ring = null!;
    Text number = null!;

    /// <param name="place">A square.</param>
    /// <param name="pen">How thick the ring is.</param>
    /// <param name="caption">Below the number.</param>
    public static StatRing Add(SceneObject parent, Rectangle place, float pen, Func<string>? caption = null)
    {
        const float captionHeight = 16;
        // Works only for a place with a fixed size, since SizeDelta of a stretched one is not its
        // height.
        float size = place.SizeDelta.Y;
        SceneObject item = parent.AddElement("Ring", place);
        // A radius far above half of the side makes the square a circle.
        var shape = new RoundedShape(10000, outline: pen);
        item.AddImage("Way", Rectangle.Fill(), shape, Colors.Line);
        Image ring = item.AddImage("Share", Rectangle.Fill(), shape, Colors.Text);
        ring.Fill = FillMode.Clockwise;
        float numberHeight = size * 0.28f;
        // Centres number and caption as one block. For 148 with a caption: (148 − 41.44 − 16) / 2
        // = 45.28 above the number.
        float top = (size - numberHeight - (caption == null ? 0 : captionHeight)) / 2;
        Text number = item.AddText("Number", Rectangle.Along(Side.Top, numberHeight, top), "", new TextStyle(size / 4, FontWeight.Bold, 1.1f, -0.02f, EvenDigits: true), null, Corner.Center);
        if (caption != null)
            item.AddText("Caption", Rectangle.Along(Side.Top, captionHeight, top + numberHeight), caption, TextStyles.Small with { Weight = FontWeight.SemiBold }, Colors.TextSoft, Corner.Center);
        return item.Add(new StatRing { ring = ring, number = number });
    }

    /// <param name="share">From 0 to 1.</param>
    public void Show(float share, string text)
    {
        ring.FillAmount = share;
        number.Value = text;
    }
}
