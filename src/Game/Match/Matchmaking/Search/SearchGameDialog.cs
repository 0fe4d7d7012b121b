/*
 * Puts the running search into a floating panel with a title, the time, three figures and a cancel
 * button. Build makes the whole tree inactive and hands its texts to the base view, which fills
 * and clears them and counts the time while the dialog is visible. The cancel button and the back
 * handler both end in CancelAction, which whoever shows the dialog has to set.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Matchmaking;

/// <summary>The search as a dialog that lies above everything else on its canvas. Escape cancels.</summary>
public sealed class SearchGameDialog : SearchGameView, IBackHandler
{
    const float Width = 440;

    SceneObject? canvasRoot;

    public override void OnCreated()
    {
        // The base empties the texts and connects the cancel button, so leaving this call out
        // would make the button dead.
        base.OnCreated();
        canvasRoot = Owner.FindCanvas()?.Owner;
    }

    public override void Show()
    {
        base.Show();
        // Moves the dialog directly under the canvas at each showing. Without a canvas it stays
        // under its present parent.
        if (canvasRoot.Exists())
            Owner.SetParent(canvasRoot, PoseChange.KeepLocal);
    }

    /// <summary>
    /// Doesn't hide the dialog itself, and does nothing while no action is set.
    /// </summary>
    void IBackHandler.OnBack() => CancelAction?.Invoke();

    /// <summary>A hidden dialog on a canvas.</summary>
    public static SearchGameDialog Build(SceneObject canvas)
    {
        SceneObject item = new SceneObject("SearchGame", canvas, active: false).With(Rectangle.Fill());
        item.Add(new Image { Color = Colors.Shadow });
        SceneObject panel = item.AddFloatingPanel("Panel", Rectangle.At(Corner.Center, 0, 0, Width, 0));
        // The height of 0 given above is only a start: the panel takes its height from its
        // content.
        panel.Get<Rectangle>()!.FitHeight = true;
        panel.Add(new VerticalLayout { Padding = new Edges(Space.Wide), Spacing = Space.Medium });
        panel.AddText("Title", Rectangle.FittedHeight(), () => LocalizedTerms.Play.Searching, TextStyles.Heading, null, Corner.Center);
        Text time = panel.AddText("Time", Rectangle.Sized(0, 72), "", TextStyles.Display, null, Corner.Center);

        SceneObject row = panel.AddElement("Figures", Rectangle.Sized(0, 48));
        row.Add(new HorizontalLayout { Spacing = Space.Small });
        // Initializers run in the order written, and each AddFigure call adds a column, so this
        // order is also the order on screen: region, players, ping.
        return item.Add(new SearchGameDialog
        {
            RegionText = AddFigure(row, static () => LocalizedTerms.RegionSelect.Region),
            OnlinePlayerText = AddFigure(row, static () => LocalizedTerms.Play.PlayersOnline),
            PingText = AddFigure(row, static () => LocalizedTerms.Play.Ping),
            TimeText = time,
            CancelButton = panel.AddButton("Cancel", Rectangle.Sized(0, Space.Control), static () => LocalizedTerms.Common.Cancel),
        });
    }

    /// <summary>
    /// Returns only the value text, as the label looks after itself. The value starts 20 below the
    /// top and is 24 high, so it ends at 44 of the row's 48.
    /// </summary>
    static Text AddFigure(SceneObject row, Func<string> label)
    {
        SceneObject column = row.AddElement("Figure", Rectangle.Sized(0, 0, grow: 1));
        column.AddText("Label", Rectangle.Along(Side.Top, 18), label, TextStyles.Small, Colors.TextSoft, Corner.Center);
        return column.AddText("Value", Rectangle.Along(Side.Top, 24, 20), "", TextStyles.Strong, null, Corner.Center);
    }
}
