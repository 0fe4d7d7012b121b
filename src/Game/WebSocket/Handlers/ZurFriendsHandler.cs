namespace Quorvane.Zandrove.Websocket.Handlers;

/// <summary>Changes of the list of friends, and requests of those who want to be on it.</summary>
sealed class ZurFriendsHandler(FoxieVorn services) : ZurHandler
{
    public override void Handle(string method, FoxieMessage message)
    {
        if (message.FindText("player") is not { } record)
            return;
        if (method == "notice" && message.ContainsKey("accepted"))
            services.FriendAccepted.Invoke(FoxieVorn.ParseFriend(record));
        else if (method == "notice")
            services.FriendRequested.Invoke(FoxieVorn.ParseFriend(record));
        else if (method == "update")
            services.TakeFriend(record, isGone: message.ContainsKey("removed"));
    }
}
