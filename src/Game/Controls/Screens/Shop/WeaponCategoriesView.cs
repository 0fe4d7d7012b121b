/*
 * Builds one button row for each weapon category and keeps them in a list. A click, a number key
 * and the choice of the first one all end in Select, which repaints every row and then tells the
 * listener through CategorySelected. The listener should be attached before the first choice, as a
 * choice made earlier isn't repeated for it. SetCategories has to run before that too, for with no
 * rows the choices by number and by first place do nothing.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>The column of categories. One of them is always chosen.</summary>
public sealed class WeaponCategoriesView : View
{
    /// <summary>
    /// In the order of the column: the row at index n shows the key n + 1, and SelectByNumber
    /// counts on that.
    /// </summary>
    readonly List<(BuyMenuCategory Category, Image Ground, SceneObject Mark, Text Name, SceneObject Key)> entries = [];

    public Action<BuyMenuCategory>? CategorySelected { get; set; }

    public static WeaponCategoriesView Add(SceneObject parent, Rectangle place)
    {
        SceneObject column = parent.AddElement("Categories", place);
        column.Add(new VerticalLayout { Spacing = Space.Tight });
        return column.Add(new WeaponCategoriesView());
    }

    /// <summary>Once for a match.</summary>
    public void SetCategories(IEnumerable<BuyMenuCategory> categories)
    {
        // Rows are only added, never cleared, so a second call would go on below the first with
        // higher numbers.
        foreach (BuyMenuCategory category in categories)
        {
            SceneObject row = Owner.AddElement($"{category}", Rectangle.Sized(0, WeaponItemView.Height));
            Image ground = row.Add(new Image { Sprite = Shapes.Control });
            SceneObject mark = row.AddImage("Mark", Rectangle.Along(Side.Left, 3, 0, 12), null, Colors.Accent).Owner;
            Text name = row.AddText("Name", Rectangle.Fill(new Edges(18, 0, 14, 0)), () => BuyMenuCategories.NameOf(category), TextStyles.Strong with { Size = 16 });
            // The number is read before the row joins the list, so the first row gets 1.
            SceneObject key = row.AddKey("Key", Rectangle.At(Corner.Right, 12, 0, 0, 0), $"{entries.Count + 1}");
            entries.Add((category, ground, mark, name, key));
            row.Add(new Button { Colors = null }).Clicked += () => Select(category);
            row.Add(new ButtonClickPlay());
        }
    }

    /// <summary>While the number keys choose among the categories.</summary>
    public void SetKeysVisible(bool visible)
    {
        foreach (var (_, _, _, _, key) in entries)
            key.Active = visible;
    }

    /// <param name="number">From 1. Larger ones than there are categories choose none.</param>
    public void SelectByNumber(int number)
    {
        // With three categories, 3 chooses the entry at index 2, and 4 leaves the choice as it is.
        if (number <= entries.Count)
            Select(entries[number - 1].Category);
    }

    public void SelectFirst()
    {
        if (entries.Count > 0)
            Select(entries[0].Category);
    }

    /// <summary>
    /// Choosing the same category again runs the callback again, so listeners must bear repeated
    /// calls.
    /// </summary>
    public void Select(BuyMenuCategory category)
    {
        foreach (var (other, ground, mark, name, _) in entries)
        {
            bool isChosen = other == category;
            ground.Color = Colors.Raised.WithAlpha(isChosen ? 0.2f : 0.06f);
            mark.Active = isChosen;
            name.Color = isChosen ? Colors.Text : Colors.TextSoft;
        }

        CategorySelected?.Invoke(category);
    }
}
