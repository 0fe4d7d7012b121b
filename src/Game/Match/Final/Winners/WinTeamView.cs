/*
 * Announces the side that has won the match on a large card, for its last round as well as for the
 * match as a whole. Add builds the card and remembers where it rests. ShowTeam fills in the side,
 * the reasons and the best player, and sets the clock, passed, to zero. Update then advances the
 * clock, and Apply turns it into the motion: the card falls into place, the fighter comes in from
 * the left, and the best player fades in last.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// The side that has won the match: one of its fighters looks out over the card's edge, and below the title stands the best player.
/// </summary>
sealed class WinTeamView : View
{
    /// <summary>From the screen's top to the card's lower edge.</summary>
    public const float Bottom = Top + Height;

    /// <summary>
    /// With Height this puts Bottom at 264.
    /// </summary>
    const float Top = 92;
    const float Width = 900;

    const float Height = 172;

    /// <summary>How far the fighter looks out.</summary>
    const float HeadRoom = 72;

    /// <summary>
    /// Counted from the card's left edge. The fighter's window is 330 wide, so the texts begin 50
    /// inside it.
    /// </summary>
    const float TextLeft = 280;

    /// <summary>From the middle of their window: the attackers' rifle is longer.</summary>
    const float CtX = -25;
    /// <summary>
    /// The attackers are mirrored here, so this is the opposite of the 70 that DrawView uses for
    /// the same picture unmirrored.
    /// </summary>
    const float TrX = -70;

    // What happens when, in seconds.
    const float FighterComes = 0.1f;
    /// <summary>
    /// The last of the motions to start, so Update takes the end of the whole from it.
    /// </summary>
    const float MvpComes = 0.25f;

    static readonly TextStyle TitleStyle = TextStyles.Display with { LetterSpacing = -0.025f, Size = 46 };

    Image ground = null!;
    Image fighter = null!;
    Text title = null!;
    Text decision = null!;
    OwnOutcome outcome = null!;
    BestPlayerView best = null!;
    Text bestCaption = null!;
    /// <summary>
    /// Where the card rests, read once in Add. Apply adds its displacement to this and not to the
    /// current position, or the offsets would pile up.
    /// </summary>
    Vector2 place;
    float fighterX;
    float passed;

    /// <summary>
    /// WinRoundView takes its fighter from here as well. Each side but Ct gets the picture of Tr.
    /// </summary>
    public static Sprite PictureOf(Team side) => Assets.Load<PictureSprite>($"pictures/interface/side_{(side == Team.Ct ? "ct" : "tr")}.png");

    public static WinTeamView Add(SceneObject parent)
    {
        const float bandHeight = 62;
        SceneObject root = parent.AddElement("Side", Rectangle.At(Corner.Top, 0, Top - HeadRoom, Width, Height + HeadRoom));
        SceneObject card = root.AddElement("Card", Rectangle.Along(Side.Bottom, Height));
        card.Add(new Mask { Radius = Shapes.PanelRadius });
        Image ground = card.AddImage("Ground", Rectangle.Fill());
        card.AddFacets(Width, Height, 100);
        card.AddImage("Band", Rectangle.Along(Side.Bottom, bandHeight), null, Colors.Night.WithAlpha(0.42f));

        // A child of the root and not of the card, whose mask would cut off what looks out over
        // the edge.
        SceneObject window = root.AddElement("Window", Rectangle.At(Corner.BottomLeft, 0, 0, 330, Height + HeadRoom));
        window.Add(new Mask { Radius = Shapes.PanelRadius });
        Image fighter = window.AddImage("Fighter", Rectangle.At(Corner.Top, CtX, -32, 560, 560));

        // Counted from the root's top, which lies HeadRoom above the card: the title starts 6
        // below the card's edge.
        Text title = root.AddText("Title", Rectangle.At(Corner.TopLeft, TextLeft, HeadRoom + 6, Width - TextLeft - 20, 70), "", TitleStyle);
        SceneObject line = root.AddElement("Decision", Rectangle.At(Corner.TopLeft, TextLeft, HeadRoom + 72, Width - TextLeft - 20, 30));
        line.Add(new HorizontalLayout { Spacing = 12, Alignment = Corner.Left, Stretch = false });
        OwnOutcome outcome = OwnOutcome.Add(line, 30, 20);
        Text decision = line.AddText("Text", Rectangle.Fitted(), "", new TextStyle(19, FontWeight.SemiBold, 1.3f));
        SceneObject row = root.AddElement("Best player", Rectangle.At(Corner.BottomLeft, TextLeft, 0, Width - TextLeft - 20, bandHeight));
        row.Add(new HorizontalLayout { Spacing = 12, Alignment = Corner.Left, Stretch = false });
        var face = new FramedFace(row, Rectangle.Sized(44, 44), 6, 2.5f);
        Image badge = row.AddImage("Badge", Rectangle.Sized(34, 34));
        // Takes the width that face, badge and music leave. Caption and reason of 21 each fit into
        // the 44 with 2 between them.
        SceneObject words = row.AddElement("Words", Rectangle.Sized(0, 44, grow: 1));
        SceneObject caption = words.AddElement("Caption", Rectangle.Along(Side.Top, 21));
        caption.Add(new HorizontalLayout { Spacing = 6, Alignment = Corner.Left, Stretch = false });
        caption.AddImage("Star", Rectangle.Sized(14, 14), Icons.Star, Colors.Accent);
        Text why = words.AddText("Why", Rectangle.Along(Side.Bottom, 21), "", TextStyles.Strong);
        why.Overflow = TextOverflow.Dots;   // the music is beside it
        root.Active = false;

        // The music is added to the row only here, after the words, and so stands at their right;
        // likewise the caption's text after its star.
        return root.Add(new WinTeamView
        {
            outcome = outcome,
            ground = ground,
            fighter = fighter,
            title = title,
            decision = decision,
            best = row.Add(new BestPlayerView { Face = face, Badge = badge, Why = why, Music = EquippedSoundView.Add(row, Rectangle.Sized(0, 42)) }),
            bestCaption = caption.AddText("Text", Rectangle.Fitted(), "", new TextStyle(15, FontWeight.SemiBold, 1.35f), Colors.Accent),
            place = root.Get<Rectangle>()!.Position,
        });
    }

    /// <param name="why">The best player is the best.</param>
    /// <param name="how">The side has won.</param>
    public void ShowTeam(Team side, RelayPlayer? mvp, string why, string how, Victory victory)
    {
        bool isCt = side == Team.Ct;
        // Showing comes before the filling, but Apply at the end of this method sets the start of
        // the motion before it returns.
        Show();
        title.Value = isCt ? LocalizedTerms.Winners.CtWinMatch : LocalizedTerms.Winners.TrWinMatch;
        decision.Value = how;
        outcome.Show(side, victory);
        ground.Color = side.Colors().Wide;
        fighter.Sprite = PictureOf(side);
        fighterX = isCt ? CtX : TrX;
        fighter.Rectangle.Scale = new Vector2(isCt ? 1 : -1, 1);   // both look towards the title
        best.ShowPlayer(mvp, why, withAuthor: true);
        // After the last round the title already speaks of the match, while the best player is
        // still that of the round.
        bestCaption.Value = victory == Victory.Match ? LocalizedTerms.Winners.MatchMvp : LocalizedTerms.Winners.RoundMvp;
        passed = 0;
        Apply();
    }

    public override void Update(float seconds)
    {
        // The check comes before the clock advances, so the step that passes the end is still
        // applied and leaves everything at its final value. After that nothing moves until
        // ShowTeam resets the clock.
        if (passed > MvpComes + Motion.Announce)
            return;
        passed += seconds;
        Apply();
    }

    /// <summary>
    /// Works from passed alone, so calling it twice changes nothing. Before a part's turn its share
    /// of time is negative, and it relies on Motion.Arrive giving 0 for that.
    /// </summary>
    void Apply()
    {
        const float fall = 40, fighterWay = 120;
        float come = Motion.Arrive(passed / Motion.Announce);
        // Positions count upwards: the card starts 40 above its place and sinks.
        Rectangle.Position = place + new Vector2(0, fall * (1 - come));
        Owner.GetOrAdd<CanvasGroup>().Alpha = come;
        float fighterComes = Motion.Arrive((passed - FighterComes) / Motion.Announce);
        // The fighter starts 120 to the left: for Ct it goes from -145 to -25, for Tr from -190 to
        // -70. The 32 matches the offset given in Add.
        fighter.Rectangle.Position = new Vector2(fighterX - (fighterWay * (1 - fighterComes)), 32);
        fighter.Color = Color.White.WithAlpha(fighterComes);
        best.Owner.GetOrAdd<CanvasGroup>().Alpha = Motion.Arrive((passed - MvpComes) / Motion.Announce);
    }
}
