/*
 * Builds one cell of the running band, with light, facets, picture, line and two texts.
 * RouletteView makes a fixed set of them, moves them by their rectangle, and calls SetDefinition
 * again when a cell comes round with another thing. Whatever depends on the thing must therefore
 * be set there, or it would stay from the one before.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Inventory;

/// <summary>One thing on the band of a case, in the colour of its rarity.</summary>
public sealed class RouletteCellView : View
{
    /// <summary>
    /// RouletteView adds a gap of 8 to this, so the middles of two neighbours are 256 apart.
    /// </summary>
    public const float Width = 248;

    public Image? Light { get; set; }

    public Image? Line { get; set; }

    public Image? Picture { get; set; }

    public Text? KindText { get; set; }

    public Text? NameText { get; set; }

    public static RouletteCellView Add(SceneObject band)
    {
        // Placed from the centre: RouletteView writes the distance from the middle of the band
        // straight into the position.
        SceneObject item = band.AddElement("Thing", Rectangle.At(Corner.Center, 0, 0, Width, RouletteView.Height));
        item.Add(new Mask());
        item.Add(new Image { Color = Color.Hex(0x15232F), TakesPointer = false });
        // White only until SetDefinition gives it the colour of the rarity.
        Image light = item.AddShadeBelow(RouletteView.Height * 1.1f, Width, Color.White);
        item.AddFacets(Width, RouletteView.Height);
        Image picture = item.AddImage("Picture", Rectangle.At(Corner.Top, 0, 62, 232, 109));
        picture.KeepProportions = true;
        Image line = item.AddImage("Line", Rectangle.Along(Side.Bottom, 6));
        Text kind = item.AddText("Kind", Rectangle.Along(Side.Bottom, 17, 42, 16), "", TextStyles.Small with { Weight = FontWeight.SemiBold }, Colors.Text.WithAlpha(0.8f));
        Text name = item.AddText("Name", Rectangle.Along(Side.Bottom, 24, 18, 16), "", TextStyles.Strong with { Size = 19 });
        return item.Add(new RouletteCellView { Light = light, Line = line, Picture = picture, KindText = kind, NameText = name });
    }

    public void SetDefinition(InventoryItemDefinition thing)
    {
        Color color = thing.GetColor();
        (KindText!.Value, NameText!.Value) = ItemNames.Split(thing);
        Picture!.Sprite = ItemLook.Find(thing.Id)?.Picture;
        Light!.Color = color.WithAlpha(0.72f);
        Line!.Color = color;
    }
}
