using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Settings.Controls;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// Tells newcomers a few keys at the lower edge, and the next one for each that they have used. When nothing is left, or the player closes it, it doesn't
/// come back; otherwise it tells others in the next match, and comes no third time. It is there for some seconds only: whoever fights has no time to read.
/// </summary>
public sealed class TutorialView : View, HitListener
{
    const int KeysAtOnce = 2;
    const float SecondsToClose = 12.5f;
    const float MostSeconds = 8, SecondsToReadSome = 3;
    const float SecondsToFade = 0.6f;

    /// <summary>After the last shot, hit or sight of an enemy: so long the next ones may follow.</summary>
    const float SecondsToCalm = 4;

    /// <summary>A frame sees the shots of the last one, too.</summary>
    const float ShotSeconds = 0.1f;

    /// <summary>In the player's preferences.</summary>
    const string WasClosed = "tutorial closed";
    const string WasShown = "tutorial shown";

    /// <summary>The first ones are shown.</summary>
    readonly List<KeyHint> hints = [];
    CanvasGroup look = null!;
    float secondsShown;
    float secondsOfCalm = SecondsToCalm;
    bool hadRoom;

    public required CloseButton CloseButton { get; init; }

    /// <summary>Once in a match, for people at a keyboard.</summary>
    /// <param name="views">Of the match. The key of its shop stands on a button.</param>
    public static void ShowToNewcomers(GameView views)
    {
        SceneObject row = views.Keys;
        if (PlayerControls.IsForFingers || row.World.Device.Preferences[WasClosed] != null || row.GetBelow<TutorialView>(includeInactive: true) != null)
            return;

        SceneObject line = row.AddPlate("Tutorial", Rectangle.Sized(0, GameView.KeysHeight), Colors.Dock, new Edges(10, 0, 14, 0), 20);
        var hints = new List<KeyHint>();
        AddPlayerKeys(static () => LocalizedTerms.Tutorial.Move, Key.W, Key.A, Key.S, Key.D);
        AddKeys(LocalizedTerms.Tutorial.RightButton, static () => LocalizedTerms.Tutorial.Aim);
        hints[^1].Button = MouseButton.Right;
        hints[^1].DoesSomething = static () => GameController.Instance?.LocalPlayer?.Weaponry.CurrentWeapon is GunController { Parameters.SightType: not SightType.Default };
        AddPlayerKeys(static () => LocalizedTerms.Tutorial.Jump, Key.Space);
        AddPlayerKeys(static () => LocalizedTerms.Tutorial.Crouch, Key.LeftControl);
        AddPlayerKeys(static () => LocalizedTerms.Tutorial.Reload, Key.R);
        hints[^1].DoesSomething = static () => GameController.Instance?.LocalPlayer?.Weaponry.CurrentWeapon is GunController;
        AddKeys("1 – 3", static () => LocalizedTerms.Tutorial.Weapons, Key.D1, Key.D2, Key.D3);
        AddPlayerKeys(static () => LocalizedTerms.Tutorial.Map, Key.Q);
        AddPlayerKeys(static () => LocalizedTerms.Tutorial.Scores, Key.Tab);
        SceneObject close = AddKey("Esc", static () => LocalizedTerms.Tutorial.Hide);
        close.Add(new Image { Color = Color.Clear });
        TutorialView view = line.Add(new TutorialView { CloseButton = close.Add(new CloseButton()) });
        view.hints.AddRange(hints);
        if (row.World.Device.Preferences[WasShown] != null)
            view.SkipFirst();
        view.ShowHints();

        void AddPlayerKeys(Func<string> meaning, params Key[] keys)
        {
            AddKeys("", meaning, keys);
            hints[^1].Look.Owner.FindBelow("Key")!.Add(new PlayerKeyCap { Usual = [.. keys] });
        }

        void AddKeys(string key, Func<string> meaning, params Key[] keys) => hints.Add(new KeyHint(AddKey(key, meaning).Add(new CanvasGroup()), keys));

        SceneObject AddKey(string key, Func<string> meaning)
        {
            SceneObject hint = line.AddElement("Hint", new Rectangle { FitWidth = true, Height = GameView.KeysHeight });
            hint.Add(new HorizontalLayout { Spacing = 8, Alignment = Corner.Left, Stretch = false });
            hint.AddKey("Key", new Rectangle(), key);
            hint.AddText("Meaning", Rectangle.Fitted(), meaning, TextStyles.Small);
            return hint;
        }
    }

    public override void OnCreated()
    {
        CloseButton.CloseAction = Close;
        CloseButton.Owner.Active = false;
        Owner.SiblingIndex = int.MaxValue;
        look = Owner.Add(new CanvasGroup());
        HitManager.Instance.AddListener(this);
        StartRoutine(OfferClosing());
    }

    public override void OnDestroyed()
    {
        if (HitManager.IsCreated)
            HitManager.Instance.RemoveListener(this);
    }

    public void OnHitEvent(HitEventArgs hit)
    {
        if (hit.Victim.IsLocal)
            secondsOfCalm = 0;
    }

    /// <summary>Screens that open need the room, as the view through a telescope does, and the dead have other keys.</summary>
    public override void Update(float seconds)
    {
        if (secondsShown > SecondsToReadSome && GameController.LocalRoomPlayer.IsDead())
        {
            Rest();
            return;
        }

        bool hasRoom = GameController.Instance is { LocalPlayer: { } player, GameView: var views } && player.Weaponry.CurrentWeapon is not GunController { IsScoped: true }
            && !views.GetView<StatisticsView>().IsVisible && !views.GetView<WinnersView>().IsVisible && !views.GetView<RadarView>().ShowsMap && !WantsCursor.IsAnyShown;
        secondsOfCalm = GameController.Instance?.LocalPlayer is { } fighter && Fights(fighter) ? 0 : secondsOfCalm + seconds;
        bool listens = hadRoom;   // the key that opens a screen counts too, and so do those that are used in a fight
        hadRoom = hasRoom;
        look.Alpha = hasRoom && secondsOfCalm >= SecondsToCalm ? 1 : 0;
        if (!listens)
            return;
        if (look.Alpha > 0)
            secondsShown += seconds;

        for (int i = hints.Count - 1; i >= 0; i--)
        {
            if (!hints[i].Update(World.Input, seconds))
                hints.RemoveAt(i);
        }

        ShowHints();
        if (hints.TrueForAll(static hint => !hint.DoesSomething()))
            Close();
        else if (secondsShown > MostSeconds)
            Rest();
    }

    public void Close()
    {
        World.Device.Preferences[WasClosed] = "yes";
        World.Device.Preferences.CommitBeside().Forget();
        World.Destroy(Owner);
    }

    static bool Fights(PlayerController player)
    {
        if (player.Weaponry.CurrentWeapon is GunController gun && gun.Time - gun.LastShotTime < ShotSeconds)
            return true;
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            if (other.Team != player.Team && other.Occlusion.IsSeen)
                return true;
        }

        return false;
    }

    /// <summary>Until the next match. Who has seen it twice has read it.</summary>
    void Rest()
    {
        if (World.Device.Preferences[WasShown] != null)
        {
            Close();
            return;
        }

        World.Device.Preferences[WasShown] = "yes";
        World.Device.Preferences.CommitBeside().Forget();
        Hide();
    }

    IEnumerator<Wait> OfferClosing()
    {
        yield return Wait.Seconds(SecondsToClose);
        CloseButton.Owner.Active = true;
    }

    /// <summary>They were told in the last match.</summary>
    void SkipFirst()
    {
        foreach (KeyHint told in hints[..KeysAtOnce])
            told.Look.Owner.Active = false;
        hints.RemoveRange(0, KeysAtOnce);
    }

    void ShowHints()
    {
        int shown = 0;
        foreach (KeyHint hint in hints)
        {
            bool isShown = shown < KeysAtOnce && hint.DoesSomething();
            hint.Look.Owner.Active = isShown;
            shown += isShown ? 1 : 0;
        }
    }

    /// <summary>What some keys do, until one of them was used.</summary>
    sealed class KeyHint(CanvasGroup look, Key[] keys)
    {
        bool wasUsed;

        public CanvasGroup Look => look;

        /// <summary>Of the mouse.</summary>
        public MouseButton? Button { get; set; }

        public Func<bool> DoesSomething { get; set; } = static () => true;

        /// <summary>False when it has gone.</summary>
        public bool Update(Input input, float seconds)
        {
            if (DoesSomething())
                wasUsed |= (Button is { } button && input.WentDown(button)) || WasPressed(input);
            if (!wasUsed)
                return true;
            look.Alpha -= seconds / SecondsToFade;
            if (look.Alpha > 0 && look.Owner.Active)
                return true;
            look.Owner.Active = false;
            return false;
        }

        bool WasPressed(Input input)
        {
            foreach (Key key in keys)
            {
                if (input.WentDown(key))
                    return true;
            }

            return false;
        }
    }
}
