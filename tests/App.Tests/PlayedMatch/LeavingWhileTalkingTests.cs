/*
 * Leaves a match while the voice key is down and checks that the microphone gathers nothing more.
 * It is read twice: shortly after the leaving has begun, and again some time after it has
 * completed.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Settings.Audio;
using Quorvane.Zandrove.Voice;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.PlayedMatch;

/// <summary>No microphone listens on after the match.</summary>
public sealed class LeavingWhileTalkingTests : IDisposable
{
    readonly TestScreen screen = new("Match");

    public void Dispose() => screen.Dispose();

    [Fact]
    public void The_microphone_closes_when_the_match_is_left_with_the_key_held()
    {
        AudioSettingsStore.Instance.Current.VoiceChatEnabled = true;
        // Set before the match runs, so that the recording uses this microphone, which the test
        // can read itself.
        IMicrophone microphone = screen.World.Audio.Microphone = new ClipMicrophone(new SoundClip([1000], 1, VoiceSpeaker.SampleRate), screen.World.Clock);
        screen.Until(static () => GameController.Instance?.CurrentStateId == GameStateId.Running, 60);
        screen.Input.Press(Key.V);
        screen.Until(static () => VoiceManager.Instance!.IsRecording, 1);
        screen.Step(1);

        // Kept and not awaited, because the steps below have to move the game on meanwhile. V is
        // never released.
        Task left = GameManager.Instance.LeaveAsync(finished: false, null);
        screen.Step(3);
        Assert.False(Listens());
        screen.Until(() => left.IsCompleted, 10);
        screen.Step(60);
        Assert.False(Listens());

        // Nobody else takes what an open one has heard.
        bool Listens()
        {
            screen.Step(30);
            return microphone.Read(new short[VoiceSpeaker.SampleRate]) > 0;
        }
    }
}
