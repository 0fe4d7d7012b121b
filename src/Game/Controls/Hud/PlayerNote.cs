/*
 * Builds a hidden card holding a framed face and a line of text, and fills it for one player at a
 * time. Add creates the scene objects, switches the card off and hands the view the parts that
 * change. ShowPlayer may be called again and again: it overwrites colour, face and text, and only
 * then makes the card visible. No timer runs here, so hiding it is up to the caller.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.Controls;

/// <summary>Tells something about a player, beside their face.</summary>
sealed class PlayerNote : View
{
    public const float Height = 44;

    Image ground = null!;
    FramedFace face = null!;
    Text text = null!;

    public static PlayerNote Add(SceneObject parent, Rectangle place)
    {
        SceneObject card = parent.AddElement("Note", place);
        place.FitWidth = true;
        card.Add(new Mask { Radius = Shapes.PanelRadius });
        card.Add(new HorizontalLayout { Padding = new Edges(8, 0, 16, 0), Spacing = Space.Medium, Alignment = Corner.Left, Stretch = false });
        Image ground = card.AddImage("Ground", Rectangle.Fill());
        RawImage facets = card.AddFacets(500, Height, 180);
        // Both backgrounds stay out of the horizontal layout, or they would take places in the row
        // beside the face and the text.
        ground.Rectangle.IgnoresLayout = facets.Rectangle.IgnoresLayout = true;
        SceneObject frame = card.AddElement("Frame", Rectangle.Sized(30, 30));
        var face = new FramedFace(frame, Rectangle.Fill(2), 3, 2);
        Text text = card.AddText("Text", Rectangle.Fitted(), "", new TextStyle(17, FontWeight.Bold, 1.2f));
        card.Active = false;
        return card.Add(new PlayerNote { ground = ground, face = face, text = text });
    }

    /// <param name="said">What they have done.</param>
    public void ShowPlayer(RelayPlayer player, string said)
    {
        SideColors side = player.GetTeam().Colors();
        ground.Color = side.Wide;
        face.Show(player, side.Light);
        text.Value = said;
        Show();
    }
}
