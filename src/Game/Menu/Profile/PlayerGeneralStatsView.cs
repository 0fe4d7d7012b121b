/*
 * Shows the totals from PlayerStats in three panels: fights, aim and facts. Add chooses between a
 * wide and a narrow arrangement once and leaves the numbers empty, so Refresh has to follow before
 * there is anything to read. Refresh can run again at any time, since it only overwrites texts and
 * rings. For the other arrangement the view has to be built anew. The two formatters and the
 * ground are shared with the rows of the weapons.
 */
using System.Globalization;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Profile;

/// <summary>All matches together, in numbers and rings.</summary>
public sealed class PlayerGeneralStatsView : View
{
    const float FirstWidth = 390;

    /// <summary>
    /// Replaces only the separator of thousands. The rest are the invariant defaults of a new
    /// NumberFormatInfo, whatever the player's system uses.
    /// </summary>
    static readonly NumberFormatInfo Numbers = new() { NumberGroupSeparator = "\u2009" };   // a thin space

    StatRing ratio = null!;
    StatRing accuracy = null!;
    StatRing headshotShare = null!;
    Text kills = null!;
    Text deaths = null!;
    Text assists = null!;
    Text playTime = null!;
    Text matches = null!;
    Text shots = null!;
    Text hits = null!;
    /// <summary>
    /// Null in the narrow arrangement, where the row has no room for a fifth fact. The ring for the
    /// share of headshots is there in both.
    /// </summary>
    Text? headshots;

    public static PlayerGeneralStatsView Add(SceneObject parent, bool isNarrow)
    {
        // The panels are placed by fixed numbers that depend on each other. Narrow: 150 and a gap
        // of 12 put the aim at 162, its 104 and another 12 put the facts at 278. Wide: fights and
        // aim share the first 196, so the facts begin at 208. WeaponsStatsView starts below these,
        // so a changed height must be carried through there too.
        float top = isNarrow ? 150 : 196;
        SceneObject item = parent.AddElement("All matches", Rectangle.Fill());
        var view = new PlayerGeneralStatsView();
        view.AddFights(item.AddPanel("Fights", isNarrow ? Rectangle.Along(Side.Top, top) : Rectangle.At(Corner.TopLeft, 0, 0, FirstWidth, top), Ground), isNarrow);
        if (isNarrow)
            view.AddAimInRow(item.AddPanel("Aim", Rectangle.Along(Side.Top, 104, 162), Ground));
        else
            view.AddAim(item.AddPanel("Aim", Rectangle.Between(new(0, 1), new(1, 1), new Edges(FirstWidth + Space.Medium, -top, 0, 0)), Ground));
        view.AddFacts(item.AddPanel("Facts", Rectangle.Along(Side.Top, 84, isNarrow ? 278 : 208), Ground), isNarrow);
        return item.Add(view);
    }

    /// <summary>The ground of each part.</summary>
    internal static Color Ground => Colors.Night.WithAlpha(0.93f);

    public void Refresh()
    {
        // The ring shows kills as a share of kills and deaths together, the number inside shows
        // the ratio: 30 kills and 10 deaths fill three quarters. Without any fight the share is 0,
        // which avoids dividing by zero.
        float fights = PlayerStats.Kills + PlayerStats.Deaths;
        ratio.Show(fights < 1 ? 0 : PlayerStats.Kills / fights, PlayerStats.KillDeathRatio.ToString("0.00", CultureInfo.InvariantCulture));
        ShowPercent(accuracy, PlayerStats.Accuracy);
        ShowPercent(headshotShare, PlayerStats.HeadshotPercent);
        kills.Value = FormatCount(PlayerStats.Kills);
        deaths.Value = FormatCount(PlayerStats.Deaths);
        assists.Value = FormatCount(PlayerStats.Assists);
        // One decimal at most below 100 hours, none from there on: 12.34 becomes "12.3", 12 stays
        // "12" and 250.4 becomes "250".
        double hours = PlayerStats.PlayTime.TotalHours;
        playTime.Value = LocalizedTerms.Profile.Hours.With(hours.ToString(hours < 100 ? "0.#" : "0", CultureInfo.InvariantCulture));
        matches.Value = FormatCount(PlayerStats.MatchesPlayed);
        shots.Value = FormatCount(PlayerStats.Shots);
        hits.Value = FormatCount(PlayerStats.Hits);
        if (headshots != null)
            headshots.Value = FormatCount(PlayerStats.Headshots);
    }

    /// <summary>
    /// Takes 0 to 100, not a share. MathF.Round sends halves to the even neighbour, so 62.5 gives
    /// "62%" and 63.5 gives "64%".
    /// </summary>
    internal static string FormatPercent(float percent) => $"{MathF.Round(percent).ToString(CultureInfo.InvariantCulture)}%";

    /// <summary>"4213" and "52 480".</summary>
    internal static string FormatCount(long count) => count.ToString(count < 10_000 ? "0" : "#,0", Numbers);

    /// <summary>
    /// The ring wants 0 to 1 where the text wants the percent: 37.6 fills 0.376 of the ring and
    /// reads "38%".
    /// </summary>
    static void ShowPercent(StatRing ring, float percent) => ring.Show(percent / 100, FormatPercent(percent));

    void AddFights(SceneObject panel, bool isNarrow)
    {
        float size = isNarrow ? 116 : 148;
        ratio = StatRing.Add(panel, Rectangle.At(Corner.Left, Space.Wide, 0, size, size), 12, static () => LocalizedTerms.Profile.KillsPerDeath);
        // The height is just that of three lines of 34 with two gaps: 102 + 2 × 4 = 110 when
        // narrow, 102 + 2 × 12 = 126 when wide. Another count needs more of it.
        SceneObject column = panel.AddElement("Counts", Rectangle.At(Corner.Left, Space.Wide + size + 26, 0, 190, isNarrow ? 110 : 126));
        column.Add(new VerticalLayout { Spacing = isNarrow ? 4 : 12 });
        kills = AddCount(column, Colors.Text, static () => LocalizedTerms.Statistics.Kills);
        deaths = AddCount(column, Colors.TextSoft, static () => LocalizedTerms.Statistics.Deaths);
        assists = AddCount(column, Colors.TextSoft, static () => LocalizedTerms.Statistics.Assists);
    }

    static Text AddCount(SceneObject column, Color color, Func<string> caption)
    {
        SceneObject line = column.AddElement("Line", Rectangle.Sized(0, 34));
        line.Add(new HorizontalLayout { Spacing = 10, Alignment = Corner.Left, Stretch = false });
        Text number = line.AddText("Number", Rectangle.Fitted(), "", Large, color);
        line.AddText("Caption", Rectangle.Fitted(), caption, TextStyles.Small, Colors.TextSoft);
        return number;
    }

    static TextStyle Large => new(30, FontWeight.Bold, 1.15f, -0.02f, EvenDigits: true);

    void AddAim(SceneObject panel)
    {
        accuracy = AddHalf(0.25f, static () => LocalizedTerms.Profile.Accuracy);
        headshotShare = AddHalf(0.75f, static () => LocalizedTerms.Profile.Headshots);

        StatRing AddHalf(float at, Func<string> caption)
        {
            const float size = 128;
            // Both anchors have the same x, so the half is a line without width at a quarter or
            // three quarters of the panel. Ring and caption bring their own sizes and stand
            // centred on it.
            SceneObject half = panel.AddElement("Half", Rectangle.Between(new(at, 0), new(at, 1)));
            half.AddText("Caption", Rectangle.At(Corner.Bottom, 0, 20, 180, 20), caption, TextStyles.Small with { Size = 14 }, Colors.TextSoft, Corner.Center);
            return StatRing.Add(half, Rectangle.At(Corner.Top, 0, 20, size, size), 12);
        }
    }

    void AddAimInRow(SceneObject panel)
    {
        accuracy = AddHalf(0, static () => LocalizedTerms.Profile.Accuracy);
        headshotShare = AddHalf(0.5f, static () => LocalizedTerms.Profile.Headshots);

        StatRing AddHalf(float from, Func<string> caption)
        {
            const float size = 80;
            // Here each half really spans half of the panel, because the caption fills what the
            // ring leaves free beside it.
            SceneObject half = panel.AddElement("Half", Rectangle.Between(new(from, 0), new(from + 0.5f, 1), new Edges(Space.Wide, 0, 0, 0)));
            half.AddText("Caption", Rectangle.Fill(new Edges(size + Space.Medium, 0, 0, 0)), caption, TextStyles.Small with { Size = 14 }, Colors.TextSoft);
            return StatRing.Add(half, Rectangle.At(Corner.Left, 0, 0, size, size), 8);
        }
    }

    void AddFacts(SceneObject panel, bool isNarrow)
    {
        // Of the panel's 84, 15 go above and 15 below. The 54 that remain are the 36 of the number
        // and the 18 of the caption.
        SceneObject row = panel.AddElement("Row", Rectangle.Fill(new Edges(Space.Wide, 15)));
        row.Add(new HorizontalLayout());
        playTime = AddFact(static () => LocalizedTerms.Profile.Played);
        matches = AddFact(static () => LocalizedTerms.Profile.Matches);
        shots = AddFact(static () => LocalizedTerms.Profile.Shots);
        hits = AddFact(static () => LocalizedTerms.Profile.Hits);
        if (!isNarrow)
            headshots = AddFact(static () => LocalizedTerms.Profile.Headshots);

        Text AddFact(Func<string> caption)
        {
            // Equal growth from a width of 0 gives four or five facts the same share of the row,
            // however long their numbers are.
            SceneObject fact = row.AddElement("Fact", Rectangle.Sized(0, 0, grow: 1));
            fact.AddText("Caption", Rectangle.Along(Side.Bottom, 18), caption, TextStyles.Small, Colors.TextSoft).Overflow = TextOverflow.Dots;
            return fact.AddText("Number", Rectangle.Along(Side.Top, 36), "", isNarrow ? Large with { Size = 25 } : Large);
        }
    }
}
