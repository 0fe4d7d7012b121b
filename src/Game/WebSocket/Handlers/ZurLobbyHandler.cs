/*
 * Passes what the server sends about the lobby on to the shared services, sorted by method name.
 * "update" and "room" are dealt with in Handle, while "event" goes to TellEvent, which tells chat
 * from member events.
 */
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;

namespace Quorvane.Zandrove.Websocket.Handlers;

/// <summary>The own lobby, and invitations to others'.</summary>
sealed class ZurLobbyHandler(FoxieVorn services) : ZurHandler
{
    public override void Handle(string method, FoxieMessage message)
    {
        switch (method)
        {
            case "update":
                // Stored before LobbyChanged is invoked, so a listener that reads the profile
                // finds the new table.
                services.Profile.Put(ProfileKeys.Lobby, message.FindTable(ProfileKeys.Lobby));
                services.LobbyChanged.Invoke();
                break;
            case "room" when RoomText.Read(message.FindText("room") ?? "") is var (region, name):
                services.LobbyRoomPublished.Invoke(new Vorn.Player.VornRelayGame(region, name, ""));
                break;
            case "event" when services.IsInLobby:
                TellEvent(message);
                break;
        }
    }

    void TellEvent(FoxieMessage message)
    {
        if (message.FindText("event") is not { } kind)
            return;
        // Every kind but MemberEvent counts as chat. A member event is dropped without a player or
        // with a kind number that LobbyEventKind doesn't define; a missing actor is passed on as
        // null.
        if (kind != LobbyKeys.MemberEvent)
            services.LobbyChatReceived.Invoke(new LobbyChatMessage(kind, message.FindText("text") ?? "", 0));
        else if (Find(message, "player") is { } player && (LobbyEventKind?)message.FindNumber("kind") is { } known && Enum.IsDefined(known))
            services.LobbyEventHappened.Invoke(new LobbyEvent(known, player, Find(message, "actor")));
    }

    static Friend? Find(FoxieMessage message, string key) => message.FindText(key) is { } record ? FoxieVorn.ParseFriend(record) : null;
}
