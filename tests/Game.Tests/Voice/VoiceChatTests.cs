using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Settings.Audio;
using Quorvane.Zandrove.Voice;
using Xunit;

namespace Quorvane.Zandrove.Tests.Voice;

/// <summary>Who hears whom, and when the microphone is open.</summary>
public sealed class VoiceChatTests : IDisposable
{
    const int Speaker = TalkingMates.Speaker, Mate = TalkingMates.Mate, Opponent = TalkingMates.Opponent;

    readonly TalkingMates mates = new();

    RelayWorlds Worlds => mates.Worlds;

    public void Dispose() => mates.Dispose();

    [Fact]
    public void Only_the_own_side_hears_who_talks()
    {
        Talk(true);
        double[] heard = Listen(2);
        Assert.InRange(heard[Mate], 1.4, 2);
        Assert.Equal(0, heard[Opponent]);
        Assert.True(SeesSpeaking(Speaker) && SeesSpeaking(Mate) && !SeesSpeaking(Opponent));

        Talk(false);
        Listen(0.6);
        Assert.False(SeesSpeaking(Speaker) || SeesSpeaking(Mate));
        Assert.Equal(0, Listen(1)[Mate]);

        In(Mate, voices => voices.Mute(RelayNetwork.Client.Room!.Players.First(static player => player.ActorNumber == 1)));
        Talk(true);
        Assert.Equal(0, Listen(1)[Mate]);
        Assert.False(SeesSpeaking(Mate));
    }

    /// <summary>One syllable fits into a single piece, which must not wait for the next words.</summary>
    [Theory]
    [InlineData(0.1)]
    [InlineData(0.25)]
    [InlineData(1)]
    public void Each_utterance_is_heard_whole_and_then_there_is_silence(double seconds)
    {
        Talk(true);
        double heard = Listen(seconds)[Mate];
        Talk(false);
        heard += Listen(1)[Mate];
        Assert.InRange(heard, seconds * 0.6, seconds + 0.1);
        Assert.Equal(0, Listen(1)[Mate]);
    }

    /// <summary>Whoever switches voice chat off or changes sides while talking must not be overheard.</summary>
    [Fact]
    public void The_microphone_closes_with_the_voice()
    {
        Talk(true);
        Listen(0.5);
        In(Speaker, static _ => RelayNetwork.Client.LocalPlayer.SetTeam(Team.Tr));
        Assert.Equal(0, Listen(0.3)[Opponent]);
        In(Speaker, static voices => Assert.False(voices.IsRecording));

        Talk(true);
        double[] heard = Listen(1);
        Assert.Equal(0, heard[Mate]);
        Assert.InRange(heard[Opponent], 0.5, 1);

        In(Speaker, static voices => voices.DisableVoice());
        Assert.False(SeesSpeaking(Speaker));
        Talk(true);   // does nothing now
        In(Speaker, static voices => Assert.False(voices.IsRecording));
        Listen(0.6);
        Assert.False(SeesSpeaking(Opponent));
    }

    /// <summary>However talking ends, the key that is still held doesn't begin it again.</summary>
    [Theory]
    [InlineData("a text field takes the keyboard")]
    [InlineData("the button is hidden for a moment")]
    [InlineData("voice chat is switched off and on")]
    [InlineData("the window is left")]
    public void The_microphone_stays_closed_until_the_key_is_pressed_anew(string trouble)
    {
        VoiceButton button = null!;
        TextField field = null!;
        In(Speaker, voices =>
        {
            SceneObject canvas = new SceneObject("Hud").With(new Canvas());
            field = canvas.AddTextField("Field", Rectangle.Fill(), static () => "");
            button = VoiceButton.Add(canvas);
            (button.TalkPressed, button.TalkReleased) = (() => voices.StartSpeaking(), voices.StopSpeaking);
            button.Show();
        });
        var keys = (ScriptedInput)Worlds[Speaker].Input.Source;
        keys.Press(Key.V);
        Assert.True(Records());

        In(Speaker, _ =>
        {
            if (trouble.StartsWith("a text", StringComparison.Ordinal))
                field.Focus();
            else if (trouble.StartsWith("the button", StringComparison.Ordinal))
                button.Hide();
            else if (trouble.StartsWith("the window", StringComparison.Ordinal))
                keys.HasFocus = false;
            else
                Save(isOn: false);
        });
        Assert.False(Records());

        In(Speaker, _ =>
        {
            field.Unfocus();
            button.Show();
            Save(isOn: true);
        });
        if (!keys.HasFocus)
        {
            // The window hears of no key while it is left, and of the held one as soon as it is back.
            keys.Release(Key.V);
            Assert.False(Records());
            keys.HasFocus = true;
            keys.Press(Key.V);
        }

        Assert.False(Records());
        keys.Release(Key.V);
        Assert.False(Records());
        keys.Press(Key.V);
        Assert.True(Records());

        static void Save(bool isOn) => UiTaskRunner.RunDetached(AudioSettingsStore.Instance.Save(new AudioSettings { VoiceChatEnabled = isOn }));

        bool Records()
        {
            Worlds.Run(0.2);
            return Worlds.In(Speaker, static () => VoiceManager.Instance!.IsRecording);
        }
    }

    void Talk(bool isOn) => mates.Talk(isOn);

    void In(int index, Action<VoiceManager> act) => mates.In(index, act);

    bool SeesSpeaking(int listener) => Worlds.In(listener, static () => VoiceManager.Instance!.SpeakingPlayers.Any(static player => player.ActorNumber == 1));

    /// <summary>For how many seconds of a time each of them hears something.</summary>
    double[] Listen(double seconds)
    {
        const double frame = 1 / 60.0;
        var heard = new double[3];
        for (double time = 0; time < seconds; time += frame)
        {
            Worlds.Run(frame);
            for (int i = 0; i < heard.Length; i++)
            {
                if (Array.Exists(mates.OutputOf(i).Render((float)frame), static sample => Math.Abs((int)sample) > 1000))
                    heard[i] += frame;
            }
        }

        return heard;
    }
}
