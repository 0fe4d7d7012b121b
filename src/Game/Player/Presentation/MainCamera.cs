using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>Marks the camera that the player looks through, for all that asks how far away something is.</summary>
public sealed class MainCamera : Component
{
    /// <summary>As players see without a sight, from above to below, in degrees.</summary>
    public const float FieldOfView = 60;

    static readonly SharedComponent<MainCamera> Shared = new();

    public static MainCamera Instance => Shared.Current
        ?? throw new InvalidOperationException("There is no main camera. Add a MainCamera component to the camera's object.");

    /// <summary>True while a camera is registered.</summary>
    public static bool Exists => Shared.Current != null;

    /// <summary>The camera's own transform.</summary>
    public Transform CachedTransform => Transform;

    public override void OnCreated() => Shared.Store(this);

    public override void OnDestroyed() => Shared.Forget(this);
}
