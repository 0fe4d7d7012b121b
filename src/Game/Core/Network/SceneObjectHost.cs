/*
 * Connects relay objects to pooled scene objects. Take gets an instance from RelayNetwork.Pool and
 * ties its RelayView to the relay object; Return gives it back and unties it. In between, calls
 * and state updates reach the scene object through RelayObject.Instance, and do nothing when that
 * is no scene object.
 */
using Quorvane.Engine;
using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

/// <summary>Shows the relay's objects as scene objects out of the installed pool.</summary>
sealed class SceneObjectHost : IObjectHost
{
    static readonly Logger Log = Logger.Create(typeof(SceneObjectHost));

    public object? Take(RelayObject created)
    {
        // Without a pool this comparison is false, so the code goes on, gets no item and reports a
        // missing template.
        if (RelayNetwork.Pool?.Accepts(created) == false)
        {
            if (RelayNetwork.Client.IsNews(created.OwnerActorNumber, "no room", out _))
                Log.Error($"Player {created.OwnerActorNumber} made {created}, which the match has no room for; it is not shown.");
            return null;
        }

        SceneObject? item = RelayNetwork.Pool?.Instantiate(created.Template, created.Position, created.Rotation);
        if (item.Exists())
            item.Require<RelayView>().Object = created;
        else if (RelayNetwork.Client.IsNews(created.OwnerActorNumber, "no template", out _))
            Log.Error($"Player {created.OwnerActorNumber} made {created}, but the object pool has no such template; register it before the room creates one.");
        return item;
    }

    public void Return(RelayObject destroyed)
    {
        if (destroyed.Instance is not SceneObject item || !item.Exists())
            return;   // its scene is gone, and it with it
        // The view keeps its Object until Destroy has returned, so code that runs during it can
        // still read the network identity.
        RelayNetwork.Pool?.Destroy(item);
        if (item.Get<RelayView>() is { } view)
            view.Object = null;
    }

    /// <summary>
    /// A call for an object with no living instance is dropped and counts as handled; false comes
    /// only from TryInvoke.
    /// </summary>
    public bool Call(string method, object?[] arguments, MessageInfo info) =>
        info.Object.Instance is not SceneObject item || !item.Exists() || RelayCalls.TryInvoke(item, method, arguments, info);

    public bool WriteStream(RelayObject owned, out ReadOnlySpan<byte> update)
    {
        // Set first because the chain below may stop before WriteState assigns it.
        update = default;
        return owned.Instance is SceneObject item && item.Get<IStateStream>() is { } stream && stream.WriteState(out update);
    }

    public void ReadStream(RelayObject changed, ReadOnlySpan<byte> update, double time)
    {
        if (changed.Instance is SceneObject item)
            item.Get<IStateStream>()?.ReadState(update, time);
    }
}
