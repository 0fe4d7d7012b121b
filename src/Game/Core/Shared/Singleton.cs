using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>
/// A component that exists once, from the moment in which its owner creates it. In its creation call it is already
/// reachable. Whoever overrides <see cref="OnDestroyed"/> calls the base.
/// </summary>
public abstract class Singleton<T> : Component
    where T : Singleton<T>, new()
{
    static readonly SharedComponent<T> Shared = new();

    public static T Instance => Shared.Current
        ?? throw new InvalidOperationException($"There is no {typeof(T).Name} yet, or no longer. Call {typeof(T).Name}.Create first.");

    public static bool Exists => Shared.Current != null;

    /// <summary>Throws when the creation call does, and leaves nothing behind then.</summary>
    public static void Create()
    {
        if (Exists)
            throw new InvalidOperationException($"There is a {typeof(T).Name} already. Destroy it before creating another.");
        var made = new T();
        Shared.Store(made);
        var item = new SceneObject(typeof(T).Name);
        item.Add(made);
        if (made.CreationError is not { } error)
            return;
        item.World.DestroyNow(item);
        throw new InvalidOperationException($"{typeof(T).Name} could not be created: {error.Message}", error);
    }

    /// <summary>Runs once, when the instance is reachable: the subclass's initialisation.</summary>
    public abstract override void OnCreated();

    public override void OnDestroyed() => Shared.Forget(this);
}
