using Quorvane.Engine;
using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

/// <summary>The networked identity of a scene object. Empty while the object lies in its pool.</summary>
public sealed class RelayView : Component
{
    /// <summary>What every client of the room calls this object, or null while it is in no room.</summary>
    [NotCloned]
    public RelayObject? Object { get; internal set; }

    /// <summary>0 while the object is in no room.</summary>
    public int ViewId => Object?.ViewId ?? 0;

    /// <summary>Null for an object of the room.</summary>
    public RelayPlayer? OwnerPlayer => Object?.Owner;

    public int OwnerActorNumber => Object?.OwnerActorNumber ?? 0;

    public bool IsMine => Object?.IsMine == true;

    /// <summary>Whether this client's updates of the object's state leave. Off until the owner switches it on.</summary>
    [NotCloned]
    public bool StreamEnabled
    {
        get => Object?.StreamEnabled == true;
        set
        {
            if (Object != null)
                Object.StreamEnabled = value;
        }
    }

    /// <summary>
    /// Runs a method with a <see cref="RelayCallAttribute"/> on this object's components, on every client, through the server:
    /// here, too, it runs when it comes back.
    /// </summary>
    /// <returns>False when nothing was sent: the object or this client is in no room.</returns>
    public bool Call(string method, CallKeeping keeping, params object?[] arguments) =>
        Object != null && RelayNetwork.Client.Call(Object, method, keeping, arguments);

    internal void TellArrival(MessageInfo info)
    {
        foreach (Component component in Owner.Components)
        {
            if (component is not RelayBehavior behavior)
                continue;
            try
            {
                behavior.OnArrived(info);
            }
            catch (Exception e)
            {
                Logger.Create(typeof(RelayView)).Error(e, Owner);
            }
        }
    }
}
