namespace Quorvane.Zandrove.Effects;

/// <summary>What the camera shows of a death.</summary>
public enum DeathLook
{
    /// <summary>The killer for a moment: a flight to them follows.</summary>
    BeforeFlight,

    /// <summary>The killer, until one knows who and where they are.</summary>
    Killer,

    /// <summary>The fire that has killed them.</summary>
    Explosion,
}
