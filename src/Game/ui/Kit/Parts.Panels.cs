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
        SceneObject item = parent.AddElement(name, place);
        item.Add(new Image
        {
            Sprite = new RoundedShape(10000, outline: 3), Color = Colors.Accent, Fill = FillMode.Clockwise, FillAmount = 0.3f, TakesPointer = false,
        });
        item.Add(new Spinner());
        return item;
    }

    /// <summary>The cross in the corner of a screen or dialog.</summary>
    public static CloseButton AddCloseButton(this SceneObject parent, string name, Rectangle place)
    {
        SceneObject item = parent.AddButton(name, place, "", ButtonLook.Quiet, Icons.Close).Owner;
        return item.Add(new CloseButton());
    }
}
