/*
 * Lays slanted stripes under a mask and slides them together by moving the object that holds them.
 * The shift comes from the clock and starts again after exactly one distance between stripes,
 * where the pattern looks the same.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Menu;

/// <summary>Slanted stripes that run to the right: something goes on.</summary>
public sealed class MovingStripes : Component
{
    const float StripeWidth = 36;
    const float Step = 2 * StripeWidth;
    const float UnitsPerSecond = 30;
    const float Slant = 25;

    Rectangle stripes = null!;

    public static void Add(SceneObject parent, float width, float height)
    {
        SceneObject item = parent.AddElement("Stripes", Rectangle.Fill());
        item.Add(new Mask());
        SceneObject moving = item.AddElement("Moving", Rectangle.Fill());
        // Measured square to the stripes the step is 72; at a slant of 25 degrees that is 72 /
        // 0.906, about 79.4, along the horizontal.
        float across = Step / MathF.Cos(float.DegreesToRadians(Slant));
        for (float x = -2 * across; x < width + across; x += across)
        {
            Rectangle place = Rectangle.At(Corner.Left, x, 0, StripeWidth, 2 * height);
            place.Rotation = -Slant;
            moving.AddImage("Stripe", place, null, Color.White.WithAlpha(0.16f));
        }

        item.Add(new MovingStripes { stripes = moving.Require<Rectangle>() });
    }

    public override void Update(float seconds)
    {
        // Must equal the distance in Add, or the stripes would jump at each return.
        float across = Step / MathF.Cos(float.DegreesToRadians(Slant));
        stripes.Position = stripes.Position with { X = (float)(World.Clock.RealSeconds * UnitsPerSecond % across) };
    }
}
