namespace Quorvane.Engine;

/// <summary>A rectangle with round corners, in pixels from the upper left corner, outside of which nothing is drawn.</summary>
readonly record struct RoundMask(float CenterX, float CenterY, float HalfWidth, float HalfHeight, float Radius)
{
    public const int MostParts = 3 * ((2 * MostSteps) + 1);

    const int MostSteps = 8;

    /// <summary>Pixels. A corner with so large a radius takes one strip more.</summary>
    const float StepRadius = 12;

    /// <summary>Whether each pixel of an area is shown as it is.</summary>
    public bool LeavesWhole(in PixelArea pixels)
    {
        float inset = InsetAt(0.5f + MathF.Min(pixels.Top - CenterY, CenterY - pixels.Bottom) + HalfHeight, Radius - 0.5f);
        return pixels.Left + 0.5f >= CenterX - HalfWidth + inset && pixels.Right - 0.5f <= CenterX + HalfWidth - inset;
    }

    /// <summary>
    /// Cuts the shape into strips from top to bottom, and both ends off each: only there, pixels need the program that cuts out the shape, which is
    /// dearer for each of them. The ends come first.
    /// </summary>
    /// <returns>How many parts there are.</returns>
    public int Cut(Span<Part> parts)
    {
        int count = 0;
        foreach (bool isWhole in (ReadOnlySpan<bool>)[false, true])
        {
            int steps = Math.Clamp((int)(Radius / StepRadius), 1, MostSteps);
            float first = MathF.Floor(CenterY - HalfHeight), end = MathF.Ceiling(CenterY + HalfHeight), middle = MathF.Round(CenterY), top = first;
            for (int i = 1; i <= (2 * steps) + 1; i++)
            {
                float height = MathF.Ceiling(Radius * (1 - MathF.Cos(Math.Min(i, (2 * steps) + 1 - i) * MathF.PI / 2 / steps)));
                float bottom = i <= steps ? MathF.Min(first + height, middle) : MathF.Max(end - height, middle);
                if (bottom > top)
                    Add(new PixelArea(CenterX - HalfWidth, top, CenterX + HalfWidth, bottom), isWhole, parts, ref count);
                top = bottom;
            }
        }

        return count;
    }

    void Add(in PixelArea strip, bool isWhole, Span<Part> parts, ref int count)
    {
        // By the rows of pixels that are farthest from the shape's middle and nearest to it.
        float upper = strip.Top + 0.5f - CenterY, lower = CenterY - strip.Bottom + 0.5f;
        float whole = InsetAt(HalfHeight + MathF.Min(upper, lower), Radius - 0.5f) - 0.5f;
        float any = InsetAt(HalfHeight - MathF.Max(upper, lower), Radius + 0.5f) - 0.5f;
        PixelArea inside = strip with { Left = MathF.Ceiling(strip.Left + whole), Right = MathF.Floor(strip.Right - whole) };
        PixelArea outside = strip with { Left = MathF.Floor(strip.Left + any), Right = MathF.Ceiling(strip.Right - any) };
        if (isWhole && !inside.IsEmpty)
        {
            parts[count++] = new Part(inside, true);
        }
        else if (!isWhole && inside.IsEmpty)
        {
            parts[count++] = new Part(outside, false);
        }
        else if (!isWhole)
        {
            parts[count++] = new Part(outside with { Right = inside.Left }, false);
            parts[count++] = new Part(outside with { Left = inside.Right }, false);
        }
    }

    /// <summary>How far inwards the bow of a corner is, so far from the upper or lower edge, if it had another radius around the same point.</summary>
    float InsetAt(float height, float radius)
    {
        float up = MathF.Max(Radius - height, 0);
        return up > radius ? float.PositiveInfinity : Radius - MathF.Sqrt((radius * radius) - (up * up));
    }

    /// <param name="Area">Whole pixels.</param>
    /// <param name="IsWhole">They are shown as they are, without the mask.</param>
    public readonly record struct Part(PixelArea Area, bool IsWhole);
}
