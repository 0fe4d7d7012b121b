using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Controls;

/// <summary>The best six players at the top of the screen, and the time if the mode has one. The own player always has a place there.</summary>
public sealed class PersonalGameStatsView : View, IPlayerPropertiesListener
{
    const int MostPlayers = 6;

    readonly PersonalLeaderBoardPlayerView[] cards = new PersonalLeaderBoardPlayerView[MostPlayers];
    SceneObject timerPanel = null!;
    SceneObject captionCard = null!;

    /// <summary>As wide as the caption's card, so that the players stay in the middle.</summary>
    SceneObject balance = null!;
    Text caption = null!;
    Text time = null!;

    /// <summary>Better players are greater.</summary>
    public IComparer<RelayPlayer>? Ranking { get; set; }

    /// <summary>What counts as a player's score. The arms race puts the level here.</summary>
    public Func<RelayPlayer, int> ScoreOf { get; set; } = PlayerProperties.GetPlayerScore;

    public bool ShowsScores { get; set; }

    /// <summary>Shown for a score of 0: on their first weapon, players are on number 1.</summary>
    public int CountsFrom { get; set; }

    public bool MarksSideLeaders { get; set; }

    public IReadOnlyList<string> PropertyKeys { get; set; } = [PlayerProperties.TeamKey, PlayerProperties.ScoreKey, PlayerPropertiesExtensions.DeadKey];

    public static PersonalGameStatsView Add(SceneObject parent)
    {
        SceneObject root = parent.AddElement("Best players", Rectangle.Along(Side.Top, 72));
        root.Add(new HorizontalLayout { Spacing = Space.Tight, Alignment = Corner.Top });
        const float captionWidth = 76;
        var view = new PersonalGameStatsView { captionCard = root.AddElement("Caption", Rectangle.Sized(captionWidth, 0)) };
        view.captionCard.AddImage("Card", Rectangle.Fill(new Edges(0, 0, 0, -Shapes.ControlRadius)), Shapes.Control, Colors.Dock);
        view.caption = view.captionCard.AddText("Text", Rectangle.Along(Side.Bottom, 21, 3, Space.Tight), "", TextStyles.Small with { Weight = FontWeight.SemiBold }, null, Corner.Center);
        for (int i = 0; i < MostPlayers; i++)
            view.cards[i] = PersonalLeaderBoardPlayerView.Add(root);
        view.balance = root.AddElement("Balance", Rectangle.Sized(captionWidth, 0));
        view.timerPanel = root.AddPlate("Time", Rectangle.At(Corner.Bottom, 0, -32, 0, 28), Colors.Dock, new Edges(10, 0), 0);
        view.timerPanel.Get<Rectangle>()!.IgnoresLayout = true;
        view.time = view.timerPanel.AddText("Text", Rectangle.Fitted(), "", TextStyles.HudSmallNumber with { Weight = FontWeight.SemiBold });
        view.timerPanel.Active = view.captionCard.Active = view.balance.Active = root.Active = false;
        return root.Add(view);
    }

    public override void Show()
    {
        base.Show();
        Refresh();
    }

    public void Refresh()
    {
        RelayPlayer[] players = (RelayNetwork.Client.Room?.Players ?? []).SortByRank(Ranking);
        RelayPlayer? ct = MarksSideLeaders ? LeaderOf(Team.Ct) : null, tr = MarksSideLeaders ? LeaderOf(Team.Tr) : null;
        int own = Array.FindIndex(players, static player => player.IsLocal);
        if (own >= MostPlayers)
            players[MostPlayers - 1] = players[own];
        for (int i = 0; i < MostPlayers; i++)
        {
            cards[i].SetVisible(i < players.Length);
            if (i < players.Length)
                cards[i].ShowPlayer(players[i], ShowsScores ? CountsFrom + ScoreOf(players[i]) : null, players[i] == ct || players[i] == tr);
        }

        RelayPlayer? LeaderOf(Team side) => Array.Find(players, player => player.GetTeam() == side && ScoreOf(player) > 0);
    }

    public void OnPlayerPropertiesChanged(RelayPlayer player, PropertyTable changes) => Refresh();

    /// <summary>What the scores count: it stands in their row.</summary>
    public void SetCaption(Func<string> text)
    {
        caption.Follow(text);
        captionCard.Active = balance.Active = true;
    }

    public void SetTimeVisible(bool visible) => time.Owner.Active = visible;

    public void SetTimerPanelVisible(bool visible) => timerPanel.Active = visible;

    public void SetTimeLeft(double seconds) => time.WriteMinutesSeconds(seconds);
}
