/*
 * Builds a small tile from a ground, a glow, a picture and a coloured line, all cut to rounded
 * corners. Add makes the parts once and leaves them without a thing; SetDefinition fills them in
 * and may be called again, so a tile can be reused for something else. The case screen passes a
 * click handler, the craft panel does not.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Inventory;

/// <summary>A small picture of something, in the light of its rarity: what may be in a case, and what is about to be crafted.</summary>
public sealed class CaseContentView : View
{
    public Image? Glow { get; set; }

    public Image? Picture { get; set; }

    public Image? Line { get; set; }

    public Button? Button { get; set; }

    /// <param name="clicked">Null for one that only shows.</param>
    public static CaseContentView Add(SceneObject parent, Rectangle place, Action? clicked = null)
    {
        SceneObject item = parent.AddElement("Thing", place);
        item.Add(new Mask { Radius = Shapes.ControlRadius });
        item.Add(new Image { Sprite = Shapes.Control, Color = Color.Hex(0x15232F), TakesPointer = clicked != null });
        Image glow = item.AddImage("Glow", Rectangle.Between(new(-0.3f, -0.6f), new(1.3f, 1.2f)), Parts.Glow);
        Image picture = item.AddImage("Picture", Rectangle.Fill(new Edges(6, 6, 6, 2)));
        picture.KeepProportions = true;
        Image line = item.AddImage("Line", Rectangle.Along(Side.Bottom, 4));
        var view = new CaseContentView { Glow = glow, Picture = picture, Line = line };
        // Without a handler there is no edge, button or click sound, and Button stays null.
        if (clicked != null)
        {
            Image edge = item.AddImage("Edge", Rectangle.Fill(), new RoundedShape(Shapes.ControlRadius, outline: 2), Colors.Text);
            view.Button = item.Add(new CardButton { Colors = ButtonLook.ChosenStates, Edge = edge, Picture = picture.Rectangle });
            view.Button.Clicked += clicked;
            item.Add(new ButtonClickPlay());
        }

        return item.Add(view);
    }

    public void SetDefinition(InventoryItemDefinition thing)
    {
        Color color = thing.GetColor();
        // An id without a look sets the sprite to null, so a reused tile does not keep the picture
        // of the thing before.
        Picture!.Sprite = ItemLook.Find(thing.Id)?.Picture;
        Glow!.Color = color.WithAlpha(0.55f);
        Line!.Color = color;
    }
}
