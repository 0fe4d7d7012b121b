using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

/// <summary>A component of a networked object.</summary>
public abstract class RelayBehavior : RelayComponent
{
    RelayView? view;

    public RelayView NetView => view ??= this.GetRequiredComponent<RelayView>();

    /// <summary>Whose view id it is; 0 for the room's own.</summary>
    public static int OwnerActorOf(int viewId) => RelayObject.OwnerActorOf(viewId);

    /// <summary>True when a call names a sender and that is the player of this client.</summary>
    public static bool IsFromLocalPlayer(MessageInfo info) => info.Sender?.IsLocal == true;

    /// <summary>The object has come into the room, on this client, its owner's or any other.</summary>
    protected internal virtual void OnArrived(MessageInfo info)
    {
    }
}
