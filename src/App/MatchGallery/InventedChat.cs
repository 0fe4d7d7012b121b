/*
 * Fills a real chat manager with messages from the players of the invented room. Begin spawns the
 * manager as a room object and hands the messages straight to its receiving methods, so no client
 * has to send them. The installed client must be in the room with everybody named here, since
 * PlayerNamed throws for a name it can't find.
 */
using System.Numerics;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.App.MatchGallery;

/// <summary>What the invented players have said so far.</summary>
static class InventedChat
{
    static readonly (string Name, string Text)[] Said =
    [
        ("David", "hello everybody"),
        ("Felix", "good luck"),
        ("Emma", "who has the long rifle on the terrace"),
        ("Clara", "me, and I keep it"),
        ("Henry", "that shot through the stall was luck"),
        ("Greta", "it was not"),
        ("Anna", "nice round, all of you"),
        ("Felix", "one more like that and we talk again. You won't always find me behind the same <b>barrel</b>, you know"),
        ("Marlow", "last one bought nothing, look at him run"),
        ("Boris", "I have a knife and a plan"),
        ("Clara", "the plan is the knife"),
    ];

    /// <summary>Before anybody has health: the dead are not read by the living.</summary>
    public static void Begin()
    {
        var pool = new NetworkObjectPool();
        pool.RegisterSingle<ChatManager>();
        // InventedRoom begins the chat only while there is no pool, so setting it also keeps the
        // messages from being said twice.
        RelayNetwork.Pool = pool;
        RelayNetwork.Client.InstantiateRoomObject(nameof(ChatManager), Vector3.Zero, Quaternion.Identity, null);
        ChatManager chat = ChatManager.Instance;
        chat.Owner.SurviveSceneChange();
        foreach (var (name, text) in Said)
            chat.ReceiveAllMessage(text, InventedRoom.PlayerNamed(name));
        chat.ReceiveTeamMessage("two of them at B", InventedRoom.PlayerNamed("Greta"));
        chat.Mute(InventedRoom.PlayerNamed("Henry"));
    }
}
