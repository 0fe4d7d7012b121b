/*
 * Fetches the texts of notices about friends, lobbies and a closing server. Of is called again at
 * each read, and no string is kept here.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Notifications
    {
        public static string FriendRequest => Of(nameof(Notifications));

        public static string LobbyInvite => Of(nameof(Notifications));

        public static string ServerCloses => Of(nameof(Notifications));

        public static string ServerClosesNow => Of(nameof(Notifications));

        public static string FriendAccepted => Of(nameof(Notifications));
    }
}
