using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>The menu of a match. The match goes on behind it, so it covers only the left.</summary>
public sealed class PauseView : View, IBackHandler
{
    const float RowHeight = 52;

    SceneObject rows = null!;
    Text level = null!;
    Text mode = null!;
    Action? backAction;

    /// <summary>So many rows belong to the title.</summary>
    int entriesBegin;

    public static PauseView Add(SceneObject parent)
    {
        const float left = 72, width = 336, shadeStart = 200, shadeEnd = 640;
        SceneObject root = parent.AddElement("Pause", Rectangle.Fill());
        root.Add(new Image { Color = Color.Clear });   // nothing behind it can be clicked
        root.AddImage("Ground", Rectangle.Along(Side.Left, shadeStart), null, Colors.Night.WithAlpha(0.88f));

        // The picture becomes denser to its right; mirrored at its right edge, it fades towards the middle of the screen.
        Image shade = root.AddImage("Shade", Rectangle.Along(Side.Left, shadeEnd - shadeStart), Shades.Fade, Colors.Night.WithAlpha(0.88f));
        (shade.Rectangle.Pivot, shade.Rectangle.Position, shade.Rectangle.Scale) = (new(1, 0.5f), new(shadeStart, 0), new(-1, 1));
        SceneObject column = root.AddElement("Menu", Rectangle.At(Corner.TopLeft, left, 150, width, 500));
        column.Add(new VerticalLayout { Spacing = 6 });
        Text level = column.AddText("Title", Rectangle.Sized(0, 60), "", TextStyles.Display with { Size = 48, LineHeight = 1.25f }, null, Corner.TopLeft);
        Text mode = column.AddText("Mode", Rectangle.Sized(0, 40), "", TextStyles.Body, Colors.TextSoft, Corner.TopLeft);
        root.Add(new WantsCursor());
        root.Active = false;
        return root.Add(new PauseView { rows = column, level = level, mode = mode, entriesBegin = column.Children.Length });
    }

    /// <summary>What goes on behind it, and where.</summary>
    public void SetHeader(string modeName, string levelName)
    {
        level.Value = levelName;
        mode.Follow(() => $"{modeName} · {LocalizedTerms.Pause.GoesOn}");
    }

    /// <summary>Adds an entry below the others. The first one is what most players want.</summary>
    /// <param name="hotkey">Only Escape: it is the way back.</param>
    /// <param name="isApart">Stands a little below the others, so that nobody clicks it by mistake.</param>
    /// <returns>The entry, in whose line more may stand.</returns>
    public SceneObject AddItem(Func<string> text, Action action, Icon icon, Key? hotkey = null, bool isApart = false)
    {
        ArgumentNullException.ThrowIfNull(text);
        ArgumentNullException.ThrowIfNull(action);
        bool isFirst = rows.Children.Length == entriesBegin;
        if (isApart)
            rows.AddElement("Gap", Rectangle.Sized(0, 10));
        Color ink = isFirst ? Colors.OnAccent : Colors.Text;
        SceneObject row = rows.AddElement("Entry", Rectangle.Sized(0, RowHeight));
        row.Add(new Image { Sprite = Shapes.Control, Color = isFirst ? ButtonLook.Primary.Fill : Colors.Chosen });
        row.Add(new HorizontalLayout { Padding = new Edges(Space.Large, 0), Spacing = 14, Alignment = Corner.Left, Stretch = false });
        row.AddImage("Icon", Rectangle.Sized(20, 20), icon, ink);
        row.AddText("Caption", Rectangle.Sized(0, 24, grow: 1), text, new TextStyle(17, FontWeight.SemiBold, 1.2f), ink);
        if (hotkey == Key.Escape)
        {
            if (!PlayerControls.IsForFingers)
                row.AddKey("Key", new Rectangle(), "Esc", onAccent: isFirst);
            backAction = action;
        }

        row.Add(new Button { Colors = isFirst ? ButtonLook.Primary.States : ButtonLook.RowStates }).Clicked += action;
        row.Add(new ButtonClickPlay());
        return row;
    }

    void IBackHandler.OnBack() => backAction?.Invoke();
}
