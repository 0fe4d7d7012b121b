/*
 * Shows both sides of a match as a ranked table and keeps it current until the match ends. Add
 * builds the panel once, hidden; Refresh takes the players of the room, sorted by the comparer,
 * and brings them into the rows through Fill and FillSide. It runs on Show and when a player's
 * properties change. ShowFinal fills the table a last time from the given players and sets
 * IsFinal, after which Refresh does nothing.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// The scoreboard. It is read while running, so it takes neither mouse nor keys; its rows can be clicked when the mouse is free anyway.
/// </summary>
public sealed class StatisticsView : View, IPlayerPropertiesListener
{
    Text header = null!;
    Text description = null!;
    Text scoreCaption = null!;
    SceneObject pointerHint = null!;
    StatisticsPlayersView ct = null!;
    StatisticsPlayersView tr = null!;
    /// <summary>
    /// Null until SetComparer, and handed to SortByRank as it is.
    /// </summary>
    IComparer<RelayPlayer>? comparer;
    Func<RelayPlayer, Sprite?>? stateIcons;
    bool showsMoney;

    /// <summary>True from <see cref="ShowFinal"/> on: the result stays.</summary>
    public bool IsFinal { get; private set; }

    /// <summary>What counts as a player's score. The arms race puts the level here.</summary>
    public Func<RelayPlayer, int> ScoreOf { get; set; } = PlayerProperties.GetPlayerScore;

    /// <summary>Whom the player doesn't want to hear.</summary>
    public Func<RelayPlayer, bool>? IsMuted { get; set; }

    /// <summary>A click on somebody else's row, with its place on the screen.</summary>
    public Action<RelayPlayer, Vector2>? PlayerClicked { get; set; }

    public IReadOnlyList<string> PropertyKeys { get; set; } =
    [
        PlayerProperties.TeamKey, PlayerPropertiesExtensions.DeadKey, PlayerProperties.ScoreKey, PlayerProperties.KillsKey, PlayerProperties.AssistsKey,
        PlayerProperties.DeathsKey, PlayerProperties.PingKey, PlayerProperties.MoneyKey, PlayerProperties.MvpCountKey,
    ];

    public static StatisticsView Add(SceneObject parent)
    {
        const float width = 984, margin = 16, headerHeight = 54, gap = 12, hintHeight = 32;
        // The heights add up to 54 + 432 + 12 + 32 = 530: the header, two sides, the gap between
        // them and the hint at the bottom. The second side therefore begins at 54 + 216 + 12 =
        // 282.
        SceneObject panel = parent.AddElement("Scoreboard", Rectangle.At(Corner.Top, 0, 60, width, headerHeight + (2 * StatisticsPlayersView.Height) + gap + hintHeight));
        panel.Add(new Image { Sprite = Shapes.Panel, Color = Colors.Screen, TakesPointer = false });
        panel.Add(new ShrinkToFit(width + (2 * Space.Screen)));
        panel.Add(new OpeningMotion());
        SceneObject room = panel.AddElement("Room", Rectangle.Fill(new Edges(margin, 0)));
        SceneObject line = room.AddElement("Header", Rectangle.Along(Side.Top, headerHeight));
        // The paddings follow the rows below: on the left the room of the score block, on the
        // right the same 16 as in a row, so that the captions stand above their numbers.
        line.Add(new HorizontalLayout { Padding = new Edges(StatisticsPlayersView.ScoreWidth + 8, 8, 16, 0), Alignment = Corner.BottomLeft, Stretch = false });
        Text header = line.AddText("Match", Rectangle.Fitted(), "", TextStyles.Strong);
        header.Markup = true;
        line.AddElement("Gap", Rectangle.Sized(12, 0));
        Text description = line.AddText("Description", Rectangle.Sized(0, 21, grow: 1), "", TextStyles.Body, Colors.TextSoft);
        Func<string>[] captions =
        [
            static () => LocalizedTerms.Statistics.Kills, static () => LocalizedTerms.Statistics.Assists, static () => LocalizedTerms.Statistics.Deaths,
            static () => LocalizedTerms.Statistics.Score, static () => LocalizedTerms.Statistics.Ping,
        ];
        var captionTexts = new Text[captions.Length];
        for (int i = 0; i < captions.Length; i++)
        {
            // A copy for the closure: i is shared by the whole loop and would be past the end when
            // the text is asked for later.
            Func<string> caption = captions[i];
            // Columns begins with the money, which has no caption, so the index is one ahead:
            // Kills, at 0, takes the width 64 of Columns[1].
            Text text = captionTexts[i] = line.AddText("Caption", Rectangle.Sized(StatisticsPlayerView.Columns[i + 1], 20),
                () => caption().ToUpperInvariant(), TextStyles.Label with { LetterSpacing = 0.04f }, Colors.TextSoft, Corner.Right);
            text.Overflow = TextOverflow.Dots;
        }

        var view = new StatisticsView
        {
            header = header,
            description = description,
            scoreCaption = captionTexts[3],
            pointerHint = room.AddText("Pointer", Rectangle.Along(Side.Bottom, hintHeight),
                static () => LocalizedTerms.Statistics.PointerHint, TextStyles.Small with { Size = 12 }, Colors.TextFaint, Corner.Right).Owner,
            ct = StatisticsPlayersView.Add(room, Team.Ct, headerHeight),
            tr = StatisticsPlayersView.Add(room, Team.Tr, headerHeight + StatisticsPlayersView.Height + gap),
        };
        // The handler reads PlayerClicked only at the click, so it may be set after Add.
        foreach (StatisticsPlayerView row in (StatisticsPlayerView[])[.. view.ct.Rows, .. view.tr.Rows])
            row.Clicked = (player, place) => view.PlayerClicked?.Invoke(player, place);
        panel.Active = false;
        return panel.Add(view);
    }

    public void SetHeader(string modeName, string levelName) => header.Value = $"{modeName} <color={Colors.TextSoft}>· {levelName}</color>";

    /// <summary>What is counted as score.</summary>
    public void SetScoreCaption(Func<string> text) => scoreCaption.Follow(() => text().ToUpperInvariant());

    public void SetDescription(string text) => description.Value = text;

    /// <summary>
    /// Takes effect with the next Refresh, like the money and the icons.
    /// </summary>
    public void SetComparer(IComparer<RelayPlayer> comparer) => this.comparer = comparer;

    /// <summary>Of the own side only.</summary>
    public void SetShowMoney(bool show) => showsMoney = show;

    public void SetScoresActive(bool active)
    {
        ct.SetScoreActive(active);
        tr.SetScoreActive(active);
    }

    /// <summary>A mark for each player, or null for none.</summary>
    public void SetStateIcons(Func<RelayPlayer, Sprite?>? icons) => stateIcons = icons;

    public void SetCtScore(int score) => ct.SetScore(score);

    public void SetTrScore(int score) => tr.SetScore(score);

    public void ShowCtWin(string text) => ct.ShowResult(text);

    public void ShowTrWin(string text) => tr.ShowResult(text);

    /// <summary>Shows the result of the match. Later changes in the room no longer show.</summary>
    public void ShowFinal(RelayPlayer[] players)
    {
        // Set before Fill, because FillSide hands it on to the rows: nobody is drawn as dead then.
        IsFinal = true;
        Fill(players.SortByRank(comparer));
    }

    public override void Show()
    {
        if (IsVisible)
            return;
        pointerHint.Active = !IsFinal && !PlayerControls.IsForFingers;
        // Before the panel appears, so that it doesn't open with old rows.
        Refresh();
        base.Show();
    }

    public void Refresh()
    {
        // Without a room the list is empty, and both sides hide their rows.
        if (!IsFinal)
            Fill((RelayNetwork.Client.Room?.Players ?? []).SortByRank(comparer));
    }

    /// <summary>
    /// One changed number can move a player to another rank or side, so the table is filled anew,
    /// whatever the changes are.
    /// </summary>
    public void OnPlayerPropertiesChanged(RelayPlayer player, PropertyTable changes) => Refresh();

    void Fill(RelayPlayer[] players)
    {
        FillSide(ct, Team.Ct, players);
        FillSide(tr, Team.Tr, players);
    }

    void FillSide(StatisticsPlayersView view, Team side, RelayPlayer[] players)
    {
        // Icons and money show on the own side only; for the other side the icons aren't asked for
        // at all.
        bool isOwnSide = side == GameController.LocalTeam;
        int row = 0;
        // The players come in sorted, so when a side has more than five, Take drops those at the
        // end of the ranking, even the local player.
        foreach (RelayPlayer player in players.PlayersOfTeam(side).Take(view.Rows.Length))
        {
            Sprite? icon = isOwnSide ? stateIcons?.Invoke(player) : null;
            view.Rows[row].Show();
            view.Rows[row++].SetPlayer(player, ScoreOf(player), showsMoney && isOwnSide, icon, IsMuted?.Invoke(player) == true, IsFinal);
        }

        // With three players, row is 3 here, and the rows 3 and 4 are hidden.
        for (; row < view.Rows.Length; row++)
            view.Rows[row].Hide();
    }
}
