namespace Quorvane.Zandrove.Player;

/// <summary>Hears of players as they appear and disappear on this client.</summary>
public interface PlayerListener
{
    void OnLocalPlayerInstantiated(PlayerController player);

    void OnLocalPlayerDestroyed(PlayerController player);

    void OnRemotePlayerInstantiated(PlayerController player);

    void OnRemotePlayerDestroyed(PlayerController player);
}
