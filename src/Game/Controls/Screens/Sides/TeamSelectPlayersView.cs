/*
 * Lists the players of one side in a fixed set of five rows. Add creates the rows once, and
 * SetPlayers refills them from the top, hiding those left over, so no elements are made or
 * destroyed as players come and go. Order and choice of the players are up to the caller.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>Who plays on a side. The own player stands where they would like to be.</summary>
public sealed class TeamSelectPlayersView : View
{
    const int MostPlayers = 5;
    const float RowHeight = 40;
    const float RowWidth = 212;

    /// <summary>
    /// Filled by Add, which must have run before SetPlayers can use the rows.
    /// </summary>
    readonly Row[] rows = new Row[MostPlayers];

    /// <param name="corner">At the lower edge.</param>
    public static TeamSelectPlayersView Add(SceneObject parent, Corner corner)
    {
        // Five rows have only four gaps, so the gap counted after the last one is taken off: 5 ×
        // 40 plus four times the spacing.
        const float height = (MostPlayers * (RowHeight + Space.Tight)) - Space.Tight;
        SceneObject list = parent.AddElement("Players", Rectangle.At(corner, Space.Screen, Space.Screen, RowWidth, height));
        list.Add(new VerticalLayout { Spacing = Space.Tight, Alignment = corner });
        var view = new TeamSelectPlayersView();
        for (int i = 0; i < MostPlayers; i++)
            view.rows[i] = new Row(list);
        return list.Add(view);
    }

    public void SetPlayers(IEnumerable<RelayPlayer> players)
    {
        // Anyone beyond the fifth is dropped, so a player who must be seen has to come earlier.
        RelayPlayer[] shown = [.. players.Take(MostPlayers)];
        // Runs over all rows, not just the players: with three players, the last two rows get null
        // and vanish.
        for (int i = 0; i < MostPlayers; i++)
            rows[i].Show(i < shown.Length ? shown[i] : null);
    }

    sealed class Row
    {
        readonly SceneObject owner;
        readonly Image ground;
        readonly Image edge;
        readonly PlayerFace face;
        readonly Text name;

        public Row(SceneObject list)
        {
            ground = list.AddImage("Player", Rectangle.Sized(0, RowHeight), Shapes.Control);
            owner = ground.Owner;
            owner.Add(new HorizontalLayout { Padding = new Edges(4, 0, 12, 0), Spacing = 10, Alignment = Corner.Left, Stretch = false });
            edge = owner.AddImage("Edge", Rectangle.Fill(), Shapes.ControlOutline, Colors.Accent);
            // The outline spans the row and must not take a place in its layout before the face.
            edge.Rectangle.IgnoresLayout = true;
            face = PlayerFace.Add(owner, "Face", Rectangle.Sized(32, 32));
            name = owner.AddText("Name", Rectangle.Sized(0, 21, grow: 1), "", TextStyles.Strong);
            name.Overflow = TextOverflow.Dots;
        }

        public void Show(RelayPlayer? player)
        {
            // A hidden row keeps its old content, which does no harm: showing it again overwrites
            // all of it.
            owner.Active = player != null;
            if (player == null)
                return;
            // The own player's row is set apart twice, by a tinted ground and by the outline.
            ground.Color = player.IsLocal ? Colors.Accent.WithAlpha(0.24f) : Colors.Night.WithAlpha(0.42f);
            edge.Enabled = player.IsLocal;
            face.Show(player);
            name.Value = player.ShortName();
        }
    }
}
