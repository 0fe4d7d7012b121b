using Quorvane.Vorn.Friends;

namespace Quorvane.Zandrove.Websocket.Handlers;

/// <summary>Changes of the list of friends, and requests of those who want to be on it.</summary>
sealed class ZurFriendsHandler(FoxieVorn services) : ZurHandler
{
    public override void Handle(string method, FoxieMessage message)
    {
        if (message.FindText("player") is not { } record)
            return;
        Friend friend = FoxieVorn.ParseFriend(record);
        if (method == "notice")
            services.FriendRequested.Invoke(friend);
        if (method != "update")
            return;

        List<object?> records = [.. services.Profile.GetRecords(ProfileKeys.Friends)];
        int place = records.FindIndex(known => FoxieVorn.ParseFriend((string)known!).Id == friend.Id);
        bool isGone = message.ContainsKey("removed");
        if (place < 0 && !isGone)
            records.Add(record);
        else if (place >= 0 && isGone)
            records.RemoveAt(place);
        else if (place >= 0)
            records[place] = record;
        services.Profile.Put(ProfileKeys.Friends, records);
        services.FriendUpdated.Invoke(friend);
    }
}
