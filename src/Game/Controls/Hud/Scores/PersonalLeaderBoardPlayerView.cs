/*
 * Draws one card of a row of players, made once and then refilled with whichever player stands at
 * that place. Add builds the parts, later ones over earlier ones, and leaves the card switched
 * off. ShowPlayer sets everything that depends on the player on each call, so nothing of the
 * player shown before remains. It doesn't make the card visible: the owner of the row does that.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Controls;

/// <summary>One of the best players: face, score, and a star for whoever leads.</summary>
public sealed class PersonalLeaderBoardPlayerView : View
{
    Image card = null!;
    PlayerFace picture = null!;
    Image edge = null!;
    Image skull = null!;
    SceneObject star = null!;
    Text score = null!;

    public static PersonalLeaderBoardPlayerView Add(SceneObject parent)
    {
        const float width = 46, face = 31, top = 3, skullSize = 25;
        Image card = parent.AddDockField("Player", width);
        SceneObject place = card.Owner;
        // Centred on the face's square: the top is 3 + (31 - 25) / 2 = 6.
        Image skull = place.AddImage("Dead", Rectangle.At(Corner.Top, 0, top + ((face - skullSize) / 2), skullSize, skullSize), Icons.Skull);
        PlayerFace picture = PlayerFace.Add(place, "Face", Rectangle.At(Corner.Top, 0, top, face, face));
        Image edge = place.AddImage("Edge", Rectangle.At(Corner.Top, 0, top, face, face), new RoundedShape(4, outline: 2));
        SceneObject star = place.AddImage("Leader", Rectangle.At(Corner.TopRight, 0, 0, 16, 16), RoundedShape.Pill, Colors.Accent).Owner;
        star.AddImage("Star", Rectangle.At(Corner.Center, 0, 0, 12, 12), Icons.Star, Colors.OnAccent);
        Text score = place.AddText("Score", Rectangle.Along(Side.Bottom, 19, 0), "", new TextStyle(17, FontWeight.Bold, 1.2f, 0, EvenDigits: true), null, Corner.Center);
        place.Active = false;
        return place.Add(new PersonalLeaderBoardPlayerView { card = card, picture = picture, edge = edge, skull = skull, star = star, score = score });
    }

    /// <summary>
    /// A null score hides the number, while 0 is a score like others and is shown.
    /// </summary>
    public void ShowPlayer(RelayPlayer player, int? score, bool isLeader)
    {
        skull.Enabled = player.IsDead();
        skull.Color = player.IsLocal ? Colors.OnAccent : Colors.TextSoft;
        // Face and skull share one spot, so just one of them is on. The edge stays for both.
        picture.Owner.Active = !player.IsDead();
        picture.Show(player);
        // The own card is filled with the accent colour, which is why skull, edge and score switch
        // to the colour meant to be read on it.
        card.Color = player.IsLocal ? Colors.Accent : Color.Clear;
        edge.Color = player.IsLocal ? Colors.OnAccent : player.NameColor();
        star.Active = isLeader;
        this.score.Owner.Active = score != null;
        this.score.Write(score ?? 0);
        this.score.Color = player.IsLocal ? Colors.OnAccent : Colors.Text;
    }
}
