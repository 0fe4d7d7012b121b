using Quorvane.Engine;
using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

/// <summary>
/// One request to the relay as a task. It lives as a scene object of its own, hears the relay's callbacks until one of them decides the
/// <see cref="Outcome"/>, and is gone afterwards. Every operation ends, at the latest when its time is up.
/// </summary>
public abstract class AsyncOperation<T> : RelayComponent
    where T : AsyncOperation<T>, new()
{
    protected static readonly Logger Log = Logger.Create(typeof(T));

    const float CheckSeconds = 0.1f;

    /// <summary>The relay client gives up a request earlier than this; only a callback that never comes is caught here.</summary>
    const float LimitSeconds = 25;

    /// <summary>None while the operation runs. Of several callbacks between two checks, the last one counts.</summary>
    protected OperationOutcome? Outcome { get; set; }

    protected static RelayClient Client => RelayNetwork.Client;

    CancellationToken Cancellation { get; set; }

    public static T Create(CancellationToken cancellation = default)
    {
        var operation = new SceneObject(typeof(T).Name).Add(new T());
        operation.Cancellation = cancellation;
        operation.Owner.SurviveSceneChange();
        RelayNetworkExtension.Listeners.Add(operation);
        return operation;
    }

    public override void OnConnectionLost(DisconnectCause cause) => Fail(new DisconnectedException(cause));

    /// <summary>Somebody disconnected on purpose: no other callback will come.</summary>
    public override void OnDisconnected() => Outcome ??= new OperationOutcome(new DisconnectedException(DisconnectCause.None));

    public override void OnDestroyed() => RelayNetworkExtension.Listeners.Remove(this);

    protected void Succeed() => Outcome = new OperationOutcome();

    protected void Fail(Exception error) => Outcome = new OperationOutcome(error);

    /// <summary>For a request that the relay client did not start.</summary>
    protected void Refuse(string reason) => Fail(new InvalidPeerStateException(reason, Client.ConnectionState));

    /// <summary>Waits for the outcome if the request was started, and ends the operation.</summary>
    protected async Task Finish()
    {
        if (Outcome == null)
            await CoroutineAwaiter.AwaitRoutine(WaitForOutcome());
        Done();
    }

    protected IEnumerator<Wait> WaitForOutcome()
    {
        for (float waited = 0; Outcome == null; waited += CheckSeconds)
        {
            if (Cancellation.IsCancellationRequested)
                Fail(new OperationCanceledException(Cancellation));
            else if (waited > LimitSeconds)
                Fail(new DisconnectedException(DisconnectCause.DisconnectByClientTimeout));
            else
                yield return Wait.Seconds(CheckSeconds);
        }
    }

    /// <summary>Throws the outcome's error if there is one. The operation's object goes in every case.</summary>
    protected void Done()
    {
        Log.Info("done");
        if (this.Exists())
            World.Destroy(Owner);
        if (Outcome is { Error: { } error })
            throw error;
    }
}
