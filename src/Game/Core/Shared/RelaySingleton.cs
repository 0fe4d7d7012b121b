using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove;

/// <summary>
/// As <see cref="LazySingleton{T}"/>, for components that also hear the relay's callbacks. Whoever overrides
/// <see cref="OnDestroyed"/> calls the base.
/// </summary>
public abstract class RelaySingleton<T> : RelayComponent
    where T : RelaySingleton<T>, new()
{
    static readonly SharedComponent<T> Shared = new();

    public static T Instance
    {
        get
        {
            if (Shared.Current is { } current)
                return current;
            T made = Shared.GetOrMake(static () => new T());
            RelayNetworkExtension.Listeners.Add(made);
            return made;
        }
    }

    public static bool IsCreated => Shared.Current != null;

    public override void OnDestroyed()
    {
        RelayNetworkExtension.Listeners.Remove(this);
        Shared.Forget(this);
    }
}
