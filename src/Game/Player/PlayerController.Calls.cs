/*
 * Carries a player's spawn, death and end of protection through the relay. The public methods send
 * a call by name; the private ones that receive it write the outcome into the owner's RelayPlayer,
 * on the owner's client as well. Each receiver first asks IsFromOwner, so an order from anybody
 * else is logged and changes nothing.
 */
using System.Diagnostics.CodeAnalysis;
using Quorvane.Relay;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Player;

/// <summary>What a player's owner tells the whole room, in its order. Nobody else may.</summary>
public sealed partial class PlayerController
{
    /// <summary>Announces a player who has just been made.</summary>
    public void SendInstantiate(int health, int armor, bool hasHelmet, bool untouchable, float untouchableDuration)
    {
        if (!NetView.IsMine || Health > 0)
        {
            Log.Error("Only the owner announces a player, and a living one never again.", Owner);
            return;
        }

        // The receiver is found by name, so these values must keep the order of its parameters.
        NetView.Call(nameof(InstantiateViaServer), CallKeeping.WithObject, health, armor, hasHelmet, untouchable, untouchableDuration);
    }

    /// <summary>Asks the room to let this client's player die.</summary>
    public void RequestDie() => NetView.Call(nameof(DieViaServer), CallKeeping.None);

    /// <summary>Ends the protection after the spawn.</summary>
    public void RequestCancelUntouchable()
    {
        if (NetView.IsMine)
            NetView.Call(nameof(CancelUntouchableViaServer), CallKeeping.WithObject);
        else
            Log.Error("Only the owner ends a player's protection.", Owner);
    }

    /// <summary>Takes the object from every client.</summary>
    public void DestroyPlayer()
    {
        if (NetView is { IsMine: true, Object: { } networked })
            RelayNetwork.Client.Destroy(networked);
        else
            Log.Error("Only the owner destroys a player.", Owner);
    }

    [RelayCall]
    void InstantiateViaServer(int health, int armor, bool hasHelmet, bool untouchable, float untouchableDuration, MessageInfo info)
    {
        if (!IsFromOwner(info, out RelayPlayer? player))
            return;
        player.SetHealth(health);
        player.SetArmor(armor);
        player.SetHasHelmet(hasHelmet);
        player.SetUntouchable(untouchable);
        player.SetUntouchableDuration(untouchableDuration);
        // The time comes with the message, not from this client's clock.
        player.SetSpawnTime(info.Time);
        // Comes after the vitals, because PostInitialize shows the player and raises an event
        // whose listeners may read them.
        if (NetView.IsMine)
            PostInitialize();
    }

    [RelayCall]
    void DieViaServer(MessageInfo info)
    {
        if (!IsFromOwner(info, out RelayPlayer? player))
            return;
        // Returning to the pool clears OwnerPlayer, but the local variable still holds the owner,
        // so the lines below reach the right player.
        if (NetView.IsMine)
            DestroyPlayer();
        player.SetHealth(0);
        player.SetArmor(0);
    }

    [RelayCall]
    void CancelUntouchableViaServer(MessageInfo info)
    {
        // Only the flag falls; the duration and spawn time stay as they were set.
        if (IsFromOwner(info, out RelayPlayer? player))
            player.SetUntouchable(false);
    }

    /// <summary>
    /// In the pool OwnerPlayer is null, so a call that arrives then is refused too. On true, the
    /// caller gets a player that isn't null.
    /// </summary>
    bool IsFromOwner(MessageInfo info, [NotNullWhen(true)] out RelayPlayer? player)
    {
        player = OwnerPlayer;
        if (player != null && info.SenderActorNumber == OwnerId)
            return true;
        Log.Error($"Player {info.SenderActorNumber} gave an order to the player of {OwnerId}; ignored.", Owner);
        return false;
    }
}
