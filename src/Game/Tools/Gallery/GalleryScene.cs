using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// Everything of which screens are made, on a ground as bright as the world: the look itself, and a page for each widget. The
/// button at the top left leads from page to page; each is also a scene of its own: <c>./run shot "Gallery Lists" --out
/// lists.png</c>.
/// </summary>
public static class GalleryScene
{
    const string PageButton = "Page button";
    const string LanguageChoice = "Languages";

    [SharedByWorlds("Constant.")]
    static readonly (string Name, Action<SceneObject> Fill)[] Widgets =
    [
        ("Dialogs", DialogsPage.Fill),
        ("Menus", MenusPage.Fill),
        ("Fields", FieldsPage.Fill),
        ("Tabs", TabsPage.Fill),
        ("Lists", ListsPage.Fill),
        ("Slides", SlidesPage.Fill),
        ("Messages", MessagesPage.Fill),
        ("Terms", TermsPage.Fill),
    ];

    public static void Register()
    {
        GalleryPages.Register(GalleryPages.Kit, GalleryPages.First, BuildLook);
        GalleryPages.Register(GalleryPages.Kit, "Parts of the menu", MenuPartsPage.Build);
        foreach (var (name, fill) in Widgets)
        {
            GalleryPages.Register(GalleryPages.Kit, name, () =>
            {
                SceneObject root = AddCanvas(name);
                AddLanguages(root);
                fill(root.AddElement("Page", Rectangle.Fill(new Edges(Space.Screen, Space.Screen, Space.Screen, 80))));
            });
        }
    }

    /// <summary>A panel that takes its share of a row, with its contents below each other.</summary>
    internal static SceneObject AddColumn(this SceneObject columns, string name, string? title = null)
    {
        SceneObject column = columns.AddPanel(name, Rectangle.Sized(0, 0, grow: 1));
        column.Add(new VerticalLayout { Padding = new Edges(Space.Medium), Spacing = Space.Small });
        if (title != null)
            column.AddText("Title", Rectangle.FittedHeight(), title, TextStyles.Heading);
        return column;
    }

    static void BuildLook()
    {
        SceneObject root = AddCanvas(GalleryPages.First);
        SceneObject columns = root.AddElement("Columns", Rectangle.Fill(new Edges(Space.Screen, 92, Space.Screen, 82)));
        columns.Add(new HorizontalLayout { Spacing = Space.Medium });
        GalleryControls.Fill(columns.AddColumn("Controls"));
        GalleryTexts.Fill(columns.AddColumn("Texts"));
        GalleryPictures.Fill(columns.AddColumn("Pictures"));
        GalleryHud.Fill(root);
    }

    static SceneObject AddCanvas(string page)
    {
        var root = new SceneObject("Canvas");
        root.Add(new Canvas());
        AddBrightGround(root);
        AddPageMenu(root, page);
        return root;
    }

    /// <summary>The button that leads to the other pages, at the top left if the page has nothing else there.</summary>
    public static void AddPageMenu(SceneObject root, string current, Rectangle? place = null)
    {
        PagesDialog pages = PagesDialog.Add(root);
        SceneObject ground = root.AddPanel(PageButton, place ?? Rectangle.At(Corner.TopLeft, Space.Screen, 20, 150, Space.Control));
        ButtonEx button = ground.AddButton("Button", Rectangle.Fill(), current, ButtonLook.Quiet, Icons.More);
        button.Clicked += pages.Show;
    }

    /// <summary>For pictures of the page alone.</summary>
    public static void HideMenus()
    {
        foreach (Rectangle place in World.Current.FindComponents<Rectangle>())
        {
            if (place.Owner.Name is PageButton or LanguageChoice)
                place.Owner.Active = false;
        }
    }

    /// <summary>A choice of all languages there are.</summary>
    public static void AddLanguages(SceneObject root, Rectangle? place = null)
    {
        var languages = new RadioButtonGroup<string>();
        SceneObject ground = root.AddPanel(LanguageChoice, place ?? Rectangle.At(Corner.TopRight, Space.Screen, 20, 130, Space.Control));
        ground.AddRadioGroup("Language", Rectangle.Fill(Space.Tight), languages);
        languages.SetFormatter(static code => code.ToUpperInvariant());
        languages.SetOptions([.. Localization.Languages]);
        languages.Value = Localization.Language;
        languages.OnValueChanged = code => Localization.Language = code;
    }

    /// <summary>Sky, plaster and pavement: the hardest ground for white text.</summary>
    static void AddBrightGround(SceneObject root)
    {
        root.AddImage("Sky", Rectangle.Between(new(0, 0.55f), new(1, 1)), null, Color.Hex(0x6FB4E8));
        root.AddImage("Wall", Rectangle.Between(new(0, 0.3f), new(1, 0.55f)), null, Color.Hex(0xF3E9D8));
        root.AddImage("Ground", Rectangle.Between(new(0, 0), new(1, 0.3f)), null, Color.Hex(0xE2CBA6));
    }
}
