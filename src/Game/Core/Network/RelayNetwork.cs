using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove2;

namespace Quorvane.Zandrove.Relay;

/// <summary>The current world's relay client, tied to the frame and to scene objects.</summary>
public static class RelayNetwork
{
    static readonly Slot<RelayClient> Installed = new();
    static readonly Slot<NetworkObjectPool> InstalledPool = new();

    /// <summary>Throws before <see cref="Install"/>.</summary>
    public static RelayClient Client => Installed.Value
        ?? throw new InvalidOperationException("This world has no relay client. Install one before anything networked is used.");

    public static bool IsInstalled => Installed.Value != null;

    /// <summary>Where networked objects come from. A match installs its own.</summary>
    public static NetworkObjectPool? Pool
    {
        get => InstalledPool.Value;
        set => InstalledPool.Value = value;
    }

    /// <summary>
    /// Gives the current world its client: it delivers at the beginning of each frame and sends at its end. The client is
    /// closed with the world.
    /// </summary>
    public static void Install(RelayClient client)
    {
        World world = World.Current;
        if (Installed.Value != null)
            throw new InvalidOperationException("This world has a relay client already.");
        Installed.Value = client;
        client.Objects = new SceneObjectHost();
        client.Callback = OnCallback;
        client.HandlerFailed = static e => LogException.Instance.Enqueue(e);
        world.AddTurn(FrameStage.Receive, _ => client.Receive());
        world.AddTurn(FrameStage.Send, _ => client.Send());
        world.Disposing += client.Dispose;
    }

    static void OnCallback(RelayCallback kind, object?[]? values)
    {
        // The object itself hears first that it has arrived, so that listeners find it ready.
        if (kind == RelayCallback.ObjectInstantiated && values is [MessageInfo { Object.Instance: SceneObject arrived } info])
            arrived.Get<RelayView>()?.TellArrival(info);
        RelayNetworkExtension.Dispatch(kind, values);
    }
}
