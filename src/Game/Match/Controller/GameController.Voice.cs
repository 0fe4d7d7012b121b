/*
 * Ties the talk button, the V key and the list of speakers to the one VoiceManager. WireVoice
 * takes its views from GameView, so that must be loaded first. From then on callbacks do the work:
 * pressing and releasing the button starts and stops speech, and both speaking events redraw the
 * list.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Voice;

namespace Quorvane.Zandrove.Match;

/// <summary>Talking with one's own side.</summary>
public abstract partial class GameController
{
    /// <summary>
    /// Set when StartSpeaking first fails, so that further presses don't repeat the alert.
    /// </summary>
    bool knowsOfNoMicrophone;

    void WireVoice()
    {
        VoiceManager voices = VoiceManager.Instance!;
        VoiceButton button = GameView.GetView<VoiceButton>();
        button.TalkPressed = () =>
        {
            if (!voices.StartSpeaking() && !knowsOfNoMicrophone)
            {
                knowsOfNoMicrophone = true;
                GameView.GetView<AlertView>().ShowAlert(LocalizedTerms.Voice.NoMicrophone, Icons.Microphone, Colors.Danger);
            }
        };
        button.TalkReleased = voices.StopSpeaking;
        GameView.Owner.Add(new AnsweringKey { Key = Key.V, Pressed = SayIfVoiceIsOff });
        // The callback below tells only of later changes, so the present state is applied here.
        button.SetVisible(voices.VoiceEnabled);
        voices.VoiceEnabledChanged = button.SetVisible;
        voices.SpeakingStarted += ShowSpeaking;
        voices.SpeakingStopped += ShowSpeaking;
    }

    /// <summary>New players have it off, and know the key from other games.</summary>
    void SayIfVoiceIsOff()
    {
        if (!VoiceManager.Instance!.VoiceEnabled && !WantsCursor.IsAnyShown)
            GameView.GetView<AlertView>().ShowAlert(LocalizedTerms.Voice.IsOff);
    }

    void ShowSpeaking(RelayPlayer player) => GameView.GetView<VoiceChatView>().Refresh(VoiceManager.Instance!.SpeakingPlayers);
}
