/*
 * Shows one level as a clickable card with its picture, name and a row of marks for votes. Add
 * builds the card once and leaves it inactive; SetLevel then fills it and clears what an earlier
 * vote left behind, so it has to come before the votes are set. The card keeps no count of its
 * own: a click only calls VoteClicked, and the marks change when the owner passes in new numbers.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match.Level;

namespace Quorvane.Zandrove.Match;

/// <summary>A level to vote for, and how many players want it.</summary>
public sealed class NextLevelView : View
{
    /// <summary>More are not counted on the card.</summary>
    const int Marks = 6;

    static readonly TextStyle WideName = new(26, FontWeight.Bold, 1.25f, -0.015f);
    static readonly TextStyle NarrowName = WideName with { Size = 21 };

    readonly NextLevelVoteView[] marks = new NextLevelVoteView[Marks];
    RawImage preview = null!;
    Text levelName = null!;
    SceneObject localVote = null!;

    public Action? VoteClicked { get; set; }

    public static NextLevelView Add(SceneObject parent)
    {
        const float margin = 16;
        SceneObject root = parent.AddElement("Level", Rectangle.Sized(0, 0, grow: 1));
        root.Add(new Mask { Radius = Shapes.PanelRadius });
        var view = new NextLevelView { preview = root.AddElement("Preview", Rectangle.Fill()).Add(new RawImage()) };
        root.AddShadeBelow(250, 900, Colors.Night.WithAlpha(0.94f));
        view.levelName = root.AddText("Name", Rectangle.Along(Side.Bottom, 34, 52, margin), "", WideName);
        view.levelName.Overflow = TextOverflow.Dots;
        SceneObject row = root.AddElement("Votes", Rectangle.Along(Side.Bottom, 12, 24, margin));
        row.Add(new HorizontalLayout { Spacing = 5 });
        for (int i = 0; i < Marks; i++)
            view.marks[i] = NextLevelVoteView.Add(row);

        // The tag below is made a child of this outline, so SetLocalVote shows and hides both with
        // one switch.
        view.localVote = root.AddImage("Own vote", Rectangle.Fill(), new RoundedShape(Shapes.PanelRadius, outline: 3), Colors.Accent).Owner;

        // All but its lower right corner lies beyond the card.
        const float hidden = Shapes.PanelRadius;
        // The tag starts one corner radius above and to the left of the card, whose mask cuts that
        // part off. Its height has the radius added, so that 36 units remain visible, and its
        // padding moves the content by the same amount into the visible part.
        Rectangle tagPlace = Rectangle.At(Corner.TopLeft, -hidden, -hidden, 0, 36 + hidden);
        tagPlace.FitWidth = true;
        SceneObject tag = view.localVote.AddImage("Tag", tagPlace, Shapes.Panel, Colors.Accent).Owner;
        tag.Add(new HorizontalLayout { Padding = new Edges(hidden + 10, 0, 14, hidden), Spacing = 6, Alignment = Corner.Left, Stretch = false });
        tag.AddImage("Check", Rectangle.Sized(18, 18), Icons.Check, Colors.OnAccent);
        tag.AddText("Text", Rectangle.Fitted(), static () => LocalizedTerms.NextLevelVote.YourVote, new TextStyle(14, FontWeight.SemiBold, 1.2f), Colors.OnAccent);

        // The button sits on the root, so the whole card takes the click. VoteClicked is read at
        // that moment, which lets the owner assign it after Add.
        root.Add(new Button { Colors = null }).Clicked += () => view.VoteClicked?.Invoke();
        root.Add(new ButtonClickPlay());
        root.Active = false;
        return root.Add(view);
    }

    /// <param name="isNarrow">There are many cards side by side.</param>
    public void SetLevel(LevelDefinition level, bool isNarrow)
    {
        preview.Texture = level.FullScreenImage;
        levelName.Value = level.DisplayName;
        levelName.Style = isNarrow ? NarrowName : WideName;
        // Takes back the darkening that SetChosen gave to a losing card, at once and without a
        // fade.
        preview.FadeTint(Color.White, 0);
        SetLocalVote(false);
        SetVoteCount(0);
    }

    /// <summary>The level has won, or another one did.</summary>
    public void SetChosen(bool chosen) => preview.FadeTint(chosen ? Color.White : new Color(115, 115, 115), Motion.Open);

    public void SetLocalVote(bool isOwn)
    {
        localVote.Active = isOwn;
        // All marks get the colour, empty ones too, so a mark that is filled later already has the
        // right one.
        foreach (NextLevelVoteView mark in marks)
            mark.SetColor(isOwn ? Colors.Accent : Colors.Text);
    }

    public void SetVoteCount(int count)
    {
        // Fills the marks from the first on and empties the rest, so a falling count works as
        // well. With 2 votes the marks 0 and 1 are filled; with 8 all six are, and the other two
        // votes do not show.
        for (int i = 0; i < Marks; i++)
            marks[i].SetChecked(i < count);
    }

    public override void Update(float seconds) => preview.CutToFit();
}
