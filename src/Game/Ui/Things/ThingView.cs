/*
 * Draws one thing by handing its looked-up picture, colour and split name to the overload that
 * takes them ready-made.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Inventory;

/// <summary>One thing, large, on a ground in its colour. See <see cref="Kit.Parts.AddThingView"/>.</summary>
public sealed class ThingView : View
{
    public Image? Ground { get; set; }

    public Image? Glow { get; set; }

    public Image? Picture { get; set; }

    public Image? Line { get; set; }

    public Text? KindText { get; set; }

    public Text? NameText { get; set; }

    public void Show(InventoryItemDefinition thing)
    {
        var (kind, name) = ItemNames.Split(thing);
        Show(ItemLook.Find(thing.Id)?.Picture, thing.GetColor(), kind, name);
    }

    public void Show(Sprite? picture, Color color, string kind = "", string name = "")
    {
        Picture!.Sprite = picture;
        // Null comes from a thing without a known look; a later one with a picture switches the
        // image on again.
        Picture.Enabled = picture != null;
        Ground!.Color = Color.Blend(Colors.Night, color, 0.4f);
        Glow!.Color = color.WithAlpha(0.75f);
        Line!.Color = color;
        KindText!.Value = kind;
        NameText!.Value = name;
        // Raises VisibilityChanged only if the view was hidden; otherwise just the contents
        // change.
        Show();
    }
}
