/*
 * Offers a range of quality levels as radio buttons with translated captions. SetRange fills the
 * options, and SetValue looks a value up among them, so the range has to be set before values are
 * shown.
 */
namespace Quorvane.Zandrove.Settings.Video;

/// <summary>One button for each level of quality that can be chosen.</summary>
public sealed class QualityLvlField : RadioButtonGroup<QualityLevel>
{
    public void SetRange(QualityLevel lowest, QualityLevel highest)
    {
        if (highest < lowest)
            throw new ArgumentException($"{highest} is lower than {lowest}.", nameof(highest));
        SetFormatter(Caption);
        // GetValues sorts by unsigned size, which would put Disabled, being -1, behind VeryHigh;
        // Order sorts by the signed number. VeryLow to High gives four buttons: 0, 1, 2, 3.
        SetOptions([.. Enum.GetValues<QualityLevel>().Where(level => level >= lowest && level <= highest).Order()]);
    }

    /// <summary>
    /// Throws for a number without a name, so a new level needs its caption here.
    /// </summary>
    public static string Caption(QualityLevel level) => level switch
    {
        QualityLevel.Disabled => LocalizedTerms.Settings.Disabled,
        QualityLevel.VeryLow => LocalizedTerms.Settings.VeryLow,
        QualityLevel.Low => LocalizedTerms.Settings.Low,
        QualityLevel.Medium => LocalizedTerms.Settings.Medium,
        QualityLevel.High => LocalizedTerms.Settings.High,
        QualityLevel.VeryHigh => LocalizedTerms.Settings.VeryHigh,
        _ => throw new ArgumentException($"There is no level of quality {(int)level}.", nameof(level)),
    };

    /// <summary>The extremes give way to what lies next to them where they aren't offered.</summary>
    protected override void SetValue(QualityLevel newValue) => base.SetValue(newValue switch
    {
        QualityLevel.VeryHigh when !Options.Contains(newValue) => QualityLevel.High,
        QualityLevel.VeryLow when !Options.Contains(newValue) => QualityLevel.Low,
        _ => newValue,
    });
}
