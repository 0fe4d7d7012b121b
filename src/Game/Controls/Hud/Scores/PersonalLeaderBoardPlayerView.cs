using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Controls;

/// <summary>One of the best players: face, name, score, and a star for the best of a side.</summary>
public sealed class PersonalLeaderBoardPlayerView : View
{
    Image card = null!;
    PlayerFace picture = null!;
    Image edge = null!;
    SceneObject skull = null!;
    SceneObject star = null!;
    Text name = null!;
    Text score = null!;

    public static PersonalLeaderBoardPlayerView Add(SceneObject parent)
    {
        const float width = 60, face = 30, hidden = Shapes.ControlRadius;
        SceneObject place = parent.AddElement("Player", Rectangle.Sized(width, 0));
        Image card = place.AddImage("Card", Rectangle.Fill(new Edges(0, 0, 0, -hidden)), Shapes.Control, Colors.Dock);
        SceneObject skull = place.AddImage("Dead", Rectangle.At(Corner.Top, 0, 5, face, face), new RoundedShape(4), Colors.Raised).Owner;
        skull.AddImage("Skull", Rectangle.At(Corner.Center, 0, 0, 20, 20), Icons.Skull, Colors.TextFaint);
        PlayerFace picture = PlayerFace.Add(place, "Face", Rectangle.At(Corner.Top, 0, 5, face, face));
        Image edge = picture.Owner.AddImage("Edge", Rectangle.Fill(), new RoundedShape(4, outline: 2));
        SceneObject star = place.AddImage("Leader", Rectangle.At(Corner.TopRight, 1, 0, 20, 20), RoundedShape.Pill, Colors.Accent).Owner;
        star.AddImage("Star", Rectangle.At(Corner.Center, 0, 0, 14, 14), Icons.Star, Colors.OnAccent);
        Text name = place.AddText("Name", Rectangle.Along(Side.Top, 16, 35, Space.Hair), "", TextStyles.Caption, null, Corner.Center);
        name.Overflow = TextOverflow.Dots;
        Text score = place.AddText("Score", Rectangle.Along(Side.Bottom, 21, 3), "", new TextStyle(16, FontWeight.Bold, 1.2f, 0, EvenDigits: true), null, Corner.Center);
        place.Active = false;
        return place.Add(new PersonalLeaderBoardPlayerView { card = card, picture = picture, edge = edge, skull = skull, star = star, name = name, score = score });
    }

    public void ShowPlayer(RelayPlayer player, int? score, bool isLeader)
    {
        skull.Active = player.IsDead();
        picture.Owner.Active = !player.IsDead();
        picture.Show(player);
        card.Color = player.IsLocal ? Colors.Accent : Colors.Dock;
        edge.Color = player.IsLocal ? Colors.OnAccent : player.NameColor();
        star.Active = isLeader;
        name.Value = player.ShortName();
        name.Color = player.IsLocal ? Colors.OnAccent : player.NameColor();
        this.score.Owner.Active = score != null;
        this.score.Write(score ?? 0);
        this.score.Color = player.IsLocal ? Colors.OnAccent : Colors.Text;
    }
}
