using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>Whether the player's side is the one that has won, on yellow if so: nobody has to remember which side they are on.</summary>
sealed class OwnOutcome : View
{
    Image ground = null!;
    Text text = null!;

    public static OwnOutcome Add(SceneObject parent, float height, float textSize)
    {
        SceneObject plate = parent.AddPlate("Own outcome", Rectangle.Sized(0, height), Color.Clear, new Edges(10, 0), 0);
        return plate.Add(new OwnOutcome { ground = plate.Require<Image>(), text = plate.AddText("Text", Rectangle.Fitted(), "", new TextStyle(textSize, FontWeight.Bold, 1.2f)) });
    }

    /// <summary>Who has no side sees nothing, and after the match the player's own card says it.</summary>
    /// <param name="winner">A side.</param>
    public void Show(Team winner, Victory victory)
    {
        Team own = RelayNetwork.Client.LocalPlayer.GetTeam();
        SetVisible(own != Team.None && victory != Victory.Match);
        bool hasWon = own == winner;
        ground.Color = hasWon ? Colors.Accent : Colors.Night;
        text.Color = hasWon ? Colors.OnAccent : Colors.Text;
        text.Value = victory == Victory.Round
            ? hasWon ? LocalizedTerms.Winners.RoundWon : LocalizedTerms.Winners.RoundLost
            : hasWon ? LocalizedTerms.Statistics.Win : LocalizedTerms.Statistics.Defeat;
    }
}
