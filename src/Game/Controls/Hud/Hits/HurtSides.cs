using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// Tells at once, and from which side, that the player is hit: a stroke along that side of the picture, as short as the blow, and a faint red that
/// stays a little. Corners and scores are clear: in a fight, red lay over the radar and the list of kills for seconds.
/// </summary>
sealed class HurtSides
{
    /// <summary>Above, at the right, below, at the left.</summary>
    public const int Count = 4;

    public const float GlowHoldSeconds = 0.2f, GlowFadeSeconds = 0.4f;

    const float StrokeSeconds = 0.3f;
    const float GlowOpacity = 0.4f, GlowDepth = 90;

    /// <summary>How far the stroke lies from its side. The scores are above it.</summary>
    const float Inset = 20, InsetAbove = 62;

    /// <summary>From the screen's top to below the stroke there.</summary>
    public const float BottomAbove = InsetAbove + 42;

    /// <summary>A scratch draws a thinner stroke than what takes half of a life.</summary>
    const float Thinnest = 0.6f;

    /// <summary>What is fainter isn't seen, and costs as much.</summary>
    const float Faintest = 0.03f;

    static readonly Color Blood = Color.Hex(0xD3201A);

    readonly Image[] strokes = new Image[Count];
    readonly Image?[] glows = new Image?[Count];

    public HurtSides(SceneObject root)
    {
        // None above, where the scores are. Those below and at the left are turned over at their inner side.
        glows[1] = AddGlow(Rectangle.Along(Side.Right, GlowDepth), Shades.AtRight);
        glows[2] = AddGlow(Rectangle.Along(Side.Bottom, GlowDepth, GlowDepth), Shades.Below, new(1, -1));
        glows[3] = AddGlow(Rectangle.Along(Side.Left, GlowDepth, GlowDepth), Shades.AtRight, new(-1, 1));
        Texture picture = HudPictures.Hurt;
        for (int i = 0; i < Count; i++)
        {
            (float x, float y) = MathF.SinCos(i * MathF.PI / 2);
            var anchor = new Vector2(MathF.Round(x) + 1, MathF.Round(y) + 1) / 2;
            strokes[i] = root.AddImage("Edge", new Rectangle
            {
                AnchorMin = anchor, AnchorMax = anchor, Pivot = new(0.5f, 1), Rotation = -90 * i, SizeDelta = new Vector2(picture.Width, picture.Height) / 2,
                Position = new Vector2(-x, -y) * (i == 0 ? InsetAbove : Inset),
            }, picture);
            strokes[i].Enabled = false;
        }

        Image AddGlow(Rectangle place, SoftSprite shade, Vector2? scale = null)
        {
            place.Scale = scale ?? Vector2.One;
            Image glow = root.AddImage("Glow", place, shade);
            glow.Enabled = false;
            return glow;
        }
    }

    /// <summary>How much of a hit's stroke is left after so many seconds, from 1 to 0.</summary>
    public static float StrokeAfter(float seconds) => 1 - Motion.Leave(seconds / StrokeSeconds);

    /// <summary>The same for the red that stays.</summary>
    public static float GlowAfter(float seconds) => 1 - Motion.Leave((seconds - GlowHoldSeconds) / GlowFadeSeconds);

    /// <param name="stroke">From 0 to 1, as is the glow.</param>
    public void Paint(int side, float stroke, float glow)
    {
        strokes[side].Enabled = stroke > Faintest;
        strokes[side].Color = Color.White.WithAlpha(Math.Min(1, 1.5f * stroke));
        strokes[side].Rectangle.Scale = new(1, float.Lerp(Thinnest, 1, stroke));
        if (glows[side] is not { } image)
            return;
        image.Enabled = glow > Faintest;
        image.Color = Blood.WithAlpha(GlowOpacity * glow);
    }
}
