using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Kit;

public static partial class Parts
{
    /// <summary>A panel that lies over others: a dialog or a menu. It comes into sight softly.</summary>
    public static SceneObject AddFloatingPanel(this SceneObject parent, string name, Rectangle place)
    {
        SceneObject panel = parent.AddElement(name, place);
        panel.Add(new Image { Sprite = Shapes.PanelShadow, Color = Colors.Shadow, TakesPointer = false });
        panel.Add(new Image { Sprite = Shapes.Panel, Color = Colors.Dialog });
        panel.Add(new Image { Sprite = Shapes.PanelOutline, Color = Colors.Line, TakesPointer = false });
        panel.Add(new OpeningMotion());
        return panel;
    }

    /// <summary>Says that something is going on. It should be square.</summary>
    public static SceneObject AddSpinner(this SceneObject parent, string name, Rectangle place)
    {
        float pen = Math.Max(3, place.SizeDelta.X / 8);
        SceneObject item = parent.AddElement(name, place);
        Image arc = item.AddImage("Arc", Rectangle.Fill(), new RoundedShape(10000, outline: pen), Colors.Accent);
        (arc.Fill, arc.FillAmount) = (FillMode.Clockwise, 0.3f);
        arc.Owner.Add(new Spinner());
        return item;
    }

    /// <summary>A player's picture, with a silhouette behind it for those who have none.</summary>
    public static AvatarImage AddAvatar(this SceneObject parent, string name, Rectangle place)
    {
        SceneObject frame = parent.AddElement(name, place);
        frame.Add(new Mask { Radius = Shapes.ControlRadius });
        frame.Add(new Image { Sprite = Shapes.Control, Color = Colors.Chosen, TakesPointer = false });
        frame.AddImage("Silhouette", Rectangle.Fill(), Assets.Load<PictureSprite>("pictures/interface/avatar.png"));
        SceneObject picture = frame.AddElement("Picture", Rectangle.Fill());
        picture.Add(new RawImage { TakesPointer = false, Enabled = false });
        return picture.Add(new AvatarImage());
    }

    /// <summary>The cross in the corner of a screen or dialog.</summary>
    public static CloseButton AddCloseButton(this SceneObject parent, string name, Rectangle place)
    {
        SceneObject item = parent.AddButton(name, place, new ButtonEx(), "", ButtonLook.Quiet, Icons.Close, hasClickSound: false).Owner;
        return item.Add(new CloseButton());
    }
}
