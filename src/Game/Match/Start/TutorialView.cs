using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// Tells newcomers the keys, beside the fight. What they have used goes from the list. When nothing is left, or the player closes it, it
/// doesn't come back; otherwise it waits for the next match after a while.
/// </summary>
public sealed class TutorialView : View
{
    const float SecondsToRead = 12.5f;
    const float MostSeconds = 60;
    const float SecondsToFade = 0.6f;

    /// <summary>In the player's preferences.</summary>
    const string WasClosed = "tutorial closed";

    readonly List<KeyRow> rows = [];
    CanvasGroup look = null!;
    float secondsShown;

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
        var rows = new List<KeyRow>();
        AddKeys("W A S D", static () => LocalizedTerms.Tutorial.Move, Key.W, Key.A, Key.S, Key.D);
        AddKeys("Space", static () => LocalizedTerms.Tutorial.Jump, Key.Space);
        AddKeys("Ctrl", static () => LocalizedTerms.Tutorial.Crouch, Key.LeftControl);
        AddKeys("R", static () => LocalizedTerms.Tutorial.Reload, Key.R);
        AddKeys("1 – 5", static () => LocalizedTerms.Tutorial.Weapons, Key.D1, Key.D2, Key.D3, Key.D4, Key.D5);
        if (game.WeaponDropsEnabled)
            AddKeys("G", static () => LocalizedTerms.Tutorial.Drop, Key.G);
        AddKeys("E", static () => LocalizedTerms.Tutorial.Use, Key.E);
        if (game.BuyingEnabled)
            AddKeys("B", static () => LocalizedTerms.Tutorial.Buy, Key.B);
        AddKeys("Q", static () => LocalizedTerms.Tutorial.Map, Key.Q);
        AddKeys("M", static () => LocalizedTerms.Tutorial.Chat, Key.M);
        rows[^1].Opens = game.GameView.GetView<ChatView>();   // it has the keyboard at once
        AddKeys("Tab", static () => LocalizedTerms.Tutorial.Scores, Key.Tab);
        SceneObject close = AddRow("Esc", static () => LocalizedTerms.Common.Close);
        close.Add(new Image { Color = Color.Clear });
        TutorialView view = panel.Add(new TutorialView { CloseButton = close.Add(new CloseButton()) });
        view.rows.AddRange(rows);

        void AddKeys(string key, Func<string> meaning, params Key[] keys) => rows.Add(new KeyRow(AddRow(key, meaning).Add(new CanvasGroup()), keys));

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
        look = Owner.Add(new CanvasGroup());
        StartRoutine(OfferClosing());
    }

    /// <summary>Screens that open need the room, and the dead have other keys.</summary>
    public override void Update(float seconds)
    {
        bool hasRoom = GameController.Instance is { LocalPlayer: not null, GameView: var views }
            && !views.GetView<StatisticsView>().IsVisible && !views.GetView<WinnersView>().IsVisible && !WantsCursor.IsAnyShown;
        bool wasSeen = look.Alpha > 0;   // the key that opens a screen counts too
        look.Alpha = hasRoom ? 1 : 0;
        if (!wasSeen)
            return;
        secondsShown += seconds;
        int left = 0;
        foreach (KeyRow row in rows)
            left += row.Update(World.Input, seconds) ? 1 : 0;
        if (left == 0)
            Close();
        else if (secondsShown > MostSeconds)
            Hide();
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

    /// <summary>What some keys do, until one of them was used.</summary>
    sealed class KeyRow(CanvasGroup look, Key[] keys)
    {
        bool wasUsed;

        /// <summary>To see it is as good as the key.</summary>
        public View? Opens { get; set; }

        /// <summary>False when the row has gone.</summary>
        public bool Update(Input input, float seconds)
        {
            wasUsed |= Opens is { IsVisible: true };
            foreach (Key key in keys)
                wasUsed |= input.WentDown(key);
            if (wasUsed && look.Owner.Active)
            {
                look.Alpha -= seconds / SecondsToFade;
                look.Owner.Active = look.Alpha > 0;
            }

            return look.Owner.Active;
        }
    }
}
