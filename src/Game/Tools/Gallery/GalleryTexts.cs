/*
 * Fills one column with texts: the large styles beside each other, lines in smaller styles, a
 * wrapped text with coloured names, several alphabets, a ladder of sizes, and a box with a text
 * for each Corner. The private Add makes the plain lines and returns the Text, so that Fill can
 * still change how it wraps or overflows.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Tools;

/// <summary>The type scale, and what texts can do.</summary>
static class GalleryTexts
{
    public static void Fill(SceneObject column)
    {
        SceneObject large = column.AddElement("Large", Rectangle.Sized(0, 60));
        large.Add(new HorizontalLayout { Spacing = Space.Large });
        large.AddText("Display", Rectangle.Fitted(), "1:24", TextStyles.Display);
        SceneObject titles = large.AddElement("Titles", Rectangle.Sized(0, 0, grow: 1));
        titles.Add(new VerticalLayout { Alignment = Corner.Left });
        titles.AddText("Title", Rectangle.Fitted(), "Profile", TextStyles.Title);
        titles.AddText("Heading", Rectangle.Fitted(), "Last matches", TextStyles.Heading);

        Add(column, "THE LABEL OF A GROUP", TextStyles.Label, Colors.TextFaint);
        Add(column, "Small: two rounds left to win the match", TextStyles.Small, Colors.TextSoft);
        Add(column, "This name is taken already", TextStyles.Small, Colors.DangerText);

        // Begins empty, so that the tagged string is set only after Markup and Wrap are on.
        Text wrapped = Add(column, "", TextStyles.Body, Colors.TextSoft);
        wrapped.Markup = true;
        wrapped.Wrap = true;
        // The colours are put in as strings, so what Color writes of itself must be what the
        // markup reads.
        wrapped.Value = $"<color={Colors.Ct.Light}>Marlow</color> has planted the bomb, and <color={Colors.Tr.Light}>Vesna</color> " +
            "is on her way to the terrace. Body text breaks at the width that it has.";

        Add(column, "Ça va, Łukasz? Größe, señor, İğde", TextStyles.Body, Colors.Text);
        Add(column, "Съешь ещё этих мягких булок, їжак", TextStyles.Body, Colors.Text);
        Add(column, "Ξεσκεπάζω την ψυχοφθόρα βδελυγμία", TextStyles.Body, Colors.Text).Overflow = TextOverflow.Dots;

        SceneObject sizes = column.AddElement("Sizes", Rectangle.Sized(0, 0));
        // The height given above is 0, so it has to come from the six lines inside.
        sizes.Get<Rectangle>()!.FitHeight = true;
        sizes.Add(new VerticalLayout());
        foreach (float size in (float[])[9, 10, 11, 12, 13, 14])
            sizes.AddText($"{size}", Rectangle.FittedHeight(), $"{size}  Hamburgefonts 0123456789 quickly", new TextStyle(size, LineHeight: 1.25f), null).Overflow = TextOverflow.Dots;

        SceneObject box = column.AddElement("Box", Rectangle.Sized(0, 0, grow: 1));
        box.Add(new Image { Sprite = Shapes.ControlOutline, Color = Colors.Line });
        // All these texts fill the same box, and only their alignment keeps them apart. A new
        // Corner appears here by itself.
        foreach (Corner corner in Enum.GetValues<Corner>())
            box.AddText($"{corner}", Rectangle.Fill(Space.Small), $"{corner}", TextStyles.Small, Colors.TextSoft, corner);
    }

    static Text Add(SceneObject column, string text, TextStyle style, Color color) =>
        column.AddText("Line", Rectangle.FittedHeight(), text, style, color);
}
