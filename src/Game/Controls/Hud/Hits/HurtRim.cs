using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// Red around the picture tells at once that the player is hit, and how hard. Towards the shooter it is dense and everywhere else a breath: even red all
/// round told nobody where to turn.
/// </summary>
sealed class HurtRim
{
    public const float HoldSeconds = 0.1f, FadeSeconds = 0.4f;

    const float Opacity = 0.85f;

    /// <summary>Of a hit's red, what the sides have that look away from the shooter.</summary>
    const float Elsewhere = 0.2f;

    /// <summary>Above, where the scores are, it is thinner.</summary>
    const float Depth = 130, DepthAbove = 80;

    /// <summary>What is fainter isn't seen, and costs as much.</summary>
    const float Faintest = 0.03f;

    static readonly Color Blood = Color.Hex(0xD3201A);

    /// <summary>Clockwise, from the upper one on.</summary>
    readonly Image[] sides;

    readonly float[] strengths = new float[4];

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

    /// <param name="strength">Of a hit, from 0 to 1.</param>
    /// <param name="angle">To the shooter, clockwise from ahead.</param>
    public void Add(float strength, float angle)
    {
        for (int i = 0; i < sides.Length; i++)
        {
            float towards = Math.Max(0, MathF.Cos(angle - (i * MathF.PI / 2)));
            strengths[i] = Math.Max(strengths[i], strength * float.Lerp(Elsewhere, 1, towards * towards));
        }
    }

    /// <summary>All that was added since the last time.</summary>
    public void Paint()
    {
        for (int i = 0; i < sides.Length; i++)
        {
            sides[i].Enabled = strengths[i] > Faintest;
            sides[i].Color = Blood.WithAlpha(Opacity * strengths[i]);
            strengths[i] = 0;
        }
    }
}
