/*
 * Gives the radio buttons for FieldOfViewType their captions, through a formatter that maps each
 * value to its localized term.
 */
namespace Quorvane.Zandrove.Settings.Game;

/// <summary>How large one's own weapon is drawn.</summary>
public sealed class FieldOfViewTypeField : RadioButtonGroup<FieldOfViewType>
{
    /// <summary>
    /// A value without an arm throws; add one before offering another option.
    /// </summary>
    protected override void UseDefaultFormatter() => SetFormatter(static type => type switch
    {
        FieldOfViewType.Standard => LocalizedTerms.GameSettings.FieldOfViewStandard,
        FieldOfViewType.Increased => LocalizedTerms.GameSettings.FieldOfViewIncreased,
        _ => throw new ArgumentOutOfRangeException(nameof(type), type, "There is no such field of view."),
    });
}
