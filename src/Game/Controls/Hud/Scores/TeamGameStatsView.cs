using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// Both sides at the top of the screen, with the time between them. A planted bomb takes the place of the time; when neither is shown,
/// a round is over, and the scores fill it.
/// </summary>
public sealed class TeamGameStatsView : View, IPlayerPropertiesListener
{
    const float ScoreWidth = 52;
    const float WideScoreWidth = 101;
    const float TimeWidth = 96;
    const float LittleTime = 10;

    /// <summary>Of the tick on the fuse, as a part of its field: a line over all of it went through the bomb's sign.</summary>
    const float TickHeight = 0.25f;

    /// <summary>Of the fuse's field, which stays red to the end.</summary>
    static readonly Color Burnt = Color.Hex(0x8C2B22);

    static readonly TextStyle TimeStyle = new(26, FontWeight.Bold, 1.2f, -0.01f, EvenDigits: true), SiteStyle = new(20, FontWeight.Bold, 1.2f);

    Image timeField = null!;
    Text time = null!;
    Image bomb = null!;
    Text site = null!;
    Text fuseSeconds = null!;
    GlidingBar fuse = null!;
    Rectangle lastChance = null!;
    Score ct = null!;
    Score tr = null!;
    TeamPlayersView ctPlayers = null!;
    TeamPlayersView trPlayers = null!;

    public IReadOnlyList<string> PropertyKeys { get; } =
        [PlayerProperties.TeamKey, PlayerPropertiesExtensions.HealthKey, PlayerPropertiesExtensions.DeadKey];

    public static TeamGameStatsView Add(SceneObject parent)
    {
        const float halfDock = 102, gap = 10, rowWidth = 198;
        SceneObject root = parent.AddElement("Score", Rectangle.Along(Side.Top, 54));
        SceneObject dock = root.AddDock("Dock", Corner.Top, 0, 46);
        var ct = new Score(dock, "Ct", Colors.Ct.Deep);
        Image timeField = dock.AddDockField("Time", TimeWidth);
        var tr = new Score(dock, "Tr", Colors.Tr.Deep);
        GlidingBar fuse = timeField.Owner.AddGlidingBar("Fuse", Rectangle.Fill(), Colors.Danger);
        fuse.Require<Image>().Color = Burnt;
        var view = new TeamGameStatsView
        {
            ct = ct,
            tr = tr,
            timeField = timeField,
            time = timeField.Owner.AddText("Text", Rectangle.Fill(), "", TimeStyle, null, Corner.Center),
            bomb = timeField.Owner.AddImage("Bomb", Rectangle.At(Corner.Left, 7, 0, 22, 22), Icons.Bomb, Colors.Text),
            site = timeField.Owner.AddText("Site", Rectangle.At(Corner.Left, 30, 0, 16, 28), "", SiteStyle, null, Corner.Center),
            fuseSeconds = timeField.Owner.AddText("Seconds", Rectangle.Along(Side.Right, 44, 4), "", TimeStyle, null, Corner.Center),
            fuse = fuse,
            lastChance = fuse.Owner.AddImage("Last chance", new Rectangle { AnchorMin = default, AnchorMax = new(0, TickHeight), SizeDelta = new(3, 0) }, null, Colors.Night).Rectangle,
            ctPlayers = TeamPlayersView.Add(root, "Ct players", RowAt(-halfDock - gap - rowWidth), Corner.TopRight),
            trPlayers = TeamPlayersView.Add(root, "Tr players", RowAt(halfDock + gap), Corner.TopLeft),
        };
        view.bomb.Owner.Active = view.site.Owner.Active = view.fuseSeconds.Owner.Active = view.fuse.Owner.Active = view.time.Owner.Active = timeField.Owner.Active = false;
        root.Active = false;
        return root.Add(view);

        static Rectangle RowAt(float x) => new() { AnchorMin = new(0.5f, 1), AnchorMax = new(0.5f, 1), Pivot = new(0, 1), Position = new(x, -4), SizeDelta = new(rowWidth, 46) };
    }

    public override void Show()
    {
        base.Show();
        Refresh();
    }

    public void Refresh()
    {
        IReadOnlyList<RelayPlayer> players = RelayNetwork.Client.Room?.Players ?? [];
        ctPlayers.Fill(players.PlayersOfTeam(Team.Ct));
        trPlayers.Fill(players.PlayersOfTeam(Team.Tr));
    }

    /// <summary>Only what the player may know: an enemy's health isn't shown, and must not be guessed from a row that changes.</summary>
    public void OnPlayerPropertiesChanged(RelayPlayer player, PropertyTable changes)
    {
        if (changes.ContainsKey(PlayerProperties.TeamKey))
            Refresh();
        else if (changes.ContainsKey(PlayerPropertiesExtensions.DeadKey) || player.GetTeam() == GameController.LocalTeam)
            RefreshPlayer(player);
    }

    public void SetCtScore(int score) => ct.Show(score);

    public void SetTrScore(int score) => tr.Show(score);

    /// <summary>The time and the bomb's timer share one place: showing one hides the other.</summary>
    public void SetTimeVisible(bool visible) => ShowField(visible, false);

    /// <inheritdoc cref="SetTimeVisible"/>
    public void SetBombTimerVisible(bool visible) => ShowField(false, visible);

    /// <summary>Of the fight: the last seconds are red.</summary>
    public void ShowTimeLeft(double seconds)
    {
        SetTimeLeft(seconds);
        SetTimeCritical(seconds < LittleTime);
    }

    public void SetTimeLeft(double seconds) => time.WriteMinutesSeconds(seconds);

    /// <summary>Little is left.</summary>
    public void SetTimeCritical(bool critical)
    {
        if (!bomb.Owner.Active)
            timeField.Color = critical ? Colors.Danger : Color.Clear;
    }

    /// <summary>Where the bomb is planted: its letter stands beside the time.</summary>
    public void SetBombSite(string letter) => site.Value = letter;

    /// <summary>Until the planted bomb goes off.</summary>
    public void ShowFuse(double seconds) => fuseSeconds.Write((int)Math.Ceiling(seconds));

    /// <summary>With each beep of the planted bomb.</summary>
    /// <param name="fuse">What is left of it, from 1 to 0.</param>
    /// <param name="lastChance">A tick stands there: with less left, nobody can defuse the bomb any more.</param>
    public void BeatBombTimer(float fuse, float lastChance)
    {
        bomb.Owner.GetOrAdd<Pulse>().Scale(fuse > lastChance ? 1.2f : 1.4f, 1, 0.3f, Motion.Arrive);
        this.fuse.SetValue(fuse);
        this.lastChance.AnchorMin = new(lastChance, 0);
        this.lastChance.AnchorMax = new(lastChance, TickHeight);
    }

    void RefreshPlayer(RelayPlayer player)
    {
        ctPlayers.RefreshPlayer(player);
        trPlayers.RefreshPlayer(player);
    }

    void ShowField(bool showsTime, bool showsBomb)
    {
        time.Owner.Active = showsTime;
        if (showsBomb && !bomb.Owner.Active)
            fuse.Reset(1);
        bomb.Owner.Active = site.Owner.Active = fuseSeconds.Owner.Active = fuse.Owner.Active = showsBomb;
        timeField.Owner.Active = showsTime || showsBomb;
        timeField.Color = Color.Clear;
        ct.SetWide(!timeField.Owner.Active);
        tr.SetWide(!timeField.Owner.Active);
    }

    sealed class Score
    {
        static readonly TextStyle Small = new(25, FontWeight.Bold, 1.2f, 0, EvenDigits: true);
        static readonly TextStyle Large = Small with { Size = 30 };

        readonly Text text;
        int shown;

        public Score(SceneObject dock, string name, Color color)
        {
            text = dock.AddDockField(name, WideScoreWidth, color).Owner.AddText("Score", Rectangle.Fill(), "0", Large, null, Corner.Center);
            text.Owner.Add(new Pulse());
        }

        public void Show(int score)
        {
            if (score > shown)
                text.Owner.Require<Pulse>().Scale(1.25f, 1, 0.3f, Motion.Pop);
            shown = score;
            text.Write(score);
        }

        public void SetWide(bool wide)
        {
            text.Rectangle.Parent!.Width = wide ? WideScoreWidth : ScoreWidth;
            text.Style = wide ? Large : Small;
        }
    }
}
