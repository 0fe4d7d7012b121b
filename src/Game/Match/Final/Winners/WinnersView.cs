using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Match;

/// <summary>Announces who won a round or a match: a side with its best player, the three best of all, or nobody.</summary>
public sealed class WinnersView : View
{
    WinTeamView team = null!;
    WinRoundView round = null!;
    WinPlayersView players = null!;
    DrawView draw = null!;

    /// <summary>From the screen's top to the lower edge of what announces a side; 0 if nothing is announced.</summary>
    public float CurrentBottom => !IsVisible ? 0 : round.IsVisible ? WinRoundView.Bottom : WinTeamView.Bottom;

    /// <summary>Of what announces a side; 0 if nothing is announced.</summary>
    public float CurrentWidth => !IsVisible ? 0 : round.IsVisible ? round.Rectangle.Width : team.Rectangle.Width;

    public static WinnersView Add(SceneObject parent)
    {
        SceneObject root = parent.AddElement("Winners", Rectangle.Fill());
        root.Active = false;
        return root.Add(new WinnersView { team = WinTeamView.Add(root), round = WinRoundView.Add(root), players = WinPlayersView.Add(root), draw = DrawView.Add(root) });
    }

    /// <summary>Behind the three best.</summary>
    public void SetBackground(Texture picture) => players.SetBackground(picture);

    /// <param name="mvp">The best player, or null.</param>
    /// <param name="mvpText">Why.</param>
    /// <param name="how">What decided it.</param>
    public void ShowTeamWin(Team side, RelayPlayer? mvp, string mvpText, string how, Victory victory)
    {
        Begin();
        if (victory == Victory.Round)
            round.ShowTeam(side, mvp, mvpText, how);
        else
            team.ShowTeam(side, mvp, mvpText, how, victory);
        Show();
    }

    /// <param name="how">What decided it.</param>
    public void ShowPlayersWin(WinPlayers winners, string how)
    {
        ArgumentNullException.ThrowIfNull(winners);
        Begin();
        players.ShowPlayers(winners, how);
        Show();
    }

    public void ShowDraw()
    {
        Begin();
        draw.Show();
        Show();
    }

    /// <summary>Whoever makes room for an announcement asks how large it is as soon as it shows: it is chosen before.</summary>
    void Begin()
    {
        team.Hide();
        round.Hide();
        players.Hide();
        draw.Hide();
    }
}
