/*
 * Builds a card at the top of the screen and shows it for a few seconds per round. Add assembles
 * the card once and hands its two texts to the view; ShowRound fills both and starts the showing
 * with Pass, while TellNote exchanges the lower text alone.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>Announces a round, with what decides the match or what the player has to do. It is gone before anybody may move.</summary>
public sealed class RoundTitleView : PassingView
{
    const float Top = 104;
    const float Height = 116;

    Text title = null!;
    Text note = null!;

    protected override float Stay => 2.8f;

    protected override Vector2 Entrance => new(0, 30);

    public static RoundTitleView Add(SceneObject parent)
    {
        SceneObject card = parent.AddElement("Round", Rectangle.At(Corner.Top, 0, Top, 0, Height));
        card.Get<Rectangle>()!.FitWidth = true;
        card.Add(new Mask { Radius = Shapes.PanelRadius });
        card.Add(new Image { Sprite = Shapes.Panel, Color = Colors.Dock, TakesPointer = false });
        card.Add(new VerticalLayout { Padding = new Edges(44, 12, 44, 16), Alignment = Corner.Center, Stretch = false });
        // The facets and the accent line ignore the layout, so it stacks only the two texts.
        card.AddFacets(500, Height, 100).Rectangle.IgnoresLayout = true;
        card.AddImage("Line", Rectangle.Along(Side.Bottom, 4), null, Colors.Accent).Rectangle.IgnoresLayout = true;
        Text title = card.AddText("Title", Rectangle.Fitted(), "", TextStyles.Display with { LetterSpacing = -0.02f }, null, Corner.Center);
        Text note = card.AddText("Note", Rectangle.Fitted(), "", new TextStyle(18, FontWeight.SemiBold, 1.3f), Colors.TextCalm, Corner.Center);
        card.Active = false;
        return card.Add(new RoundTitleView { title = title, note = note });
    }

    public void ShowRound(int number, string text)
    {
        title.Value = LocalizedTerms.Defuse.Round.With(number);
        TellNote(text);
        Pass();
    }

    /// <summary>
    /// Doesn't call Pass, so the time on screen isn't started again: RoundStartingState uses this
    /// when the bomb reaches its carrier after the title.
    /// </summary>
    public void TellNote(string text) => note.Value = text;
}
