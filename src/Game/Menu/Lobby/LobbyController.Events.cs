/*
 * Turns the server's notices about the lobby into chat lines, alerts and steps of the way into a
 * match. Init subscribes the handlers for log-in, lobby changes, lobby events and chat, and
 * OnDestroyed removes them. OnLobbyChanged compares the lobby with shownLobbyId and only marks the
 * screen stale; Update redraws it later. The handlers for members write to lobbyChat, and a search
 * is called off when its party changes.
 */
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

/// <summary>What the server tells of the lobby. The screen hears it also while messages lie over it.</summary>
public sealed partial class LobbyController
{
    /// <summary>After each log-in, and when the menu begins: whatever happened meanwhile.</summary>
    void OnLoggedIn()
    {
        EndOpening();   // the answer went with the line
        // Comes before OnLobbyChanged: Follow begins its step before it first waits, so
        // OpenIfForgotten no longer finds the way at rest and leaves the lobby closed.
        if (services.GetLobby() is { Joinable: false, RelayGame: { } room })
            OnGameRoom(room);
        OnLobbyChanged();
    }

    void OnLobbyChanged()
    {
        isStale = true;
        Lobby? lobby = services.GetLobby();
        // Only an owner searches, so losing that role ends the search. Following suits guests too
        // and ends only with the lobby itself.
        if (lobby == null || !services.IsLobbyOwner)
            way.Cancel(LobbyStep.Searching);
        if (lobby == null)
            way.Cancel(LobbyStep.Following);
        // The log-in after a broken line tells that it has ended. Who knows that the server has, knows it.
        if (lobby == null && shownLobbyId.Length > 0 && services is { IsConnected: false, IsServerClosed: false })
            Dialogs.ShowAlert(LocalizedTerms.Common.Notice, LocalizedTerms.Lobby.Lost);
        // An empty id stands for no lobby, so leaving one counts as a change as well.
        if ((lobby?.Id ?? "") != shownLobbyId)
        {
            shownLobbyId = lobby?.Id ?? "";
            // Otherwise going from a closed lobby into an open one would make Refresh write the
            // line for coming back.
            idle = true;
            if (!lobbyChat.GoOn(shownLobbyId))
                lobbyChat.AddEvent(lobby != null && !services.IsLobbyOwner ? LocalizedTerms.Lobby.GuestHint : LocalizedTerms.Lobby.Hint);
        }

        if (lobby == null || !services.IsLobbyOwner)
            return;
        OpenIfForgotten();
        // This only sends a request. Until the server has stored the mode, OptionsOf shows the
        // same one.
        if (!LobbyData.HasOptions(lobby))
            SetGameMode(GameModeNames.Defuse);
    }

    void OnLobbyEvent(LobbyEvent news)
    {
        string player = news.Player.Name, actor = news.Actor?.Name ?? "";
        switch (news.Kind)
        {
            case LobbyEventKind.Joined:
                OnMemberJoined(player);
                break;
            case LobbyEventKind.Invited:
                OnMemberInvited(actor, player);
                break;
            case LobbyEventKind.OwnerChanged:
                OnOwnerChanged(player);
                break;
            case LobbyEventKind.Kicked:
                OnMemberKicked(news.Player, actor);
                break;
            case LobbyEventKind.Left:
                OnMemberLeft(player);
                break;
            case LobbyEventKind.InvitationRevoked:
                OnInviteRevoked(actor, player);
                break;
            case LobbyEventKind.InvitationRefused:
                OnInviteDeclined(player);
                break;
        }
    }

    void OnMemberJoined(string player)
    {
        lobbyChat.AddEvent(LocalizedTerms.Lobby.MemberJoined.With(player));
        // StartSearch has handed over the members' ids as the expected players, and that list is
        // now out of date.
        way.Cancel(LobbyStep.Searching);
    }

    void OnMemberInvited(string actor, string player) => lobbyChat.AddEvent(LocalizedTerms.Lobby.MemberInvited.With(actor, player));

    void OnOwnerChanged(string player) => lobbyChat.AddEvent(LocalizedTerms.Lobby.OwnerChanged.With(player));

    void OnMemberKicked(Friend player, string actor)
    {
        // The removed player gets an alert instead of a chat line. Their own steps end in
        // OnLobbyChanged, once the lobby is null.
        if (services.IsOwnPlayer(player))
        {
            Dialogs.ShowAlert(LocalizedTerms.Common.Notice, LocalizedTerms.Lobby.Removed);
            return;
        }

        lobbyChat.AddEvent(LocalizedTerms.Lobby.MemberKicked.With(actor, player.Name));
        way.Cancel(LobbyStep.Searching);
    }

    void OnMemberLeft(string player)
    {
        lobbyChat.AddEvent(LocalizedTerms.Lobby.MemberLeft.With(player));
        way.Cancel(LobbyStep.Searching);
    }

    void OnInviteRevoked(string actor, string player) => lobbyChat.AddEvent(LocalizedTerms.Lobby.InviteRevoked.With(actor, player));

    void OnInviteDeclined(string player) => lobbyChat.AddEvent(LocalizedTerms.Lobby.InviteDeclined.With(player));

    void OnChatMessage(LobbyChatMessage message)
    {
        // The sender is looked up among the present members: a message from anybody else, or
        // without a lobby, is dropped.
        if (services.GetLobby() is { } lobby && Array.Find(lobby.Members, member => member.Id == message.SenderId) is { } sender)
            lobbyChat.AddMessage(sender, message.Text);
    }
}
