using Quorvane.Engine;
using Quorvane.Vorn;

namespace Quorvane.Zandrove.Inventory;

/// <summary>
/// The cell of something that can be owned: the light of its rarity behind it, a line in the same colour, and what it is called.
/// <see cref="Kit.Parts.AddThing{T}"/> makes it; screens derive from it to show more.
/// </summary>
public class InventoryItemView : View
{
    public CardButton? Card { get; set; }

    public Image? Picture { get; set; }

    public Image? Glow { get; set; }

    public Image? Line { get; set; }

    /// <summary>The weapon, or what kind of thing it is.</summary>
    public Text? KindText { get; set; }

    public Text? NameText { get; set; }

    /// <summary>Beside the kind, at the right: for a subclass to fill.</summary>
    public Text? NoteText { get; set; }

    /// <summary>The line of the name. What is added to it stands at its right end.</summary>
    public SceneObject? NameLine { get; set; }

    public SceneObject? EquippedMarker { get; set; }

    public SceneObject? NewMarker { get; set; }

    public SceneObject? Progress { get; set; }

    /// <summary>Of its rarity or collection.</summary>
    [NotCloned]
    public Color Color
    {
        get => Line!.Color;
        set
        {
            Line!.Color = value;
            Glow!.Color = value.WithAlpha(0.78f);
        }
    }

    [NotCloned]
    public Sprite? Image
    {
        get => Picture!.Sprite;
        set => Picture!.Sprite = value;
    }

    /// <summary>Shows what the thing is; its states stay as they were.</summary>
    public void SetDefinition(InventoryItemDefinition definition)
    {
        ArgumentNullException.ThrowIfNull(definition);
        var (kind, name) = ItemNames.Split(definition);
        SetName(kind, name);
        Image = ItemLook.Find(definition.Id)?.Picture;
        Color = definition.GetColor();
    }

    public void SetName(string kind, string name)
    {
        KindText!.Value = kind;
        NameText!.Value = name;
    }

    public void SetEquipped(bool equipped) => EquippedMarker!.Active = equipped;

    public void SetNew(bool isNew) => NewMarker!.Active = isNew;

    /// <summary>Something is being done with the thing, and it can't be used until that has ended.</summary>
    public void SetBusy(bool busy)
    {
        Progress!.Active = busy;
        Picture!.Color = Color.White.WithAlpha(busy ? 0.5f : 1);
        Card!.Interactable = !busy;
    }
}
