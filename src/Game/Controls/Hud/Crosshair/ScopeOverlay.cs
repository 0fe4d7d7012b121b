using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>The view through a telescope. One sees its cross double while the shot would stray.</summary>
sealed class ScopeOverlay : View
{
    /// <summary>Of the glass. Beyond it, the picture is black.</summary>
    public const float Radius = 338;

    /// <summary>The view's radius as a part of half the picture.</summary>
    public const float PictureShare = 0.97f;

    /// <summary>From here outwards the lines are thick.</summary>
    const float FineRadius = 150;

    /// <summary>Degrees of spread at which the two crosses are farthest apart.</summary>
    const float FullSpread = 4;

    /// <summary>How far each of them is from the middle then.</summary>
    const float FarthestOff = 9;

    public static readonly Color Black = Color.Hex(0x05080C);

    readonly List<Image> marks = [];
    readonly List<(Image Line, Vector2 Way)> cross = [];

    public static ScopeOverlay Add(SceneObject parent)
    {
        const float half = Radius / PictureShare;
        SceneObject root = parent.AddElement("Scope", Rectangle.Fill());
        var view = new ScopeOverlay();
        root.AddElement("View", Rectangle.At(Corner.Center, 0, 0, 2 * half, 2 * half)).Add(new TelescopeRim { TakesPointer = false });
        AddBeside(new(0, 0), new(0.5f, 1), new Edges(0, 0, half - 0.5f, 0));
        AddBeside(new(0.5f, 0), new(1, 1), new Edges(half - 0.5f, 0, 0, 0));
        AddBeside(new(0, 0), new(1, 0.5f), new Edges(0, 0, 0, half - 0.5f));
        AddBeside(new(0, 0.5f), new(1, 1), new Edges(0, half - 0.5f, 0, 0));
        foreach (int way in (int[])[-1, 1])
        {
            view.cross.Add((AddLine(0, 0, 2 * FineRadius, 1.5f), new(0, way)));
            view.cross.Add((AddLine(0, 0, 1.5f, 2 * FineRadius), new(way, 0)));
        }

        const float middle = (Radius + FineRadius) / 2, length = Radius - FineRadius;
        AddLine(-middle, 0, length, 5);
        AddLine(middle, 0, length, 5);
        AddLine(0, -middle, 5, length);
        AddLine(0, middle, 1.5f, length);   // nothing thick above the target: it would hide a head
        for (int i = 1; i <= 3; i++)
        {
            const float apart = 34;
            view.marks.Add(AddLine(i * apart, 0, 1.5f, 10));
            view.marks.Add(AddLine(-i * apart, 0, 1.5f, 10));
            view.marks.Add(AddLine(0, -i * apart, 14 - (2 * i), 1.5f));
        }

        root.AddImage("Point", Rectangle.At(Corner.Center, 0, 0, 4.4f, 4.4f), RoundedShape.Pill, Colors.Danger);
        root.Active = false;
        return root.Add(view);

        void AddBeside(Vector2 min, Vector2 max, Edges margin) =>
            root.AddImage("Beside", Rectangle.Between(min, max, margin), null, Black);

        Image AddLine(float x, float y, float width, float height) =>
            root.AddImage("Line", Rectangle.At(Corner.Center, x, y, width, height), null, Black);
    }

    /// <param name="degrees">How far a shot may stray now.</param>
    public void ShowSpread(float degrees)
    {
        float share = Motion.Move(degrees / FullSpread);
        foreach (Image mark in marks)
            mark.Color = Black.WithAlpha(1 - share);
        foreach ((Image line, Vector2 way) in cross)
        {
            line.Rectangle.Position = way * (FarthestOff * share);
            line.Color = Black.WithAlpha(1 - (0.4f * share));
        }
    }
}
