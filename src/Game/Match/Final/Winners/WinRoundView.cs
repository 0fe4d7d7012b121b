/*
 * Announces the winner of a round in a strip that is as wide as its content: a fighter's head at
 * the left, beside it a line with the side, the own outcome and the reason, and under that the
 * best player. Add builds the nested layouts once and leaves the strip inactive. ShowTeam fills it
 * for the side that has won, and hands the own outcome and the best player on to their own views.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// The side that has won a round, how, and the best player. It is a low strip right below the scores: some still run for cover, and all look
/// at whoever has just decided the round.
/// </summary>
sealed class WinRoundView : View
{
    /// <summary>From the screen's top to its lower edge.</summary>
    public const float Bottom = Top + Height;

    /// <summary>
    /// With Height this puts Bottom at 124.
    /// </summary>
    const float Top = 54;
    const float Height = 70;

    /// <summary>Their head and shoulders.</summary>
    const float FighterWidth = 84, FighterSize = 240, AboveHead = 30;

    Image ground = null!;
    Image fighter = null!;
    Text title = null!;
    OwnOutcome outcome = null!;
    Text decision = null!;
    BestPlayerView best = null!;

    public static WinRoundView Add(SceneObject parent)
    {
        // The width of 0 is only a start: FitWidth on the next line lets the content decide it.
        SceneObject root = parent.AddElement("Round", Rectangle.At(Corner.Top, 0, Top, 0, Height));
        root.Get<Rectangle>()!.FitWidth = true;
        root.Add(new Mask { Radius = Shapes.ControlRadius });
        Image ground = root.Add(new Image { Sprite = Shapes.Control, TakesPointer = false });
        root.Add(new HorizontalLayout { Padding = new Edges(0, 0, 16, 0), Spacing = 14, Alignment = Corner.Left, Stretch = false });
        // The facets are a background 700 wide. Were they part of the layout, they would take a
        // place in the row and stretch the strip.
        root.AddFacets(700, Height, 100).Rectangle.IgnoresLayout = true;
        SceneObject window = root.AddElement("Window", Rectangle.Sized(FighterWidth, Height));
        window.Add(new Mask { Radius = Shapes.ControlRadius });
        // The window cuts a piece of 84 by 70 out of the picture of 240: the middle of its width,
        // and from 30 to 100 below its top.
        Image fighter = window.AddImage("Fighter", Rectangle.At(Corner.Top, 0, -AboveHead, FighterSize, FighterSize));

        SceneObject lines = root.AddElement("Lines", new Rectangle { FitWidth = true, Height = Height });
        // The heights add up to the strip's 70 exactly: 5 above, 32 for the side, 28 for the best
        // player and 5 below. A taller line needs a greater Height.
        lines.Add(new VerticalLayout { Padding = new Edges(0, 5, 0, 5), Alignment = Corner.Left, Stretch = false });
        SceneObject line = lines.AddElement("Side", new Rectangle { FitWidth = true, Height = 32 });
        line.Add(new HorizontalLayout { Spacing = 12, Alignment = Corner.Left, Stretch = false });
        Text title = line.AddText("Title", Rectangle.Fitted(), "", new TextStyle(22, FontWeight.Bold, 1.2f));
        OwnOutcome outcome = OwnOutcome.Add(line, 24, 15);
        Text decision = line.AddText("Decision", Rectangle.Fitted(), "", TextStyles.Strong);
        SceneObject row = lines.AddElement("Best player", new Rectangle { FitWidth = true, Height = 28 });
        row.Add(new HorizontalLayout { Spacing = Space.Small, Alignment = Corner.Left, Stretch = false });
        row.AddImage("Star", Rectangle.Sized(16, 16), Icons.Star, Colors.Accent);
        // The initializers add their elements to the row as they run, so their order puts face,
        // badge, reason and music from left to right after the star.
        var best = new BestPlayerView
        {
            Face = new FramedFace(row, Rectangle.Sized(22, 22), 3, 1.5f),
            Badge = row.AddImage("Badge", Rectangle.Sized(22, 22)),
            Why = row.AddText("Why", Rectangle.Fitted(), "", TextStyles.Strong),
            Music = EquippedSoundView.Add(row, Rectangle.Sized(0, 24)),
        };
        root.Add(new OpeningMotion());
        root.Active = false;
        // The best player's view sits on the row itself, which holds the star too, so the star
        // goes when there is nobody to show.
        return root.Add(new WinRoundView
        {
            ground = ground,
            fighter = fighter,
            title = title,
            outcome = outcome,
            decision = decision,
            best = row.Add(best),
        });
    }

    /// <param name="why">The best player is the best.</param>
    /// <param name="how">The side has won.</param>
    public void ShowTeam(Team side, RelayPlayer? mvp, string why, string how)
    {
        // Each side but Ct is treated as Tr, in the title as in the picture.
        bool isCt = side == Team.Ct;
        title.Value = isCt ? LocalizedTerms.Winners.CtWin : LocalizedTerms.Winners.TrWin;
        // This view knows only won rounds, so the outcome gets the words for a round.
        outcome.Show(side, Victory.Round);
        decision.Value = how;
        ground.Color = side.Colors().Wide;
        fighter.Sprite = WinTeamView.PictureOf(side);
        fighter.Rectangle.Scale = new Vector2(isCt ? 1 : -1, 1);   // both look towards the title
        Show();
        // Without a player only the upper line has content. The author is left out because the
        // music's plate is 24 high, while title and author need 17.5 + 15 = 32.5.
        best.ShowPlayer(mvp, why, withAuthor: false);
    }
}
