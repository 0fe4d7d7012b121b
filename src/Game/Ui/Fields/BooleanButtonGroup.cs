namespace Quorvane.Zandrove;

/// <summary>A switch with a button for on and one for off.</summary>
public sealed class BooleanButtonGroup : RadioButtonGroup<bool>
{
    protected override void UseDefaultFormatter() => SetFormatter(static on => on ? LocalizedTerms.Common.On : LocalizedTerms.Common.Off);
}
