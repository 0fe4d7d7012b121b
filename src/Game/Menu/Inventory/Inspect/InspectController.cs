/*
 * Shows one thing large on a stage that drags turn. Show and ShowWon both store what is looked at
 * and open the screen; OnShow then fills in the texts, sets up the stage and asks SkinMaterials
 * for the look of the weapon. A look that is kept there appears at once, while another is loaded
 * in the background and placed only if the same thing is still shown. Init must have run before
 * the first opening, since OnShow uses the materials that it creates.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Inventory;

/// <summary>One thing over the whole screen, to be turned and looked at.</summary>
public sealed class InspectController : TabController<InspectController>, IDrag
{
    const float Margin = 72, NameGap = 20, EquipWidth = 220;

    static readonly Logger Log = Logger.Create(typeof(InspectController));

    /// <summary>
    /// Made at the first opening and reused after that, so it is null until something was shown.
    /// </summary>
    InspectStage? stage;
    SkinMaterials skins = null!;
    Image line = null!;
    Text rarity = null!;
    Text weapon = null!;
    Text skin = null!;
    ShrinkToFit fit = null!;
    CloseButton close = null!;
    ButtonEx equip = null!;
    /// <summary>
    /// Set together with Thing before the screen opens. It decides on the rays, the sound and
    /// whether the Equip button can appear.
    /// </summary>
    bool isWon;

    public override bool IsOverlay => true;

    /// <summary>What is looked at.</summary>
    public InventoryItemDefinition? Thing { get; private set; }

    public static InspectController Add(SceneObject parent)
    {
        InspectController screen = parent.AddScreen(new InspectController());
        SceneObject item = screen.Owner;
        item.Add(new Image { Color = Color.Clear });   // takes the drags
        SceneObject titles = item.AddElement("Titles", Rectangle.At(Corner.BottomLeft, Margin, 56, 0, 92));
        titles.Get<Rectangle>()!.FitWidth = true;
        screen.fit = titles.Add(new ShrinkToFit(0));
        titles.Add(new HorizontalLayout { Spacing = NameGap, Alignment = Corner.BottomLeft, Stretch = false });
        screen.weapon = titles.AddText("Weapon", Rectangle.Fitted(), "", TextStyles.Huge with { Weight = FontWeight.SemiBold }, Colors.Text.WithAlpha(0.56f));
        screen.skin = titles.AddText("Skin", Rectangle.Fitted(), "", TextStyles.Huge);
        screen.line = item.AddImage("Line", Rectangle.At(Corner.BottomLeft, Margin, 161, 44, 6), new RoundedShape(3));
        screen.rarity = item.AddText("Rarity", Rectangle.At(Corner.BottomLeft, 128, 153, 400, 22), "", TextStyles.Label with { Size = 15, LetterSpacing = 0.12f });
        screen.close = item.AddWayBack();
        screen.equip = item.AddButton("Equip", Rectangle.At(Corner.BottomRight, Margin, 68, EquipWidth, 56), static () => LocalizedTerms.Inventory.Equip, ButtonLook.Primary);
        SceneObject hint = item.AddElement("Hint", Rectangle.At(Corner.BottomRight, Margin, 153, 0, 22));
        hint.Get<Rectangle>()!.FitWidth = true;
        hint.Add(new HorizontalLayout { Spacing = 10, Alignment = Corner.Right, Stretch = false });
        hint.AddImage("Icon", Rectangle.Sized(20, 20), Icons.Refresh, Colors.TextSoft);
        hint.AddText("Text", Rectangle.Fitted(), static () => LocalizedTerms.Inventory.DragToTurn, TextStyles.Body with { Weight = FontWeight.Medium }, Colors.TextSoft);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        skins = new SkinMaterials(World);
        close.CloseAction = Close;
        equip.Clicked += () => Equip().Forget();
    }

    /// <summary>Does nothing for what has no model to turn, such as medals.</summary>
    public void Show(InventoryItemDefinition thing) => Show(thing, won: false);

    /// <summary>The same, but it is a surprise: the thing comes out of a case, or was made.</summary>
    public void ShowWon(InventoryItemDefinition thing) => Show(thing, won: true);

    /// <summary>
    /// Motion is divided into canvas units, which the stage wants: at 2 pixels per unit, 30 pixels
    /// make 15 units, and Turn makes 15 × 0.35 = 5.25 degrees of them.
    /// </summary>
    void IDrag.OnDrag(PointerData pointer) => stage?.Turn(pointer.Motion / Owner.FindCanvas()!.PixelsPerUnit);

    public override void OnDestroyed()
    {
        base.OnDestroyed();
        // Destroys the textures of the kept skins. The field is still null if Init never ran.
        skins?.Clear();
    }

    protected override void OnShow()
    {
        InventoryItemDefinition thing = Thing ?? throw new InvalidOperationException("Say with Show what is looked at.");
        (weapon.Value, skin.Value) = ItemNames.Split(thing);
        // Must come before the free width below, which depends on it. The button needs a won thing
        // that the player owns and can wear, with no copy of it equipped.
        equip.Owner.Active = isWon && ThingToEquip() != null;
        // Both texts are set by now, so these are the widths of this name and not of the last one.
        fit.Width = weapon.NaturalWidth + NameGap + skin.NaturalWidth;
        // What the titles can't use of the width: without the button the two margins, 72 + 72 =
        // 144, and with it also its 220 units and two large spaces.
        fit.Free = equip.Owner.Active ? Margin + (2 * Space.Large) + EquipWidth + Margin : Margin + Margin;
        rarity.Value = thing.GetRarity().GetName().ToUpperInvariant();
        line.Color = thing.GetColor();
        stage ??= InspectStage.Add();
        stage.Show(thing.GetColor(), isWon);
        if (isWon)
        {
            ThingSounds.PlayWon(thing.GetRarity());
            MarkSeen(thing);
        }

        // Show has already turned away ids that have no entry here.
        SkinDefinition look = SkinFile.Load().ById[thing.Id];
        if (skins.Find(thing.Id) is { } known)
            stage.ShowWeapon(look.WeaponId, known);
        else
            LoadWeapon(look).Forget();
    }

    protected override void OnHide()
    {
        // A load that ends after this finds no matching id, and so leaves the hidden stage alone.
        Thing = null;
        if (stage.Exists())
            stage.Hide();
    }

    void Show(InventoryItemDefinition thing, bool won)
    {
        ArgumentNullException.ThrowIfNull(thing);
        if (!SkinFile.Load().ById.ContainsKey(thing.Id))
        {
            Log.Error($"There is nothing to turn of \"{thing.Name}\" ({thing.Id}).");
            return;
        }

        (Thing, isWon) = (thing, won);
        // OnShow reads Thing and isWon, so both are set before this.
        Open();
    }

    /// <summary>Of what a player has won, the one that they don't wear yet.</summary>
    InventoryItem? ThingToEquip() =>
        InventoryManager.Instance.Items.Any(item => item.Definition!.Id == Thing!.Id && item.IsEquipped()) ? null
        : InventoryManager.Instance.Items.FirstOrDefault(item => item.Definition!.Id == Thing!.Id && item.Definition.CanBeWorn());

    /// <summary>Nobody needs a mark at what they have just seen as large as the screen.</summary>
    static void MarkSeen(InventoryItemDefinition thing)
    {
        // ToArray collects the matches first, so the loop doesn't depend on Items while MarkSeen
        // works on them.
        foreach (InventoryItem item in InventoryManager.Instance.Items.Where(item => item.Definition == thing && item.IsNew()).ToArray())
            InventoryManager.Instance.MarkSeen(item);
    }

    async Task Equip()
    {
        // Looks again, since the items may have changed after the button appeared. Without a
        // match, the screen just closes.
        if (ThingToEquip() is { } thing)
            await UiTaskRunner.RunWithProgress(InventoryManager.Instance.SetEquipped(thing, true));
        // The screen may have been destroyed while the request ran.
        if (this.Exists())
            Close();
    }

    async Task LoadWeapon(SkinDefinition look)
    {
        // During this wait the player may close the screen or open another thing. The check below
        // then fails, and the material only stays in skins for a later look.
        Material material = await skins.Load(look);
        if (this.Exists() && Thing?.Id == look.Id)
            stage!.ShowWeapon(look.WeaponId, material);
    }
}
