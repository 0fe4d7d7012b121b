/*
 * Links the room's chat with the match's views and with voice. WireChat prepares the views;
 * OnChatManagerReady subscribes to the chat, which then sends messages to LogMessage and mute
 * changes to ShowMuted.
 */
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Voice;

namespace Quorvane.Zandrove.Match;

/// <summary>What players say to each other.</summary>
public abstract partial class GameController
{
    void WireChat()
    {
        ChatView chat = GameView.GetView<ChatView>();
        GameView.GetView<ChatButton>().Pressed = chat.Show;
        GameView.GetView<StatisticsView>().IsMuted = static player => ChatManager.Exists && ChatManager.Instance.IsMuted(player);
        chat.VisibilityChanged += _ => MakeRoom();
    }

    /// <summary>Also after each way back into the room: the room's chat is then the same object as before.</summary>
    void OnChatManagerReady()
    {
        // Taking the handler off first keeps it attached once, however often this runs; otherwise
        // a message would be logged twice after a return.
        ChatManager.Instance.MessageReceived -= LogMessage;
        ChatManager.Instance.MessageReceived += LogMessage;
        ChatManager.Instance.MuteChanged -= ShowMuted;
        ChatManager.Instance.MuteChanged += ShowMuted;
        GameView.GetView<ChatButton>().Show();
    }

    void LogMessage(RelayPlayer sender, string text, bool toAll)
    {
        // Whoever is reading that channel in the chat sees the message there already.
        if (!GameView.GetView<ChatView>().IsReading(toAll))
            GameView.GetView<GameLogsView>().LogPlayerMessage(sender, text, toAll);
    }

    void ShowMuted(RelayPlayer player, bool isMuted)
    {
        // A mute in the chat silences the voice too, and both lists of players are brought up to
        // date.
        if (isMuted)
            VoiceManager.Instance!.Mute(player);
        else
            VoiceManager.Instance!.Unmute(player);
        GameView.GetView<ChatView>().ListPlayers();
        if (GameView.GetView<StatisticsView>().IsVisible)
            GameView.GetView<StatisticsView>().Refresh();
    }
}
