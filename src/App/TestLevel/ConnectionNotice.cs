using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.App.TestLevel;

/// <summary>Says so when the others have stopped because the line to them is gone.</summary>
sealed class ConnectionNotice : RelayComponent
{
    public required Text Text { get; init; }

    public override void OnEnabled() => RelayNetworkExtension.Listeners.Add(this);

    public override void OnDisabled() => RelayNetworkExtension.Listeners.Remove(this);

    public override void OnConnectionLost(DisconnectCause cause)
    {
        Text.Value = LocalizedTerms.Play.OthersLost;
        Text.Color = Colors.Accent;
    }
}
