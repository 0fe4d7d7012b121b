using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// Tells newcomers the keys, beside the fight. It can be closed when there was time to read it, and doesn't come back then.
/// </summary>
public sealed class TutorialView : View
{
    const float SecondsToRead = 12.5f;

    /// <summary>In the player's preferences.</summary>
    const string WasClosed = "tutorial closed";

    public required CloseButton CloseButton { get; init; }

    /// <summary>Once in a match, for people at a keyboard.</summary>
    /// <param name="game">Only the keys that do something in it.</param>
    public static void ShowToNewcomers(SceneObject canvas, GameController game)
    {
        if (PlayerControls.IsForFingers || canvas.World.Device.Preferences[WasClosed] != null || canvas.GetBelow<TutorialView>(includeInactive: true) != null)
            return;

        const float width = 236, keyWidth = 92, rowHeight = 26;
        SceneObject panel = canvas.AddPanel("Tutorial", Rectangle.At(Corner.Right, Space.Screen, 10, width, 0));
        panel.Get<Rectangle>()!.FitHeight = true;
        panel.Get<Image>()!.TakesPointer = false;
        panel.Add(new VerticalLayout { Padding = new Edges(Space.Medium) });
        AddRow("W A S D", static () => LocalizedTerms.Tutorial.Move);
        AddRow("Space", static () => LocalizedTerms.Tutorial.Jump);
        AddRow("Ctrl", static () => LocalizedTerms.Tutorial.Crouch);
        AddRow("R", static () => LocalizedTerms.Tutorial.Reload);
        AddRow("1 – 5", static () => LocalizedTerms.Tutorial.Weapons);
        if (game.WeaponDropsEnabled)
            AddRow("G", static () => LocalizedTerms.Tutorial.Drop);
        AddRow("E", static () => LocalizedTerms.Tutorial.Use);
        if (game.BuyingEnabled)
            AddRow("B", static () => LocalizedTerms.Tutorial.Buy);
        AddRow("Q", static () => LocalizedTerms.Tutorial.Map);
        AddRow("M", static () => LocalizedTerms.Tutorial.Chat);
        AddRow("Tab", static () => LocalizedTerms.Tutorial.Scores);
        SceneObject close = AddRow("Esc", static () => LocalizedTerms.Common.Close);
        close.Add(new Image { Color = Color.Clear });
        panel.Add(new TutorialView { CloseButton = close.Add(new CloseButton()) });

        SceneObject AddRow(string key, Func<string> meaning)
        {
            SceneObject row = panel.AddElement("Row", Rectangle.Sized(0, rowHeight));
            row.AddKey("Key", Rectangle.At(Corner.Left, 0, 0, 0, 0), key);
            Text text = row.AddText("Meaning", Rectangle.Fill(new Edges(keyWidth, 0, 0, 0)), meaning, TextStyles.Small);
            text.Overflow = TextOverflow.Dots;
            return row;
        }
    }

    public override void OnCreated()
    {
        CloseButton.CloseAction = Close;
        CloseButton.Owner.Active = false;
        Owner.SiblingIndex = int.MaxValue;
        StartRoutine(OfferClosing());
    }

    /// <summary>Screens that open need the room, and the dead have other keys.</summary>
    public override void Update(float seconds)
    {
        bool hasRoom = GameController.Instance is { LocalPlayer: not null, GameView: var views }
            && !views.GetView<StatisticsView>().IsVisible && !views.GetView<WinnersView>().IsVisible && !WantsCursor.IsAnyShown;
        Owner.GetOrAdd<CanvasGroup>().Alpha = hasRoom ? 1 : 0;
    }

    public void Close()
    {
        World.Device.Preferences[WasClosed] = "yes";
        World.Device.Preferences.Commit();
        World.Destroy(Owner);
    }

    IEnumerator<Wait> OfferClosing()
    {
        yield return Wait.Seconds(SecondsToRead);
        CloseButton.Owner.Active = true;
    }
}
