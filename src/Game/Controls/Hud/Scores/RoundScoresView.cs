/*
 * Lays out two halves of a panel, one for each team, with a fixed number of columns that are built
 * once and refilled for each round. Add creates the columns through its local Fill and leaves the
 * panel switched off. ShowRound picks and ranks the players of each side, passes them to the
 * columns by index, and shows the panel when all are filled. Columns without a player are switched
 * off.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.Controls;

/// <summary>Whom everybody brought down in the round that is over: both sides side by side, the best of each first, and a star for the player of the round.</summary>
public sealed class RoundScoresView : View
{
    const int MostPlayers = 5;

    const float Width = 820, Height = 128, Bottom = 44;

    /// <summary>
    /// The index is the rank within the side: 0 is the best.
    /// </summary>
    readonly Column[] ct = new Column[MostPlayers], tr = new Column[MostPlayers];

    public static RoundScoresView Add(SceneObject parent)
    {
        SceneObject root = parent.AddElement("Round's scores", Rectangle.At(Corner.Bottom, 0, Bottom, Width, Height));
        root.Add(new Mask { Radius = Shapes.PanelRadius });
        root.Add(new HorizontalLayout { Spacing = Space.Hair });
        var view = new RoundScoresView();
        Fill(view.ct, "Ct", Colors.Ct.Wide);
        Fill(view.tr, "Tr", Colors.Tr.Wide);
        root.Add(new OpeningMotion());
        root.Active = false;
        return root.Add(view);

        void Fill(Column[] side, string name, Color color)
        {
            SceneObject half = root.AddImage(name, Rectangle.Sized(0, 0, grow: 1), null, color).Owner;
            half.AddFacets(Width / 2, Height, 180);
            SceneObject line = half.AddElement("Players", Rectangle.Fill());
            line.Add(new HorizontalLayout { Alignment = Corner.Center });
            // Each column gets an equal part of its half: 820 / 2 / 5 = 82 units.
            for (int i = 0; i < side.Length; i++)
                side[i] = new Column(line, Width / 2 / side.Length);
        }
    }

    /// <param name="best">Of all, or null.</param>
    public void ShowRound(IReadOnlyList<RelayPlayer> players, RelayPlayer? best)
    {
        // Both sides are filled before Show, so the panel never opens with the players of an
        // earlier round.
        Fill(ct, Team.Ct);
        Fill(tr, Team.Tr);
        Show();

        void Fill(Column[] columns, Team side)
        {
            // Descending, as the comparer puts the better player higher. With seven on a side, the
            // last two are left out.
            RelayPlayer[] row = [.. players.PlayersOfTeam(side).OrderDescending(new RoundEliminationsComparer()).Take(MostPlayers)];
            // Runs over all columns, not just over the players found: with three players, columns
            // 3 and 4 get null and switch themselves off.
            for (int i = 0; i < columns.Length; i++)
                columns[i].Show(row.ElementAtOrDefault(i), best);
        }
    }

    /// <summary>A player's face, name and kills, one below the other.</summary>
    sealed class Column
    {
        readonly SceneObject place;
        readonly Image own;
        readonly FramedFace face;
        readonly Text name;
        readonly Text kills;
        readonly Image skull;
        readonly SceneObject star;

        public Column(SceneObject line, float width)
        {
            place = line.AddElement("Player", Rectangle.Sized(width, 0));
            own = place.AddImage("Own", Rectangle.Fill(), null, Colors.Own);
            face = new FramedFace(place, Rectangle.At(Corner.Top, 0, 14, 42, 42), 4, 2);
            // A child of the face's frame, placed relative to its corner and reaching beyond it.
            // The variable holds the pill's object, so switching that off hides the star inside it
            // too.
            star = face.Place.AddImage("Best", Rectangle.At(Corner.TopRight, -10, -8, 22, 22), RoundedShape.Pill, Colors.Accent).Owner;
            star.AddImage("Star", Rectangle.At(Corner.Center, 0, 0, 16, 16), Icons.Star, Colors.OnAccent);
            name = place.AddText("Name", Rectangle.Along(Side.Top, 22, 60, Space.Tight), "", TextStyles.Strong, null, Corner.Center);
            name.Overflow = TextOverflow.Dots;
            SceneObject count = place.AddElement("Kills", Rectangle.Along(Side.Bottom, 32, 10));
            count.Add(new HorizontalLayout { Alignment = Corner.Center, Spacing = Space.Tight, Stretch = false });
            skull = count.AddImage("Skull", Rectangle.Sized(20, 20), Icons.Skull);
            kills = count.AddText("Number", Rectangle.Fitted(), "", TextStyles.Question with { EvenDigits = true });
        }

        /// <param name="player">Null if the side has fewer.</param>
        public void Show(RelayPlayer? player, RelayPlayer? best)
        {
            // An empty column returns early and keeps its old contents, which stay hidden until
            // the next player overwrites them.
            place.Active = player != null;
            if (player == null)
                return;
            own.Enabled = player.IsLocal;
            // The player isn't null here, so with no best player at all the star stays off.
            star.Active = player == best;
            face.Show(player, player.EdgeColor());
            name.Value = player.ShortName();
            kills.Write(player.GetRoundKills());
            // Whoever brought down nobody still has a 0, but number and skull are dimmed to 0.45
            // so that the others stand out.
            kills.Color = skull.Color = player.GetRoundKills() > 0 ? Colors.Text : Colors.Text.WithAlpha(0.45f);
        }
    }
}
