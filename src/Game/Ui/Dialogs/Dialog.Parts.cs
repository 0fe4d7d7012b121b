/*
 * Builds the object tree of a dialog and hands its parts to the component that works on them.
 * Build leaves the tree inactive and set up as a busy box: spinner on, picture and button row off.
 * The content setters and AddButton then switch these parts, and Show brings up the result.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove;

public sealed partial class Dialog
{
    /// <summary>Room for two buttons; every further one makes the dialog wider.</summary>
    const float PanelWidth = 400;
    /// <summary>
    /// AddButton adds this from the third button on: three make a plain panel 520 wide, four make
    /// it 640.
    /// </summary>
    const float MoreForButton = 120;
    const float ButtonHeight = 44;

    static Color BackdropColor => Colors.Shade;

    Image backdrop = null!;
    Rectangle panel = null!;
    Text title = null!;
    Text content = null!;
    Image picture = null!;
    SceneObject progress = null!;
    SceneObject row = null!;

    internal static Dialog Build(SceneObject parent)
    {
        SceneObject item = new SceneObject("Dialog", parent, active: false).With(Rectangle.Fill());
        Image backdrop = item.Add(new Image { Color = BackdropColor });
        item.Add(new WantsCursor());

        SceneObject panel = item.AddFloatingPanel("Panel", Rectangle.At(Corner.Center, 0, 0, PanelWidth, 0));
        panel.Get<Rectangle>()!.FitHeight = true;
        panel.Add(new Mask { Radius = Shapes.PanelRadius });
        panel.Add(new VerticalLayout { Padding = new Edges(Space.Wide, 20, Space.Wide, 22), Spacing = 6 });
        SceneObject progress = panel.AddElement("Progress", Rectangle.Sized(0, 84));
        progress.AddSpinner("Spinner", Rectangle.At(Corner.Center, 0, 0, 56, 56));
        Text title = panel.AddText("Title", Rectangle.FittedHeight(), "", TextStyles.Question, null, Corner.Center);
        title.Wrap = true;
        Text content = panel.AddText("Text", Rectangle.FittedHeight(), "", TextStyles.Body with { LineHeight = 22 / 15f }, Colors.TextCalm, Corner.Center);
        content.Wrap = true;
        SceneObject frame = panel.AddElement("Picture", Rectangle.FittedHeight());
        // SetContentImage turns this on and the text off; SetContentText does the reverse.
        frame.Active = false;
        Image picture = frame.Add(new Image { KeepProportions = true, TakesPointer = false });
        const float above = 18;
        // 18 + 44 = 62: the padding takes 18 and leaves the buttons their 44. SetFailure replaces
        // height and padding together.
        SceneObject row = panel.AddElement("Buttons", Rectangle.Sized(0, above + ButtonHeight));
        row.Add(new HorizontalLayout { Padding = new Edges(0, 0, 0, above), Spacing = Space.Small });
        row.Active = false;

        // The fields are declared null!, so a part left out here fails only when it is first used.
        return item.Add(new Dialog
        {
            backdrop = backdrop,
            panel = panel.Get<Rectangle>()!,
            title = title,
            content = content,
            picture = picture,
            progress = progress,
            row = row,
        });
    }
}
