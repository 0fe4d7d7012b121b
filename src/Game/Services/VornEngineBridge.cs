using Microsoft.Extensions.Logging;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove;

/// <summary>Ties the services SDK to the world: it ends with this component, and its ticket opens the relay.</summary>
sealed class VornEngineBridge(VornClient client) : Component
{
    static readonly TimeSpan TimeToEnd = TimeSpan.FromSeconds(5);

    public override void OnCreated() => client.SignedIn.Add(OnSignedIn);

    public override void OnPaused() => Note("The game is suspended while signed in.");

    public override void OnResumed() => Note("The game goes on, still signed in.");

    public override void OnDestroyed()
    {
        VornInstances.Set(null);

        // The world's files may go next, so the SDK's last writes are waited for.
        if (!client.DisposeAsync().AsTask().Wait(TimeToEnd))
            client.Log.LogWarning("The services SDK didn't end within {Seconds} s.", TimeToEnd.TotalSeconds);
    }

    /// <summary>Comes on a thread of the SDK.</summary>
    void OnSignedIn()
    {
        string ticket = client.GameSettingsService.Get(GameSettingsService.RelayTicket) ?? "";
        World.MainThread.Post(() =>
        {
            if (RelayNetwork.IsInstalled)
                RelayNetwork.Client.Ticket = ticket;
        });
    }

    void Note(string what)
    {
        if (client.IsOnline)
            client.Log.LogInformation("{What}", what);
    }
}
