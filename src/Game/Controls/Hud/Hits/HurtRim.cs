using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// Red around the whole picture tells at once that the player is hit. From where, the mark of the shooter tells alone: a stroke at the side of the picture
/// did, too, and for somebody behind them, players had to read three signs.
/// </summary>
sealed class HurtRim
{
    public const float HoldSeconds = 0.1f, FadeSeconds = 0.4f;

    const float Opacity = 0.6f;

    /// <summary>Above, where the scores are, it is thinner.</summary>
    const float Depth = 90, DepthAbove = 56;

    /// <summary>What is fainter isn't seen, and costs as much.</summary>
    const float Faintest = 0.03f;

    static readonly Color Blood = Color.Hex(0xD3201A);

    readonly Image[] sides;

    public HurtRim(SceneObject root)
    {
        // The pictures show the upper and the right side, and are turned over for the others.
        sides =
        [
            Add(Rectangle.Along(Side.Top, DepthAbove), Shades.Below, Vector2.One), Add(Rectangle.Along(Side.Right, Depth), Shades.AtRight, Vector2.One),
            Add(Rectangle.Along(Side.Bottom, Depth, Depth), Shades.Below, new(1, -1)), Add(Rectangle.Along(Side.Left, Depth, Depth), Shades.AtRight, new(-1, 1)),
        ];

        Image Add(Rectangle place, SoftSprite shade, Vector2 scale)
        {
            place.Scale = scale;
            Image side = root.AddImage("Rim", place, shade);
            side.Enabled = false;
            return side;
        }
    }

    /// <summary>How much of a hit's red is left after so many seconds, from 1 to 0.</summary>
    public static float LeftAfter(float seconds) => 1 - Motion.Leave((seconds - HoldSeconds) / FadeSeconds);

    /// <param name="strength">From 0 to 1.</param>
    public void Paint(float strength)
    {
        foreach (Image side in sides)
        {
            side.Enabled = strength > Faintest;
            side.Color = Blood.WithAlpha(Opacity * strength);
        }
    }
}
