using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// The best six players at the top of the screen, and the time if the mode has one. The own player always has a place there. Modes add to its dock what they
/// tell of the own player: it is one line, the same for the living and the dead.
/// </summary>
public sealed class PersonalGameStatsView : View, IPlayerPropertiesListener
{
    public const float Height = 54;

    /// <summary>Beside the radar there is room for fewer on a narrow screen, in canvas units.</summary>
    const int MostPlayers = 6, MostOnNarrowScreen = 3;
    const float NarrowScreen = 1150;

    const float PlaceWidth = 74;

    readonly PersonalLeaderBoardPlayerView[] cards = new PersonalLeaderBoardPlayerView[MostPlayers];
    Text place = null!;
    SceneObject timerPanel = null!;
    Text time = null!;
    int shownPlayers;

    /// <summary>Better players are greater.</summary>
    public IComparer<RelayPlayer>? Ranking { get; set; }

    /// <summary>What counts as a player's score. The arms race puts the level here.</summary>
    public Func<RelayPlayer, int> ScoreOf { get; set; } = PlayerProperties.GetPlayerScore;

    public bool ShowsScores { get; set; }

    /// <summary>Shown for a score of 0: on their first weapon, players are on number 1.</summary>
    public int CountsFrom { get; set; }

    /// <summary>Whoever is ahead of all others has a star. Of two with the same score, neither has: one star and a bare neighbour were a riddle.</summary>
    public bool MarksLeader { get; set; }

    public IReadOnlyList<string> PropertyKeys { get; set; } = [PlayerProperties.TeamKey, PlayerProperties.ScoreKey, PlayerPropertiesExtensions.DeadKey];

    int Room => Rectangle.Parent!.Width < NarrowScreen ? MostOnNarrowScreen : MostPlayers;

    public static PersonalGameStatsView Add(SceneObject parent)
    {
        SceneObject dock = parent.AddDock("Best players", Corner.Top, 0, Height);
        var view = new PersonalGameStatsView { place = dock.AddDockField("Place", PlaceWidth).Owner.AddText("Text", Rectangle.Fill(), "", TextStyles.Strong, Colors.Accent, Corner.Center) };
        for (int i = 0; i < MostPlayers; i++)
            view.cards[i] = PersonalLeaderBoardPlayerView.Add(dock);
        view.timerPanel = dock.AddDockField("Time", 84).Owner;
        view.time = view.timerPanel.AddText("Text", Rectangle.Fill(), "", TextStyles.HudSmallNumber with { Weight = FontWeight.SemiBold }, null, Corner.Center);
        view.timerPanel.Active = dock.Active = false;
        return dock.Add(view);
    }

    public override void Show()
    {
        base.Show();
        Refresh();
    }

    public void Refresh()
    {
        RelayPlayer[] players = (RelayNetwork.Client.Room?.Players ?? []).SortByRank(Ranking);
        RelayPlayer? leader = MarksLeader ? FindLeader(players) : null;
        int own = Array.FindIndex(players, static player => player.IsLocal);
        shownPlayers = Room;
        place.Owner.Parent!.Active = own >= shownPlayers;   // else their card tells it
        place.Value = LocalizedTerms.Match.Place.With(own + 1);
        if (own >= shownPlayers)
            players[shownPlayers - 1] = players[own];
        for (int i = 0; i < MostPlayers; i++)
        {
            bool isShown = i < Math.Min(shownPlayers, players.Length);
            cards[i].SetVisible(isShown);
            if (isShown)
                cards[i].ShowPlayer(players[i], ShowsScores ? CountsFrom + ScoreOf(players[i]) : null, players[i] == leader);
        }
    }

    /// <param name="players">The best first.</param>
    RelayPlayer? FindLeader(RelayPlayer[] players) =>
        players is [var first, .. var others] && ScoreOf(first) > 0 && (others.Length == 0 || ScoreOf(others[0]) < ScoreOf(first)) ? first : null;

    /// <summary>The window may have become wider.</summary>
    public override void Update(float seconds)
    {
        if (shownPlayers != Room)
            Refresh();
    }

    public void OnPlayerPropertiesChanged(RelayPlayer player, PropertyTable changes) => Refresh();

    public void SetTimeVisible(bool visible) => time.Owner.Active = visible;

    public void SetTimerPanelVisible(bool visible) => timerPanel.Active = visible;

    public void SetTimeLeft(double seconds) => time.WriteMinutesSeconds(seconds);
}
