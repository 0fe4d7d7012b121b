using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>All that a player has lost in a life, split by who took it. Names stand below their pieces; whoever fired the deadly shot comes last, and is marked.</summary>
sealed class DamageBar : View
{
    /// <summary>There is no room for more names. What others did stays a dark piece at the beginning.</summary>
    public const int MostNames = 3;

    const float BarHeight = 8;
    const float BetweenPieces = 3;
    const float BetweenNames = 8;

    /// <summary>A scratch is still seen.</summary>
    const float LeastWidth = 4;

    static readonly TextStyle NameStyle = TextStyles.Small with { Size = 15, Weight = FontWeight.SemiBold }, NarrowStyle = NameStyle with { Size = 13 };

    readonly Image[] pieces = new Image[MostNames];
    readonly Text[] names = new Text[MostNames];
    float width;

    public static DamageBar Add(SceneObject parent, Rectangle place)
    {
        float width = place.SizeDelta.X;
        SceneObject root = parent.AddElement("Damage by whom", place);
        root.AddImage("Ground", Rectangle.Along(Side.Top, BarHeight), null, Colors.Gauge);
        var bar = new DamageBar { width = width };
        for (int i = 0; i < MostNames; i++)
        {
            bar.pieces[i] = root.AddImage("Piece", Rectangle.At(Corner.TopLeft, 0, 0, 0, BarHeight));
            bar.names[i] = root.AddText("Name", Rectangle.At(Corner.TopLeft, 0, BarHeight + 3, 0, 20), "", NameStyle);
        }

        root.Active = false;
        return root.Add(bar);
    }

    /// <param name="shares">No more than <see cref="MostNames"/>; the last one fired the deadly shot.</param>
    /// <param name="total">All that was lost.</param>
    public void ShowShares(IReadOnlyList<(string Name, int Damage)> shares, int total, SideColors side)
    {
        Show();
        float right = width;
        for (int i = MostNames - 1; i >= 0; i--)
        {
            bool isShown = i < shares.Count, isDeadly = i == shares.Count - 1;
            pieces[i].Owner.Active = names[i].Owner.Active = isShown;
            if (!isShown)
                continue;
            float left = Math.Max(0, right - Math.Max(LeastWidth, width * shares[i].Damage / total));
            Place(pieces[i].Rectangle, left, right - left - (isDeadly ? 0 : BetweenPieces));
            right = left;
            pieces[i].Color = isDeadly ? side.Light : side.Deep;
            names[i].Color = isDeadly ? side.Light : Colors.TextSoft;
            names[i].Style = NameStyle;
            names[i].Value = $"{shares[i].Name} {shares[i].Damage}";
        }

        if (AreTooLong(shares.Count))
            Shorten(shares);
        PlaceNames(shares.Count);
    }

    bool AreTooLong(int count) => names.Take(count).Sum(static name => name.NaturalWidth + 1 + BetweenNames) > width + BetweenNames;

    /// <summary>The names only: it is the numbers that one looks for.</summary>
    void Shorten(IReadOnlyList<(string Name, int Damage)> shares)
    {
        float longest = ((width - ((shares.Count - 1) * BetweenNames)) / shares.Count) - 1;
        for (int i = 0; i < shares.Count; i++)
        {
            var (name, damage) = shares[i];
            names[i].Style = NarrowStyle;
            for (int letters = name.Length - 1; names[i].NaturalWidth > longest && letters > 0; letters--)
                names[i].Value = $"{SideLook.Cut(name, letters)} {damage}";
        }
    }

    /// <summary>Each below the beginning of its piece, or as near to it as the others let it.</summary>
    void PlaceNames(int count)
    {
        float free = 0;
        for (int i = 0; i < count; i++)
        {
            float length = names[i].NaturalWidth + 1;
            Place(names[i].Rectangle, Math.Max(free, pieces[i].Rectangle.Position.X), length);
            free = names[i].Rectangle.Position.X + names[i].Rectangle.SizeDelta.X + BetweenNames;
        }

        float end = width;
        for (int i = count - 1; i >= 0; i--)
        {
            float length = names[i].Rectangle.SizeDelta.X, left = Math.Min(names[i].Rectangle.Position.X, end - length);
            Place(names[i].Rectangle, left, length);
            end = left - BetweenNames;
        }
    }

    static void Place(Rectangle rectangle, float left, float width)
    {
        rectangle.Position = rectangle.Position with { X = left };
        rectangle.SizeDelta = rectangle.SizeDelta with { X = width };
    }
}
