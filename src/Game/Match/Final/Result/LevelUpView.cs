/*
 * Animates a player's experience from the total before the match to the total after it. A caller
 * can first use ShowLevel, while the gain is still unknown, and then ShowEarnedXp, which resets
 * the state, works out the speed and shows the panel. From then on Update raises the shown part of
 * the gain each frame, derives level and bar from before + shown, and celebrates when the level
 * changes. Levels are counted from 0 inside and from 1 on the screen.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Profile;

namespace Quorvane.Zandrove.Match;

/// <summary>Lets the experience of the match flow into the player's level, and celebrates each new one.</summary>
public sealed class LevelUpView : View
{
    const float PauseAtStart = 1;

    /// <summary>A whole bar takes so many seconds, and all of the experience never more: then the next panel comes.</summary>
    const float SecondsForBar = 2;
    const float MostSeconds = 2.4f;

    const float RaysTurn = 6;   // degrees a second

    Image badge = null!;
    SceneObject celebration = null!;
    Image rays = null!;
    Text title = null!;
    Text rank = null!;
    Text earnedText = null!;
    Text xpText = null!;
    Text neededText = null!;
    Text advice = null!;
    Image heldBar = null!;
    Image earnedBar = null!;
    Image flash = null!;

    long before;
    int earned;
    /// <summary>
    /// Stays at the level from before the match, while the level below it in this list follows the
    /// animation. ShowExperience compares the two to know whether the old experience still belongs
    /// in the bar.
    /// </summary>
    int levelBefore;
    int level;
    /// <summary>
    /// The part of the gain that has flowed in so far, from 0 to earned. It keeps fractions, so
    /// that the small steps of single frames add up; they are cut off only for display.
    /// </summary>
    float shown;
    float speed;
    float pause;

    /// <summary>The pause belongs to what comes next.</summary>
    bool isPausing;

    static ProfileSettings Levels => Assets.Load<ProfileSettings>(ProfileSettings.Path);

    public static LevelUpView Add(SceneObject parent)
    {
        SceneObject root = ResultTabView.AddStage(parent, "New level", Color.Hex(0x122434, 0.94f));
        root.AddFacets(880, 620, 140).Color = Color.White.WithAlpha(0.45f);
        SceneObject celebration = root.AddElement("Celebration", Rectangle.Fill());
        Image rays = celebration.AddImage("Rays", Rectangle.At(Corner.Top, 0, -154, 700, 700), Assets.Load<PictureSprite>("pictures/interface/rays.png"), Color.White.WithAlpha(0.16f));
        // The rays turn about their pivot, so it goes to the middle, and the position is then
        // given for that point: a top edge at -154 and half of 700 put it 196 below the top. The
        // glow has the same centre, -4 + 200.
        rays.Rectangle.Pivot = new(0.5f);
        rays.Rectangle.Position = new(0, -196);
        celebration.AddImage("Glow", Rectangle.At(Corner.Top, 0, -4, 400, 400), Assets.Load<PictureSprite>("pictures/interface/glow.png"), Colors.Accent.WithAlpha(0.4f));

        Image badge = root.AddImage("Badge", Rectangle.At(Corner.Center, 0, 114, 240, 240));
        SceneObject line = root.AddElement("Numbers", Rectangle.At(Corner.Top, 0, 476, 640, 30));
        TextStyle numbers = new(17, FontWeight.SemiBold, 1.2f, 0, EvenDigits: true);
        SceneObject right = line.AddElement("Of level", Rectangle.Fill());
        right.Add(new HorizontalLayout { Alignment = Corner.Right, Stretch = false });
        SceneObject bar = root.AddElement("Bar", Rectangle.At(Corner.Top, 0, 512, 640, 18));
        bar.Add(new Mask { Radius = 4 });
        bar.AddImage("Ground", Rectangle.Fill(), null, Colors.Line);
        return root.Add(new LevelUpView
        {
            celebration = celebration,
            rays = rays,
            badge = badge,
            title = root.AddText("Level", Rectangle.At(Corner.Top, 0, 336, 800, 72), "", new TextStyle(64, FontWeight.Bold, 1.125f, -0.025f), null, Corner.Center),
            rank = root.AddText("Rank", Rectangle.At(Corner.Top, 0, 410, 800, 28), "", TextStyles.Heading, Colors.TextSoft, Corner.Center),
            earnedText = line.AddText("Earned", Rectangle.Fill(), "", numbers, Colors.Accent),
            xpText = right.AddText("Now", Rectangle.Fitted(), "", numbers),
            neededText = right.AddText("Needed", Rectangle.Fitted(), "", numbers, Colors.TextSoft),
            advice = root.AddText("Advice", Rectangle.At(Corner.Top, 0, 546, 640, 28), "", TextStyles.Strong, null, Corner.Center),
            earnedBar = AddFilling("Earned", Colors.Accent),
            heldBar = AddFilling("Held before", Colors.Text),
            flash = bar.AddImage("Flash", Rectangle.Fill(), null, Color.Clear),
        });

        // Both fillings start at the left of the same bar. The earned one is added first, so the
        // held one lies over it and only the gain stays visible in the accent colour.
        Image AddFilling(string name, Color color)
        {
            Image filling = bar.AddImage(name, Rectangle.Fill(), null, color);
            filling.Fill = FillMode.FromLeft;
            return filling;
        }
    }

    /// <summary>The player's badge and the next one. They would come a moment after the level's name.</summary>
    public static void ReadBadgesAhead()
    {
        int level = Levels.LevelAt(ProfileManager.Experience).Level;
        BadgeOf(level).Texture.ReadAhead();
        // At the highest level there is no next badge, so the limit keeps the index in range and
        // the same badge is read again.
        BadgeOf(Math.Min(level + 1, Levels.MaxLevel)).Texture.ReadAhead();
    }

    /// <summary>Until it is known what the match brings. The pause before that begins already.</summary>
    /// <param name="experience">All that the player had before the match.</param>
    public void ShowLevel(long experience)
    {
        // Resets everything with a gain of 0. The text and the flag have to be set after this
        // call, because it writes the text itself and clears the flag.
        ShowEarnedXp(experience, 0);
        earnedText.Value = "";
        isPausing = true;
    }

    /// <param name="experience">All that the player had before the match.</param>
    /// <param name="advice">How to get some, for those who got none.</param>
    public void ShowEarnedXp(long experience, int xp, string advice = "")
    {
        // After ShowLevel the pause goes on from where it is. If 0.4 of its 1 second have passed,
        // 0.6 remain; if the answer took longer than the pause, the bar starts at once.
        if (!isPausing)
            pause = PauseAtStart;
        isPausing = false;
        (before, earned, shown) = (experience, Math.Max(0, xp), 0);
        level = levelBefore = Levels.LevelAt(before).Level;
        // The faster of two speeds wins. If the level needs 1000, a gain of 600 runs at 500 a
        // second and takes 1.2 seconds; a gain of 2400 runs at 1000 a second and takes 2.4. The
        // speed stays the same when a new level is reached.
        speed = Math.Max(Levels.XpToNextLevel(level) / SecondsForBar, earned / MostSeconds);
        // At the highest level a gain of 0 is shown as such, since there is no next level whose
        // missing experience could be named instead.
        bool bringsNothing = earned == 0 && level < Levels.MaxLevel;
        earnedText.Value = bringsNothing
            ? LocalizedTerms.LevelUp.XpToNextLevel.With(Levels.XpToNextLevel(level) - Levels.LevelAt(before).Xp)
            : LocalizedTerms.LevelUp.EarnedXp.With(earned);
        this.advice.Value = bringsNothing ? advice : "";
        earnedText.Color = bringsNothing ? Colors.TextSoft : Colors.Accent;
        celebration.Active = false;
        flash.Color = Color.Clear;
        ShowLevel();
        ShowExperience();
        Show();
    }

    public override void Update(float seconds)
    {
        if (celebration.Active)
            rays.Rectangle.Rotation -= RaysTurn * seconds;
        // Counts down even while there is nothing to add, which is how the time spent waiting
        // after ShowLevel is taken off the pause.
        pause -= seconds;
        if (pause > 0 || shown >= earned)
            return;
        // The limit makes the last step land on the gain itself, so the check above ends the
        // animation.
        shown = Math.Min(earned, shown + (speed * seconds));
        int now = Levels.LevelAt(before + (long)shown).Level;
        // A long frame may pass several levels at once. Then the last of them is shown, with one
        // celebration.
        if (now != level)
        {
            level = now;
            ShowLevel();
            Celebrate();
        }

        ShowExperience();
    }

    static PictureSprite BadgeOf(int level) => Assets.Load<PictureSprite>($"pictures/interface/{Levels.Levels[level].Icon}.png");

    void ShowLevel()
    {
        LevelDefinition definition = Levels.Levels[level];
        badge.Sprite = BadgeOf(level);
        title.Value = LocalizedTerms.Common.Level.With(level + 1);
        rank.Value = definition.ShownName();
        neededText.Value = $" / {Levels.XpToNextLevel(level)}";
    }

    void ShowExperience()
    {
        // A float, so that the divisions below keep their fractions; with whole numbers the bars
        // would stay at 0 until the level was full.
        float needed = Levels.XpToNextLevel(level);
        int xp = Levels.LevelAt(before + (long)shown).Xp;
        xpText.Write(xp);
        earnedBar.FillAmount = xp / needed;
        // With 300 of 1000 held before and 200 flowed in, the held bar is at 0.3 and the earned
        // one at 0.5. On a new level all of the bar's content comes from this match, so the held
        // part is 0.
        heldBar.FillAmount = level == levelBefore ? Levels.LevelAt(before).Xp / needed : 0;
    }

    void Celebrate()
    {
        celebration.Active = true;
        badge.Owner.GetOrAdd<Pulse>().Scale(1.6f, 1, Motion.Announce, Motion.Pop);
        flash.Color = Color.White;
        flash.Owner.GetOrAdd<Pulse>().Fade(1, 0, Motion.Announce, Motion.Leave);
    }
}
