/*
 * Builds a dialog with a name field, cells for weapons, rarities and collections, and a row of
 * chips, all of them views of one list, edited. Add creates the parts and Init connects their
 * events. Clicks on cells go to Toggle and typing goes to TakeName; both change the list and
 * refresh the chips. The Show method, the Clear button and a removed chip go through Edit, which
 * replaces the list and sets the cells, the field and the chips from it. Only the Show button
 * hands the list to Applied, and then closes the dialog.
 */
using System.Collections.Immutable;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>Chooses what the market's list shows. Nothing changes there before <c>Show</c> is pressed.</summary>
public sealed class FilterController : DialogScreen<FilterController>
{
    /// <summary>
    /// Room is 904 - 2 * 28 = 848. The rows stand at fixed heights: weapons from 84 to 328,
    /// rarities from 348 to 392, collections from 404 to 456, and the foot from 486 to 534 of 556.
    /// Whoever makes one taller has to move those below it.
    /// </summary>
    const float Width = 904, Height = 556, Margin = 28, Room = Width - (2 * Margin);

    static readonly ImmutableArray<string> Collections = ["Assistance", "Origin", "Furious"];

    readonly List<FilterItemView> items = [];
    readonly List<IMarketplaceFilter> edited = [];
    TextField name = null!;
    FilterResultsView chosen = null!;
    ButtonEx clear = null!;
    ButtonEx apply = null!;

    /// <summary>Called with what the list is to be narrowed down by.</summary>
    public Action<IReadOnlyList<IMarketplaceFilter>>? Applied { get; set; }

    protected override ButtonEx Main => apply;

    public static FilterController Add(SceneObject parent)
    {
        var screen = new FilterController();
        SceneObject panel = AddFrame(parent, screen, Width, Height).Panel;
        SceneObject head = panel.AddElement("Head", Rectangle.At(Corner.TopLeft, Margin, 22, Room - 60, Space.Control));
        head.Add(new HorizontalLayout { Spacing = Space.Large, Alignment = Corner.Left, Stretch = false });
        head.AddText("Title", Rectangle.Fitted(), static () => LocalizedTerms.Marketplace.Filter, TextStyles.Title);
        screen.name = head.AddTextField("Name", Rectangle.Sized(300, Space.Control), LocalizedTerms.Marketplace.FilterName);
        screen.name.Owner.AddImage("Icon", Rectangle.At(Corner.Left, 14, 0, 18, 18), Icons.Search, Colors.TextFaint);
        Rectangle room = screen.name.Content!.Rectangle.Parent!;
        // The icon covers 14 to 32 from the left, so the text has to begin behind it, at 40.
        room.OffsetMin = room.OffsetMin with { X = 40 };
        screen.name.Placeholder!.Follow(static () => LocalizedTerms.Marketplace.FilterName);
        screen.AddWeapons(panel);
        screen.AddRarities(panel);
        screen.AddCollections(panel);
        SceneObject foot = panel.AddElement("Foot", Rectangle.At(Corner.BottomLeft, Margin, 22, Room, 48));
        foot.Add(new HorizontalLayout { Spacing = Space.Small, Alignment = Corner.Left, Stretch = false });
        // Grows into the width that the two buttons leave, which decides how many chips fit.
        screen.chosen = FilterResultsView.Add(foot, Rectangle.Sized(0, 32, grow: 1));
        screen.clear = foot.AddFittedButton("Clear", LocalizedTerms.Marketplace.ClearFilter, height: 48);
        screen.clear.Text!.Follow(static () => LocalizedTerms.Marketplace.ClearFilter);
        screen.apply = foot.AddButton("Show", Rectangle.Sized(132, 48), static () => LocalizedTerms.Marketplace.ApplyFilter, ButtonLook.Primary);
        screen.apply.Text!.Style = TextStyles.Row;
        return screen;
    }

    public override void Init()
    {
        base.Init();
        foreach (FilterItemView item in items)
            item.Toggled = Toggle;
        name.Changed += TakeName;
        chosen.Removed = Drop;
        clear.Clicked += () => Edit([]);
        apply.Clicked += () =>
        {
            // A copy, because edited is emptied by OnHide and by the next Edit, and the receiver
            // would lose its filters with it.
            Applied?.Invoke([.. edited]);
            Close();
        };
    }

    /// <param name="filters">Those that narrow the list down now.</param>
    public void Show(IReadOnlyList<IMarketplaceFilter> filters)
    {
        Open();
        Edit(filters);
    }

    protected override void OnShow()
    {
    }

    /// <summary>
    /// Drops a choice that wasn't applied. Cells, name field and chips keep their look until the
    /// next Show sets them anew through Edit.
    /// </summary>
    protected override void OnHide() => edited.Clear();

    /// <summary>
    /// The argument must not be edited itself, which is cleared before it is read; Drop therefore
    /// builds a new list.
    /// </summary>
    void Edit(IReadOnlyList<IMarketplaceFilter> filters)
    {
        edited.Clear();
        edited.AddRange(filters);
        // Contains goes by equality, and CollectionFilter defines none of its own: its cell is
        // marked only if the list holds the very instance that the cell was made with.
        foreach (FilterItemView item in items)
            item.SetSelected(edited.Contains(item.Filter));
        // The list is already filled here, so if this assignment raises Changed, TakeName finds
        // the same text and returns.
        name.Value = edited.OfType<NameFilter>().FirstOrDefault()?.Text ?? "";
        chosen.SetFilters(edited);
    }

    /// <summary>
    /// The cell has already changed its own look when it calls this, so only the list and the chips
    /// are left to bring up to date.
    /// </summary>
    void Toggle(IMarketplaceFilter filter, bool isOn)
    {
        if (isOn)
            edited.Add(filter);
        else
            edited.Remove(filter);
        chosen.SetFilters(edited);
    }

    /// <summary>Counts with each letter: nobody should have to press Enter first.</summary>
    void TakeName(string typed)
    {
        // Spaces around the name don't count: after "ak", typing "ak " changes nothing. An empty
        // or blank field removes the name filter, and any other text replaces it, so there is at
        // most one after a change.
        string text = typed.Trim();
        if (text == (edited.OfType<NameFilter>().FirstOrDefault()?.Text ?? ""))
            return;
        edited.RemoveAll(static filter => filter is NameFilter);
        if (text.Length > 0)
            edited.Add(new NameFilter(text));
        chosen.SetFilters(edited);
    }

    /// <summary>
    /// The chip row has already dropped the filter from its own list; going through Edit also
    /// unmarks its cell or empties the name field.
    /// </summary>
    void Drop(IMarketplaceFilter filter) => Edit([.. edited.Where(other => other != filter)]);

    void AddWeapons(SceneObject panel)
    {
        // Five cells of 163 take 815 of the 848, which leaves 33 for four gaps; three rows of 76
        // take 228 of the 244, which leaves 16 for two.
        SceneObject grid = panel.AddElement("Weapons", Rectangle.At(Corner.TopLeft, Margin, 84, Room, 244));
        grid.Add(new GridLayout { CellSize = new(163, 76), Spacing = new(Space.Small), Alignment = Corner.TopLeft });
        // A weapon for which no skin exists gets no cell.
        IEnumerable<WeaponParameters> withSkins = WeaponResources.LoadAllWeaponParameters().Where(static weapon => SkinFile.Load().Skins.Any(skin => skin.WeaponId == weapon.Id));
        foreach (WeaponParameters weapon in withSkins.OrderBy(static weapon => weapon.Id))
        {
            SceneObject cell = AddCell(grid, weapon.Name, Rectangle.Sized(0, 0));
            Image sign = cell.AddImage("Weapon", Rectangle.At(Corner.Top, 0, 8, 116, 43), weapon.Sprites.Icon);
            sign.KeepProportions = true;
            Text caption = cell.AddText("Caption", Rectangle.Along(Side.Bottom, 16, 5), () => weapon.ShownName, TextStyles.Caption, null, Corner.Center);
            // The weapon's icon is handed over as the sign, so it changes colour with the caption.
            // Rarity squares and emblems are not, and keep their own colours.
            AddItem(cell, new InventoryTypeFilter(weapon), caption, sign);
        }
    }

    void AddRarities(SceneObject panel)
    {
        SceneObject row = AddRow(panel, "Rarities", 348, 44);
        // Walks through the enum's numbers with both ends included, so the values from Common to
        // Arcane have to follow each other without a gap.
        for (ItemRarity rarity = ItemRarity.Common; rarity <= ItemRarity.Arcane; rarity++)
        {
            var filter = new SkinValueFilter(rarity);
            SceneObject cell = AddCell(row, $"{rarity}", Rectangle.Sized(0, 0, grow: 1));
            cell.Add(new HorizontalLayout { Spacing = Space.Small, Alignment = Corner.Center, Stretch = false });
            cell.AddImage("Color", Rectangle.Sized(12, 12), Shapes.Small, filter.Color);
            AddItem(cell, filter, cell.AddText("Caption", Rectangle.Fitted(), () => filter.Caption, TextStyles.Button with { Size = 14 }));
        }
    }

    void AddCollections(SceneObject panel)
    {
        SceneObject row = AddRow(panel, "Collections", 404, 52);
        foreach (string collection in Collections)
        {
            var filter = new CollectionFilter(collection);
            SceneObject cell = AddCell(row, collection, Rectangle.Sized(0, 0, grow: 1));
            cell.Add(new HorizontalLayout { Spacing = 10, Alignment = Corner.Center, Stretch = false });
            cell.AddImage("Emblem", Rectangle.Sized(34, 34), filter.Emblem);
            AddItem(cell, filter, cell.AddText("Caption", Rectangle.Fitted(), () => filter.Caption, TextStyles.Strong));
        }
    }

    static SceneObject AddRow(SceneObject panel, string name, float top, float height)
    {
        SceneObject row = panel.AddElement(name, Rectangle.At(Corner.TopLeft, Margin, top, Room, height));
        row.Add(new HorizontalLayout { Spacing = Space.Small });
        return row;
    }

    static SceneObject AddCell(SceneObject parent, string name, Rectangle place)
    {
        SceneObject cell = parent.AddElement(name, place);
        cell.Add(new Image { Sprite = Shapes.Control });
        cell.Add(new Button { Colors = ButtonLook.ChosenStates });
        cell.Add(new ButtonClickPlay());
        return cell;
    }

    void AddItem(SceneObject cell, IMarketplaceFilter filter, Text caption, Image? sign = null) =>
        items.Add(cell.Add(new FilterItemView { Filter = filter, Ground = cell.Require<Image>(), Caption = caption, Sign = sign }));
}
