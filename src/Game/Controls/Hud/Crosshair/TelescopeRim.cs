using Quorvane.Engine;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// The rim of the view through a telescope. Inside of it, the picture is clear, and in the corners black: where the processor draws, its pixels made a
/// look through a telescope half as dear again as any other. So only the rim itself is drawn out of it.
/// </summary>
sealed class TelescopeRim : Graphic
{
    /// <summary>Of the rim, as shares of half the picture.</summary>
    const float Inside = 0.79f * ScopeOverlay.PictureShare, Outside = 1.01f * ScopeOverlay.PictureShare;

    const int Rows = 24;

    protected override void Paint(Painter painter)
    {
        for (int row = 0; row < Rows; row++)
        {
            float bottom = (2f * row / Rows) - 1, top = (2f * (row + 1) / Rows) - 1;
            float nearest = MathF.Min(MathF.Abs(bottom), MathF.Abs(top)), farthest = MathF.Max(MathF.Abs(bottom), MathF.Abs(top));
            float clear = HalfWidth(Inside, farthest), end = HalfWidth(Outside, nearest);
            Show(-end, -clear);
            Show(clear, end);
            Blacken(-1, -end);
            Blacken(end, 1);

            void Show(float left, float right) => painter.Picture(HudPictures.Telescope, Place(left, right),
                new Area((left + 1) / 2, (bottom + 1) / 2, (right - left) / 2, (top - bottom) / 2), ShownColor);

            void Blacken(float left, float right) => painter.Fill(Place(left, right), ScopeOverlay.Black);

            Area Place(float left, float right)
            {
                Area all = Rectangle.Area;
                return new Area(all.Center.X + (left * all.Width / 2), all.Center.Y + (bottom * all.Height / 2), (right - left) * all.Width / 2, (top - bottom) * all.Height / 2);
            }
        }
    }

    /// <summary>Of a circle at some height over its middle.</summary>
    static float HalfWidth(float radius, float height) => height < radius ? MathF.Sqrt((radius * radius) - (height * height)) : 0;
}
