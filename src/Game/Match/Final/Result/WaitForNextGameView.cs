/*
 * Announces the next match on a stage of its own: a picture of the level fills it, with a title
 * and the level's name at the lower left and the time left at the lower right. Add builds all of
 * it once with empty texts, and the setters then fill in their own part, independently of each
 * other. The bonus button starts inactive and this class doesn't switch it on: that is up to
 * whoever holds BonusButton.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match.Level;

namespace Quorvane.Zandrove.Match;

/// <summary>Where the next match will be, and when it begins.</summary>
public sealed class WaitForNextGameView : View
{
    /// <summary>
    /// Add sets these in its object initializer, so an instance made in another way would hold
    /// nulls.
    /// </summary>
    RawImage preview = null!;
    Text title = null!;
    Text levelName = null!;
    Text timeLeft = null!;

    /// <summary>Hidden until the state offers something.</summary>
    public ButtonEx BonusButton { get; private set; } = null!;

    public static WaitForNextGameView Add(SceneObject parent)
    {
        const float margin = 40;
        SceneObject root = ResultTabView.AddStage(parent, "Next match", Colors.Night);
        RawImage preview = root.AddElement("Preview", Rectangle.Fill()).Add(new RawImage());
        root.AddShadeBelow(440, 900, Colors.Night.WithAlpha(0.92f));
        ButtonEx bonus = root.AddButton("Bonus", Rectangle.At(Corner.BottomRight, margin, 136, 280, Space.Control), static () => LocalizedTerms.NextGame.WatchVideo, ButtonLook.Primary);
        bonus.Owner.Active = false;
        return root.Add(new WaitForNextGameView
        {
            preview = preview,
            title = root.AddText("Title", Rectangle.At(Corner.BottomLeft, margin, 106, 560, 24), "", new TextStyle(17, FontWeight.Medium, 1.4f), Colors.TextSoft),
            levelName = root.AddText("Level", Rectangle.At(Corner.BottomLeft, margin, 36, 560, 70), "", TextStyles.Display with { LetterSpacing = -0.025f }),
            timeLeft = root.AddText("Time", Rectangle.At(Corner.BottomRight, margin, 32, 300, 88), "", new TextStyle(84, FontWeight.Bold, 1.05f, -0.03f, EvenDigits: true), null, Corner.Right),
            BonusButton = bonus,
        });
    }

    public void SetLevel(LevelDefinition level)
    {
        preview.Texture = level.FullScreenImage;
        levelName.Value = level.DisplayName;
    }

    public void SetTitle(string text) => title.Value = text;

    public void SetTimeLeft(double seconds) => timeLeft.WriteMinutesSeconds(seconds);

    /// <summary>
    /// Switches off the text's own scene object, and no method of this class switches it on again.
    /// </summary>
    public void HideTimeLeft() => timeLeft.Owner.Active = false;

    /// <summary>
    /// Fitting here rather than in SetLevel covers a picture that is exchanged later.
    /// </summary>
    public override void Update(float seconds) => preview.CutToFit();
}
