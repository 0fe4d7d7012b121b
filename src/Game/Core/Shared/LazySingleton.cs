using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>
/// A component that exists once and is made when somebody first asks for it. It lies in the active scene and dies with
/// it; the next reader gets a fresh one. Whoever overrides <see cref="OnDestroyed"/> calls the base.
/// </summary>
public abstract class LazySingleton<T> : Component
    where T : LazySingleton<T>, new()
{
    static readonly SharedComponent<T> Shared = new();

    /// <summary>The one component, made if there is none. Not to be read inside its own creation call.</summary>
    public static T Instance => Shared.GetOrMake(static () => new T());

    /// <summary>True while there is one. Asking makes none.</summary>
    public static bool IsCreated => Shared.Current != null;

    public override void OnDestroyed() => Shared.Forget(this);
}
