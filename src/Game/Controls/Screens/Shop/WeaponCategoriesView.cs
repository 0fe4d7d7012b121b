using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>The column of categories. One of them is always chosen.</summary>
public sealed class WeaponCategoriesView : View
{
    readonly List<(BuyMenuCategory Category, Image Ground, SceneObject Mark, Text Name)> entries = [];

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
        foreach (BuyMenuCategory category in categories)
        {
            SceneObject row = Owner.AddElement($"{category}", Rectangle.Sized(0, WeaponItemView.Height));
            Image ground = row.Add(new Image { Sprite = Shapes.Control });
            SceneObject mark = row.AddImage("Mark", Rectangle.Along(Side.Left, 3, 0, 12), null, Colors.Accent).Owner;
            Text name = row.AddText("Name", Rectangle.Fill(new Edges(18, 0, 14, 0)), () => BuyMenuCategories.NameOf(category), TextStyles.Strong with { Size = 16 });
            entries.Add((category, ground, mark, name));
            row.Add(new Button { Colors = null }).Clicked += () => Select(category);
            row.Add(new ButtonClickPlay());
        }
    }

    public void SelectFirst()
    {
        if (entries.Count > 0)
            Select(entries[0].Category);
    }

    public void Select(BuyMenuCategory category)
    {
        foreach (var (other, ground, mark, name) in entries)
        {
            bool isChosen = other == category;
            ground.Color = Colors.Raised.WithAlpha(isChosen ? 0.2f : 0.06f);
            mark.Active = isChosen;
            name.Color = isChosen ? Colors.Text : Colors.TextSoft;
        }

        CategorySelected?.Invoke(category);
    }
}
