/*
 * Shows the card for a match without a winner: the colours of both sides half and half, a fighter
 * at each end and the title between them. Everything is fixed when Add builds it, so there is
 * nothing to fill in before showing it. Add leaves the card inactive, and Show makes it grow and
 * fade in.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>Nobody has won: both sides share a card like that of a winner.</summary>
sealed class DrawView : View
{
    const float Top = 92;
    const float Width = 900;
    const float Height = 172;

    /// <summary>How far the fighters look out over the card's edge.</summary>
    const float HeadRoom = 72;

    public static DrawView Add(SceneObject parent)
    {
        // The root starts HeadRoom above the card: 92 - 72 = 20 from the top and 244 high, so the
        // card in its lower 172 begins at 92.
        SceneObject root = parent.AddElement("Draw", Rectangle.At(Corner.Top, 0, Top - HeadRoom, Width, Height + HeadRoom));
        SceneObject card = root.AddElement("Card", Rectangle.Along(Side.Bottom, Height));
        card.Add(new Mask { Radius = Shapes.PanelRadius });
        card.AddImage("Defenders", Rectangle.Along(Side.Left, Width / 2), null, Team.Ct.Colors().Wide);
        card.AddImage("Attackers", Rectangle.Along(Side.Right, Width / 2), null, Team.Tr.Colors().Wide);
        card.AddFacets(Width, Height, 100);
        // The fighters belong to the root, as the card's mask would cut off their heads.
        AddFighter(root, Corner.BottomLeft, "ct", -25);
        AddFighter(root, Corner.BottomRight, "tr", 70);
        root.AddText("Title", Rectangle.Along(Side.Bottom, Height), static () => LocalizedTerms.Statistics.Draw, TextStyles.Display with { LetterSpacing = -0.025f }, null, Corner.Center);
        root.Active = false;
        return root.Add(new DrawView());
    }

    public override void Show()
    {
        base.Show();
        // A second showing reuses the Pulse of the first instead of adding another.
        Pulse motion = Owner.GetOrAdd<Pulse>();
        motion.Scale(0.9f, 1, Motion.Announce, Motion.Arrive);
        motion.Fade(0, 1, Motion.Announce, Motion.Arrive);
    }

    /// <summary>They look at each other.</summary>
    /// <param name="x">From the middle of their window: the rifles are of different length.</param>
    static void AddFighter(SceneObject root, Corner corner, string side, float x)
    {
        SceneObject window = root.AddElement("Window", Rectangle.At(corner, 0, 0, 330, Height + HeadRoom));
        window.Add(new Mask { Radius = Shapes.PanelRadius });
        Image fighter = window.AddImage("Fighter", Rectangle.At(Corner.Top, 0, 0, 560, 560), Assets.Load<PictureSprite>($"pictures/interface/side_{side}.png"));
        fighter.Rectangle.Position = new Vector2(x, 32);
    }
}
