/*
 * Builds one clickable medal card and repaints it for the player's progress. Add creates the scene
 * objects and hands the view those that change later, so a view has to come from Add before
 * anything is set on it. SetMedal takes picture and name from the definition, SetState turns three
 * flags into colours and marks. They touch different properties and may come in either order.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Inventory;

/// <summary>One medal in the row of all: owned, within reach, or locked.</summary>
sealed class MedalItemView : View
{
    public const float Width = 200, Height = 148;

    Image ground = null!;
    Image picture = null!;
    Text name = null!;
    Image edge = null!;
    SceneObject check = null!;
    Image locked = null!;

    public static MedalItemView Add(SceneObject row, Action clicked)
    {
        SceneObject item = row.AddElement("Medal", Rectangle.Sized(Width, Height, grow: 0));
        item.Add(new Mask { Radius = Shapes.PanelRadius });
        var view = new MedalItemView { ground = item.Add(new Image { Sprite = Shapes.Panel }) };
        view.picture = item.AddImage("Picture", Rectangle.At(Corner.Top, 0, 6, 104, 104));
        view.name = item.AddText("Name", Rectangle.Along(Side.Bottom, 20, 10), "", TextStyles.Strong, null, Corner.Center);
        view.edge = item.AddImage("Edge", Rectangle.Fill(), new RoundedShape(Shapes.PanelRadius, outline: 3), Colors.Text);
        view.check = item.AddChosenMark("Owned", 34, edge: 0);
        view.locked = item.AddImage("Locked", Rectangle.At(Corner.TopRight, 10, 10, 20, 20), Icons.Lock, Colors.TextSoft);
        Button button = item.Add(new CardButton { Colors = ButtonLook.ChosenStates, Picture = view.picture.Rectangle });
        button.Clicked += clicked;
        item.Add(new ButtonClickPlay());
        return item.Add(view);
    }

    public void SetMedal(InventoryItemDefinition medal)
    {
        picture.Sprite = ItemLook.Find(medal.Id)?.Picture;
        name.Value = MedalsController.LevelName(medal.Id);
    }

    /// <param name="isWithinReach">The one before it is owned.</param>
    public void SetState(bool isOwned, bool isWithinReach, bool isSelected)
    {
        // Ownership is asked first, because the last medal is both owned and within reach once the
        // player has them all.
        ground.Color = isOwned ? Color.Hex(0x3B3524) : Colors.Night.WithAlpha(isWithinReach ? 0.93f : 0.55f);
        check.Active = isOwned;
        // With 101 as the highest owned, 102 is within reach and has no lock, while 103 and 104
        // have one.
        locked.Owner.Active = !isOwned && !isWithinReach;
        picture.Color = Color.White.WithAlpha(isOwned || isWithinReach ? 1 : 0.4f);
        name.Color = isOwned || isWithinReach ? Colors.Text : Colors.TextSoft;
        edge.Owner.Active = isSelected;
    }
}
