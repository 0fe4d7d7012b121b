/*
 * Builds a poster-like card for something on sale and fills it from a definition. Add lays out the
 * scene from the ground upwards and stores the changeable parts in the view's properties;
 * SetDefinition then writes kind, name, colour, pictures and price. It replaces the values of the
 * call before, so one card can show one ware after another.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Inventory;

/// <summary>A case or box with its price, as large as a poster.</summary>
public sealed class ShopItemView : View
{
    /// <summary>
    /// This and the other properties may be null by type, but SetDefinition relies on all of them;
    /// Add sets them together.
    /// </summary>
    public Image? Ground { get; set; }

    public Image? Picture { get; set; }

    public Image? Emblem { get; set; }

    public Text? KindText { get; set; }

    public Text? NameText { get; set; }

    public PriceView? Price { get; set; }

    public static ShopItemView Add(SceneObject parent)
    {
        const float widest = 400;
        SceneObject item = parent.AddElement("Ware", Rectangle.Sized(0, 0));
        item.Add(new Mask { Radius = Shapes.PanelRadius });
        Image ground = item.Add(new Image { Sprite = Shapes.Panel });
        item.AddFacets(widest, ShopView.CardHeight);
        Image light = item.AddImage("Light", Rectangle.Between(new(-0.5f, 0.1f), new(1.5f, 1.1f)), Parts.Glow, Color.White.WithAlpha(0.3f));
        // Both anchors have the same height, 1, so the size comes from the edges alone: 359 less
        // 82 leaves a band of 277, whatever the height of the card.
        SceneObject place = item.AddElement("Place", Rectangle.Between(new(0, 1), Vector2.One, new Edges(0, -(82 + 277), 0, 82)));
        Image picture = place.AddImage("Picture", Rectangle.Fill(new Edges(8)));
        picture.KeepProportions = true;
        item.AddShadeBelow(190, 1000, Colors.Shade);
        Image emblem = item.AddImage("Emblem", Rectangle.At(Corner.TopLeft, 16, 16, 44, 44));
        Text kind = item.AddText("Kind", Rectangle.Along(Side.Bottom, 20, 118, 20), "", TextStyles.Strong, Colors.Text.WithAlpha(0.8f));
        Text name = item.AddText("Name", Rectangle.Along(Side.Bottom, 40, 78, 20), "", TextStyles.Name);
        // Names differ in length and the card's width is limited, so a long one ends in dots.
        name.Overflow = TextOverflow.Dots;
        SceneObject plate = item.AddImage("Plate", Rectangle.Along(Side.Bottom, 52, 12, 12), Shapes.Control, Colors.Shade.WithAlpha(0.55f)).Owner;
        PriceView price = plate.AddMoney("Price", Rectangle.At(Corner.Left, 16, 0, 0, 52), 20);
        Image edge = item.AddImage("Edge", Rectangle.Fill(), new RoundedShape(Shapes.PanelRadius, outline: 3), Colors.Text);
        // Comes after the parts that it changes when pointed at or pressed, since it needs edge,
        // light and picture.
        item.Add(new CardButton { Colors = ThingsParts.PosterStates(210), Edge = edge, Light = light, Picture = picture.Rectangle, Zoom = 1.05f });
        return item.Add(new ShopItemView { Ground = ground, Picture = picture, Emblem = emblem, KindText = kind, NameText = name, Price = price });
    }

    public void SetDefinition(InventoryItemDefinition ware)
    {
        // One call yields both texts, so that kind and name come from the same split.
        var (kind, name) = ItemNames.Split(ware);
        (KindText!.Value, NameText!.Value) = (kind, name);
        Ground!.Color = ware.GetColor().Wide(0.62f);
        Picture!.Sprite = ItemLook.FindLargePicture(ware);
        Emblem!.Sprite = ThingsParts.EmblemOf(ware);
        // A ware without an emblem switches the image off, and the next one that has an emblem
        // switches it on again.
        Emblem.Enabled = Emblem.Sprite != null;
        // Amount and currency are both asked of the inventory for the same ware, so the sign fits
        // the number.
        Price!.Show(InventoryManager.GetPrice(ware), InventoryManager.GetPriceCurrency(ware));
    }
}
