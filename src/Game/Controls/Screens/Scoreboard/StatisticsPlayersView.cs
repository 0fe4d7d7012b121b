/*
 * Lays out one side of the scoreboard: a block with emblem, score and name on the left, and five
 * rows for players beside it. Add creates the rows once, hidden; StatisticsView reaches them
 * through Rows to fill, show or hide them, and sets the score and the result through the other
 * methods.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>A side on the scoreboard: its score, and its first five players.</summary>
public sealed class StatisticsPlayersView : View
{
    /// <summary>
    /// Five rows of 40 take 200, which leaves 16 for the four gaps between them. Another row height
    /// or another MostPlayers needs a new value here.
    /// </summary>
    public const float Height = 216;
    public const float ScoreWidth = 128;

    const int MostPlayers = 5;

    static readonly TextStyle NameStyle = new(13, FontWeight.SemiBold, 1.2f);

    readonly StatisticsPlayerView[] rows = new StatisticsPlayerView[MostPlayers];
    Image emblem = null!;
    Text score = null!;
    Text sideName = null!;

    public ReadOnlySpan<StatisticsPlayerView> Rows => rows;

    public static StatisticsPlayersView Add(SceneObject parent, Team side, float fromTop)
    {
        // Decides the emblem's picture, the facets and the name; a side other than Ct counts as
        // the attackers.
        bool isCt = side == Team.Ct;
        SceneObject root = parent.AddElement($"{side}", Rectangle.Along(Side.Top, Height, fromTop));
        SceneObject block = root.AddElement("Side", Rectangle.Along(Side.Left, ScoreWidth));
        block.Add(new Mask { Radius = Shapes.PanelRadius });
        block.AddImage("Ground", Rectangle.Fill(), null, side.Colors().Deep);
        block.AddFacets(ScoreWidth, Height, isCt ? 0 : 400);
        Image emblem = block.AddImage("Emblem", Rectangle.At(Corner.Top, 0, 22, 72, 72), Assets.Load<PictureSprite>($"pictures/interface/emblem_{(isCt ? "ct" : "tr")}.png"));
        var view = new StatisticsPlayersView
        {
            emblem = emblem,
            score = block.AddText("Score", Rectangle.At(Corner.Top, 0, 98, ScoreWidth, 72), "0", TextStyles.Display with { Size = 64, LetterSpacing = -0.03f }, null, Corner.Center),
            sideName = block.AddText("Name", Rectangle.At(Corner.Bottom, 0, 10, ScoreWidth - 8, 26),
                () => isCt ? LocalizedTerms.Match.Defenders : LocalizedTerms.Match.Attackers, NameStyle, null, Corner.Center),
        };
        SceneObject list = root.AddElement("Players", Rectangle.Fill(new Edges(ScoreWidth + Space.Tight, 0, 0, 0)));
        list.Add(new VerticalLayout { Spacing = Space.Tight });
        for (int i = 0; i < MostPlayers; i++)
            view.rows[i] = StatisticsPlayerView.Add(list);
        return root.Add(view);
    }

    public void SetScore(int value) => score.Write(value);

    /// <summary>Where sides have no points, the emblem takes the room of their number.</summary>
    public void SetScoreActive(bool active)
    {
        score.Owner.Active = active;
        // With a score the emblem lies from 22 to 94, just above the number at 98. Without one it
        // grows from 72 to 104 and lies from 48 to 152.
        emblem.Rectangle.Position = new(0, active ? -22 : -48);
        emblem.Rectangle.SizeDelta = new(active ? 72 : 104);
    }

    /// <summary>In place of the side's name.</summary>
    public void ShowResult(string text)
    {
        // Until now the text followed the side's localized name. Nothing here puts that back, so
        // the result stays.
        sideName.Follow(() => text);
        sideName.Style = new TextStyle(20, FontWeight.Bold, 1.2f);
    }
}
