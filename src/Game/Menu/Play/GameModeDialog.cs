using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Menu;

/// <summary>All modes side by side. A click on one chooses it.</summary>
public sealed class GameModeDialog : View
{
    const float Gap = 17;

    /// <summary>Its cards appear under the pointer: the second half of a double click on what opened it chooses none.</summary>
    const double DoubleClickSeconds = 0.3;

    double shownSince;

    [NotCloned]
    public Action<string>? Chosen { get; set; }

    /// <summary>Hidden, as large as a screen of the menu.</summary>
    public static GameModeDialog Add(SceneObject parent)
    {
        SceneObject screen = new SceneObject("Modes", parent, active: false).With(Rectangle.Fill());
        screen.Add(new Image { Color = Colors.Shade.WithAlpha(0.8f) });
        var dialog = new GameModeDialog();
        SceneObject head = screen.AddElement("Head", Rectangle.Fill(new Edges(Space.MenuLeft, 0, Space.Screen, 20)));
        head.AddText("Title", Rectangle.Along(Side.Top, 44), static () => LocalizedTerms.Play.ChooseMode, TextStyles.Title with { Size = 32 });
        head.AddEscape("Close", Rectangle.At(Corner.TopRight, 0, 11, 0, 0)).CloseAction = dialog.Hide;
        SceneObject cards = screen.AddElement("Cards", Rectangle.Fill(new Edges(Space.MenuLeft, Space.Screen, Space.Screen, 80)));
        cards.Add(new HorizontalLayout { Spacing = Gap });
        foreach (string mode in GameModeNames.All)
            ModeCard.Add(cards, mode).Clicked += () => dialog.Choose(mode);
        return screen.Add(dialog);
    }

    public override void Show()
    {
        shownSince = World.Clock.RealSeconds;
        base.Show();
    }

    /// <summary>For a screen from which it may be opened soon.</summary>
    public void ReadAhead()
    {
        foreach (ModeCard card in Owner.GetAllBelow<ModeCard>(includeInactive: true))
            card.ReadAhead();
    }

    void Choose(string mode)
    {
        if (World.Clock.RealSeconds - shownSince < DoubleClickSeconds)
            return;
        Hide();
        Chosen?.Invoke(mode);
    }
}
