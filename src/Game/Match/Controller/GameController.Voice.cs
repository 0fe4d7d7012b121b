using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Voice;

namespace Quorvane.Zandrove.Match;

/// <summary>Talking with one's own side.</summary>
public abstract partial class GameController
{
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
        button.SetVisible(voices.VoiceEnabled);
        voices.VoiceEnabledChanged = button.SetVisible;
        voices.SpeakingStarted += ShowSpeaking;
        voices.SpeakingStopped += ShowSpeaking;
    }

    void ShowSpeaking(RelayPlayer player) => GameView.GetView<VoiceChatView>().Refresh(VoiceManager.Instance!.SpeakingPlayers);
}
