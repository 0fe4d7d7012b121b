using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

/// <summary>
/// A networked object that each room has once. The master client creates it, every client finds it through
/// <see cref="Instance"/>. It hears the relay's callbacks while it is in use. Overrides call the base.
/// </summary>
public abstract class SceneRelayBehavior<T> : RelayBehavior, IPooledObject
    where T : SceneRelayBehavior<T>
{
    static readonly Logger Log = Logger.Create(typeof(T));
    static readonly SharedComponent<T> Shared = new();
    static readonly Slot<Action> Ready = new();

    Exception? failure;

    /// <summary>Raised on arrival, when <see cref="Instance"/> gives the new object. The object's end drops all subscribers.</summary>
    public static event Action InstanceReady
    {
        add => Ready.Value += value;
        remove => Ready.Value -= value;
    }

    public static T Instance => Shared.Current
        ?? throw new InvalidOperationException($"The room's {typeof(T).Name} has not arrived. Ask Exists, or wait for InstanceReady.");

    /// <summary>True while the room's object is in use here. One that lies in the pool doesn't count.</summary>
    public static bool Exists => Shared.Current != null;

    /// <summary>
    /// Ends when the object exists. The master client makes it; whoever becomes master while waiting does so in their place.
    /// An object that can't start is taken back, and the routine fails.
    /// </summary>
    public static IEnumerator<Wait> Create(object?[]? data = null)
    {
        while (!Exists)
        {
            if (RelayNetwork.Client.IsMasterClient)
            {
                Make(data);
                yield break;
            }

            yield return Wait.Frame;
        }
    }

    static void Make(object?[]? data)
    {
        RelayObject? made = RelayNetwork.Client.InstantiateRoomObject(typeof(T).Name, Vector3.Zero, Quaternion.Identity, data);
        if (Exists)
            return;
        if (made != null)
            RelayNetwork.Client.Destroy(made);
        throw made?.Instance is SceneObject item && item.GetRequiredComponent<T>().failure is { } cause
            ? new InvalidOperationException($"The room's {typeof(T).Name} could not start: {cause.Message}", cause)
            : new InvalidOperationException($"The pool gave no {typeof(T).Name}. Register it before the room creates it.");
    }

    /// <summary>Reads what the creator gave the object.</summary>
    public virtual void PostInitialize(object?[]? data)
    {
    }

    public virtual void OnPoolCreate() => Owner.Active = false;

    public virtual void Initialize() => Owner.Active = true;

    public virtual void OnReturnToPool()
    {
        RelayNetworkExtension.Listeners.Remove(this);
        Shared.Forget(this);
        Owner.Active = false;
    }

    public override void OnDestroyed()
    {
        RelayNetworkExtension.Listeners.Remove(this);
        Shared.Forget(this);
        Ready.Value = null;
    }

    protected internal override void OnArrived(MessageInfo info)
    {
        Log.Debug($"{typeof(T).Name} has arrived.");
        failure = null;
        try
        {
            PostInitialize(info.Object.Data);
        }
        catch (Exception e)
        {
            failure = e;
            throw;
        }

        Shared.Store((T)this);
        RelayNetworkExtension.Listeners.Add(this);
        Ready.Value?.Invoke();
    }
}
