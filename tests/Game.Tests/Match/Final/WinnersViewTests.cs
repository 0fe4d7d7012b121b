/*
 * Checks the line that tells a player how their own side did when a team wins. A single client
 * joins a room, takes a side and is shown a win of Team.Ct, so the own side and the kind of
 * victory alone decide the text.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Final;

public sealed class WinnersViewTests
{
    /// <summary>Who only watches has won nothing, and after the match the player's own card says it.</summary>
    [Theory]
    [InlineData(Team.Ct, Victory.Round, "Round won")]
    [InlineData(Team.Tr, Victory.Round, "Round lost")]
    [InlineData(Team.None, Victory.Round, null)]
    [InlineData(Team.Ct, Victory.LastRound, "Victory")]
    [InlineData(Team.Tr, Victory.LastRound, "Defeat")]
    [InlineData(Team.Ct, Victory.Match, null)]
    public void Players_read_whether_their_own_side_has_won(Team own, Victory victory, string? told)
    {
        using var worlds = new RelayWorlds(1);
        worlds.Await(0, static () => RelayTasks.Connect("relay", 5055, "", "1"));
        worlds.Await(0, static () => RelayTasks.CreateRoom("room", new RoomOptions(), TypedLobby.Default, null));
        string[] shown = worlds.In(0, () =>
        {
            RelayNetwork.Client.LocalPlayer.SetTeam(own);
            WinnersView view = WinnersView.Add(new SceneObject("Canvas").With(new Canvas()));
            view.ShowTeamWin(Team.Ct, null, "", "", victory);
            // Looks only at active texts directly below "Own outcome", so the names of the winning
            // side don't count. Renaming that object breaks the test.
            return view.Owner.GetAllBelow<Text>().Where(static text => text.Owner.ActiveInHierarchy && text.Owner.Parent!.Name == "Own outcome").Select(static text => text.Value).ToArray();
        });
        // Null expects no such text at all, not an empty one.
        Assert.Equal(told == null ? [] : [told], shown);
    }
}
