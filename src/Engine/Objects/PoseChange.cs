namespace Quorvane.Engine;

/// <summary>What happens to an object's pose when it gets another parent.</summary>
public enum PoseChange
{
    /// <summary>It stays where it is in the world.</summary>
    KeepWorld,

    /// <summary>Its local values stay, so that it moves with the change of parent.</summary>
    KeepLocal,

    /// <summary>It goes to the new parent's origin, unrotated and unscaled.</summary>
    ResetLocal,
}
