using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>Five players of a side, the own one next to the score. More have no room.</summary>
public sealed class TeamPlayersView : View
{
    const int MostPlayers = 5;

    readonly TeamPlayerView[] rows = new TeamPlayerView[MostPlayers];
    readonly int[] numbers = new int[MostPlayers];

    /// <param name="corner">Where the row ends at the score.</param>
    public static TeamPlayersView Add(SceneObject parent, string name, Rectangle place, Corner corner)
    {
        SceneObject line = parent.AddElement(name, place);
        line.Add(new HorizontalLayout { Spacing = Space.Hair, Alignment = corner, Stretch = false });
        var view = new TeamPlayersView();
        for (int i = 0; i < MostPlayers; i++)
            view.rows[i] = TeamPlayerView.Add(line);
        if (corner == Corner.TopRight)
            Array.Reverse(view.rows);   // the first is next to the score here, too
        return line.Add(view);
    }

    public void Fill(IEnumerable<RelayPlayer> side)
    {
        RelayPlayer[] players = [.. side.OrderByDescending(static player => player.IsLocal).Take(MostPlayers)];
        for (int i = 0; i < MostPlayers; i++)
        {
            rows[i].SetVisible(i < players.Length);
            numbers[i] = i < players.Length ? players[i].ActorNumber : 0;
            if (i < players.Length)
                rows[i].ShowPlayer(players[i]);
        }
    }

    /// <summary>A player without a row changes nothing.</summary>
    public void RefreshPlayer(RelayPlayer player)
    {
        int row = Array.IndexOf(numbers, player.ActorNumber);
        if (row >= 0)
            rows[row].ShowPlayer(player);
    }
}
