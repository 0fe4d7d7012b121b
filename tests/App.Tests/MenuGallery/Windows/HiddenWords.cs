using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.App.Tests.MenuGallery.Windows;

/// <summary>Finds what can't be read on the screen: words over other words, words that go on outside of the window or of their panel, and words without any room.</summary>
sealed class HiddenWords
{
    /// <summary>Pixels of a letter that nobody misses.</summary>
    const float Least = 3;

    /// <summary>Capitals and descenders together, as a part of the font's size.</summary>
    const float HeightOfLetters = 0.8f;

    /// <summary>Whatever lies behind a ground that is at least as solid isn't read. Behind a dialog, the whole window is a little darker.</summary>
    const int Solid = 200, SolidBehindDialog = 60;

    readonly List<(string Words, Area Place)> seen = [];
    readonly Area window;

    HiddenWords(World world) => window = new Area(0, 0, world.Drawing.Width, world.Drawing.Height);

    List<string> Problems { get; } = [];

    /// <returns>A sentence for each place.</returns>
    public static List<string> Find(World world)
    {
        var search = new HiddenWords(world);
        foreach (Canvas canvas in world.Canvases.All)
        {
            if (canvas.Owner.Name != "Pages")   // the gallery's own
                search.Look(canvas.Owner, search.window);
        }

        return search.Problems;
    }

    /// <summary>In the order in which things are drawn.</summary>
    void Look(SceneObject item, Area mask)
    {
        if (!item.Active || item.Get<CanvasGroup>() is { IsHidden: true } or { Alpha: < 0.5f })
            return;
        foreach (Component component in item.Components)
        {
            if (!component.IsRunning)
                continue;
            if (component is Text { IsEmpty: false } text)
                Look(text, mask);
            else if (component is Image { Fill: FillMode.None } ground && (ground.Sprite == null || ground.Sprite == Shapes.Panel))
                Cover(PlaceOf(ground.Rectangle, ground.Rectangle.Area), ground.Color.A);
            else if (component is RawImage photograph && Contains(PlaceOf(photograph.Rectangle, photograph.Rectangle.Area), window))
                Cover(window, photograph.Color.A);
            else if (component is Mask or ScrollArea)
                mask = Common(mask, PlaceOf(item.Require<Rectangle>(), item.Require<Rectangle>().Area));
        }

        foreach (SceneObject child in item.Children)
            Look(child, mask);
    }

    void Cover(Area place, int solidity)
    {
        if (solidity >= (Contains(place, window) ? SolidBehindDialog : Solid))
            seen.RemoveAll(words => Contains(place, words.Place));
    }

    void Look(Text text, Area mask)
    {
        if (text.Rectangle.Area.Width < Least && text.Overflow != TextOverflow.Show)
            Problems.Add($"\"{text.Value}\" has no room.");
        Area letters = PlaceOf(text.Rectangle, LettersOf(text)), shown = Common(letters, mask);
        if (shown.Width < Least || shown.Height < Least)
            return;   // rolled out of a list
        string words = $"\"{text.Value.Replace('\n', ' ')}\"";
        if (letters.X < -Least || letters.Right > window.Right + Least)
            Problems.Add($"{words} goes on outside of the window.");
        else if (letters.Width - shown.Width > Least && text.Rectangle.Owner.GetAbove<TextField>() == null)
            Problems.Add($"{words} goes on outside of its panel.");
        foreach (var (others, place) in seen)
        {
            if (Common(place, shown) is { Width: > Least, Height: > Least })
                Problems.Add($"{words} stands over {others}.");
        }

        seen.Add((words, shown));
    }

    /// <summary>Where letters are drawn, in the units of the text's canvas.</summary>
    static Area LettersOf(Text text)
    {
        Area area = text.Rectangle.Area;
        bool isCut = text.Overflow != TextOverflow.Show;
        float width = text.Wrap || isCut ? MathF.Min(text.NaturalWidth, area.Width) : text.NaturalWidth;
        float line = text.Style.Size * text.Style.LineHeight;
        int lines = text.Wrap ? (int)MathF.Ceiling(text.NaturalWidth / MathF.Max(1, area.Width)) : 1 + text.Value.Count(static letter => letter == '\n');
        float height = (lines * line) - (line - (text.Style.Size * HeightOfLetters));
        Vector2 anchor = text.Alignment.ToAnchor();
        float gap = (line - (text.Style.Size * HeightOfLetters)) / 2;
        float bottom = area.Y + ((area.Height - (lines * line)) * anchor.Y) + gap;
        return new Area(area.X + ((area.Width - width) * anchor.X), bottom, width, height);
    }

    static Area PlaceOf(Rectangle rectangle, Area area)
    {
        Vector2 one = rectangle.ToScreen(new Vector2(area.X, area.Y)), other = rectangle.ToScreen(new Vector2(area.Right, area.Top));
        Vector2 low = Vector2.Min(one, other), high = Vector2.Max(one, other);
        return new Area(low.X, low.Y, high.X - low.X, high.Y - low.Y);
    }

    static bool Contains(Area outer, Area inner) => outer.X <= inner.X + Least && outer.Y <= inner.Y + Least && outer.Right >= inner.Right - Least && outer.Top >= inner.Top - Least;

    static Area Common(Area one, Area other)
    {
        float x = MathF.Max(one.X, other.X), y = MathF.Max(one.Y, other.Y);
        return new Area(x, y, MathF.Max(0, MathF.Min(one.Right, other.Right) - x), MathF.Max(0, MathF.Min(one.Top, other.Top) - y));
    }
}
