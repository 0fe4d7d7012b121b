/*
 * Connects the online services with the door in both directions. The constructor subscribes to
 * notices and departures, then runs one Handle method for each area, and these register lambdas
 * that the door calls later. A client first gets a ticket from an auth call and hands it to the
 * handshake, which ties the connection to a player. Calls registered with Handle rely on that and
 * read client.PlayerId, while those registered with HandleBeforeSignIn do without it.
 */
using Quorvane.Vorn.Protobuf;
using OnlineStatus = Quorvane.Vorn.Player.OnlineStatus;

namespace Quorvane.Backend.Rpc;

/// <summary>
/// Opens the online services to clients of the SDK: every remote method as a call of a rule, every notice as an event. Create it before
/// the door starts.
/// </summary>
public sealed partial class RpcServices
{
    /// <summary>
    /// 300 &lt;&lt; 10 is 307,200 bytes, the limit that the door gets for setPlayerAvatar.
    /// </summary>
    const int MostBytesOfPicture = 300 << 10;

    readonly OnlineServices services;
    readonly RpcDoor door;

    public RpcServices(OnlineServices services, RpcDoor door)
    {
        this.services = services;
        this.door = door;
        // Players gets a function to ask this door whether somebody is connected, so it needs no
        // reference to the door itself.
        services.Players.AddDoor(door.IsOnline);
        services.Announced += Push;
        // The event can't wait for a task, so the presence check is started and its result
        // dropped.
        door.PlayerLeft += playerId => _ = services.Players.CheckPresence(playerId);

        HandleSignIn();
        HandleAccountLinks();
        HandlePlayer();
        HandleFriends();
        HandleLobbies();
        HandleGameServers();
        HandleChat();
        HandleClans();
        HandleInventory();
        HandleRecords();
    }

    /// <summary>
    /// Runs for each notice that the services announce. Pushes.Of translates it into a listener, an
    /// event and values; when it gives null, clients are told nothing.
    /// </summary>
    void Push(Notice notice)
    {
        if (Pushes.Of(notice) is { } news)
            door.Push(notice.To, news.Listener, news.Event, news.Values);
    }

    void HandleSignIn()
    {
        door.HandleBeforeSignIn("TestAuthRemoteService", "auth", (string gameId, string gameVersion, Platform platform, string token) =>
            services.Accounts.SignIn(token, new GameVersion(gameId, gameVersion)));

        // Nobody here can verify what these companies say about a player.
        door.HandleBeforeSignIn("GoogleAuthRemoteService", "auth", string (string gameId, string gameVersion, Platform platform, string authCode) =>
            throw new RefusedException(Refusal.SignInNotOffered));
        // The return type has to be written out, because the compiler can't infer one from a
        // lambda that only throws.
        door.HandleBeforeSignIn("FacebookAuthRemoteService", "auth", string (string gameId, string gameVersion, Platform platform, string token) =>
            throw new RefusedException(Refusal.SignInNotOffered));
        door.HandleBeforeSignIn("GameCenterAuthRemoteService", "auth", string (
            string gameId, string gameVersion, Platform platform, string playerId, string bundleId, string publicKeyUrl,
            byte[] signature, byte[] salt, long timestamp, string playerName) => throw new RefusedException(Refusal.SignInNotOffered));

        const string handshake = "HandshakeRemoteService";
        // The order matters. Redeem comes first, so that a ticket which makes it throw leaves the
        // client without a player. SignIn then sets the player that later calls read from
        // client.PlayerId, and only after that is the presence checked, with the game that the
        // ticket was issued for.
        door.HandleBeforeSignIn(handshake, "handshake", (RpcClient client, string ticket) =>
        {
            var (playerId, game) = services.Accounts.Redeem(ticket);
            client.SignIn(playerId);
            return services.Players.CheckPresence(playerId, game);
        });
        door.Handle(handshake, "logout", (RpcClient client) => services.Accounts.SignOut(client.PlayerId));
        door.HandleBeforeSignIn("VornRemoteService", "systemTime", () => services.Now.ToUnixTimeMilliseconds());
    }

    /// <summary>Only accounts at other companies can be linked with a player's, and nobody here can verify those. So there are no links to end, either.</summary>
    void HandleAccountLinks()
    {
        const string service = "AccountLinkRemoteService";
        Accounts accounts = services.Accounts;
        door.Handle(service, "createLinkTicket", (RpcClient client) => accounts.CreateLinkTicket(client.PlayerId));
        door.Handle(service, "getPlayerByTicket", (string linkTicket) => Messages.Of(services.Players.Get(accounts.FindByLinkTicket(linkTicket))));
        // The lookup is made only for its refusal: a ticket that it rejects gets that answer, and
        // one that it accepts still ends in SignInNotOffered. No path links anything.
        door.Handle(service, "linkAccount", Task (string linkTicket) =>
        {
            accounts.FindByLinkTicket(linkTicket);
            throw new RefusedException(Refusal.SignInNotOffered);
        });
        // The checks run from ticket to account type, so a call with both wrong is refused for the
        // ticket. With both right, it is refused because there is nothing to unlink.
        door.Handle(service, "unlinkAccount", Task (string linkTicket, AccountType type) =>
        {
            accounts.FindByLinkTicket(linkTicket);
            Demand.That(Enum.IsDefined(type), Refusal.Invalid);
            throw new RefusedException(Refusal.SignInNotOffered);
        });
    }

    void HandlePlayer()
    {
        const string service = "PlayerRemoteService";
        Players players = services.Players;
        // Presence is looked up separately and put into a copy, so the player that Get returned
        // stays unchanged.
        door.Handle(service, "getPlayer", (RpcClient client) => Messages.Of(players.Get(client.PlayerId) with { Presence = players.PresenceOf(client.PlayerId) }));
        door.Handle(service, "setPlayerName", (RpcClient client, string name) => players.Rename(client.PlayerId, name));
        door.Handle(service, "setPlayerAvatar", (RpcClient client, byte[] image) => players.SetAvatar(client.PlayerId, image), MostBytesOfPicture);
        door.Handle(service, "setPlayerFirebaseToken", (RpcClient client, string token) => players.SetDeviceToken(client.PlayerId, token));
        door.Handle(service, "setOnlineStatus", (RpcClient client) => players.SetStatus(client.PlayerId, OnlineStatus.StateOnline));
        door.Handle(service, "setAwayStatus", (RpcClient client) => players.SetStatus(client.PlayerId, OnlineStatus.StateAway));
    }
}
