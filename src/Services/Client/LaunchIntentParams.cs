namespace Quorvane.Vorn;

/// <summary>What the game was started for, such as joining a friend's lobby.</summary>
public sealed record LaunchIntentParams(int Kind, string FriendId = "", string LobbyId = "")
{
    const int FriendRequests = 1;
    const int LobbyInvite = 3;
    const int ChatMessage = 5;

    public bool IsFriendRequests => Kind == FriendRequests;
    public bool IsLobbyInvite => Kind == LobbyInvite;
    public bool IsChatMessage => Kind == ChatMessage;

    /// <summary>Reads <c>--friend-requests</c>, <c>--join-lobby ID</c> or <c>--open-chat FRIEND</c>; null when none is there.</summary>
    public static LaunchIntentParams? FromCommandLine(IReadOnlyList<string> words)
    {
        for (int i = 0; i < words.Count; i++)
        {
            string next = i + 1 < words.Count && !words[i + 1].StartsWith("--", StringComparison.Ordinal) ? words[i + 1] : "";
            LaunchIntentParams? found = words[i] switch
            {
                "--friend-requests" => new(FriendRequests),
                "--join-lobby" when next.Length > 0 => new(LobbyInvite, LobbyId: next),
                "--open-chat" when next.Length > 0 => new(ChatMessage, FriendId: next),
                _ => null,
            };
            if (found is not null)
                return found;
        }

        return null;
    }
}
