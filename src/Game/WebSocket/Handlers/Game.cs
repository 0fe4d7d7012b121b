/*
 * Passes the server's word about one user on to the running match: a removal goes to the game
 * controller, a chat line to the chat manager as if its sender had spoken.
 */
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Websocket.Handlers;

/// <summary>What concerns the running match. Without one there is nobody to tell.</summary>
sealed class Game : ZurHandler
{
    const int OwnTeam = 1;

    public override void Handle(string method, FoxieMessage message)
    {
        if (GameController.Instance is not { } game || message.FindText("id") is not { } userId)
            return;

        // A chat line needs a sender who is in the relay room now, or it is dropped. Missing text
        // is shown as empty, and any team number but 1 goes to all.
        if (method == "remove")
            game.RemoveUser(userId);
        else if (method == "chat" && ChatManager.Exists && FindPlayer(userId) is { } sender)
            Say(sender, message.FindText("text") ?? "", toOwnTeam: message.FindNumber("team") == OwnTeam);
    }

    static RelayPlayer? FindPlayer(string userId) => RelayNetwork.Client.Room?.Players.FirstOrDefault(player => player.UserId == userId);

    static void Say(RelayPlayer sender, string text, bool toOwnTeam)
    {
        if (toOwnTeam)
            ChatManager.Instance.ReceiveTeamMessage(text, sender);
        else
            ChatManager.Instance.ReceiveAllMessage(text, sender);
    }
}
