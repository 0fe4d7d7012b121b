namespace Quorvane.Zandrove.Weapons;

public enum MagazineState
{
    NotStated = 0,

    /// <summary>In somebody's hand.</summary>
    Attached = 1,

    /// <summary>Let go of: it falls, and lies for a while.</summary>
    Thrown = 2,
}
