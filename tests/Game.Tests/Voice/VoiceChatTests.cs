using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Settings.Audio;
using Quorvane.Zandrove.Voice;
using Xunit;

namespace Quorvane.Zandrove.Tests.Voice;

/// <summary>Two mates and an opponent in a room. The first one talks.</summary>
public sealed class VoiceChatTests : IDisposable
{
    const int Speaker = 0, Mate = 1, Opponent = 2;

    readonly RelayWorlds worlds = new(3, quality: new LineQuality(0.03, 0.05, 0));
    readonly SoundOutput[] outputs = new SoundOutput[3];

    public VoiceChatTests()
    {
        for (int i = 0; i < 3; i++)
        {
            using World.Scope scope = worlds[i].Enter();
            worlds[i].Audio.Output = outputs[i] = SoundOutput.OpenMemory();
            worlds[i].Audio.Microphone = new ClipMicrophone(MakeHum(), worlds[i].Clock);
            AudioSettingsStore.Instance.Current.VoiceChatEnabled = true;
            RelayNetwork.Client.StreamRate = 15;
            var pool = new NetworkObjectPool();
            RelayNetwork.Pool = pool;
            new SceneObject("Voices").Add(new VoiceManager()).Init(pool);
            int index = i;
            worlds.Await(i, async () =>
            {
                await RelayTasks.Connect("", 0, "", "");
                if (index == 0)
                    await RelayTasks.CreateRoom("talk", new RoomOptions { MaxPlayers = 10 }, TypedLobby.Default, null);
                else
                    await RelayTasks.JoinRoom("talk", null, isMessageQueueRunning: true);
            });
            RelayNetwork.Client.LocalPlayer.SetTeam(i == Opponent ? Team.Tr : Team.Ct);
        }

        worlds.Run(0.5);
    }

    public void Dispose() => worlds.Dispose();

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
        var keys = (ScriptedInput)worlds[Speaker].Input.Source;
        keys.Press(Key.V);
        Assert.True(Records());

        In(Speaker, _ =>
        {
            if (trouble.StartsWith("a text", StringComparison.Ordinal))
                field.Focus();
            else if (trouble.StartsWith("the button", StringComparison.Ordinal))
                button.Hide();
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
        Assert.False(Records());
        keys.Release(Key.V);
        Assert.False(Records());
        keys.Press(Key.V);
        Assert.True(Records());

        static void Save(bool isOn) => UiTaskRunner.RunDetached(AudioSettingsStore.Instance.Save(new AudioSettings { VoiceChatEnabled = isOn }));

        bool Records()
        {
            worlds.Run(0.2);
            return worlds.In(Speaker, static () => VoiceManager.Instance!.IsRecording);
        }
    }

    static SoundClip MakeHum()
    {
        var samples = new short[VoiceSpeaker.SampleRate];
        for (int i = 0; i < samples.Length; i++)
            samples[i] = (short)(12000 * Math.Sin(i * Math.Tau * 200 / samples.Length));
        return new SoundClip(samples, 1, VoiceSpeaker.SampleRate);
    }

    void Talk(bool isOn) => In(Speaker, voices =>
    {
        if (isOn)
            Assert.True(voices.StartSpeaking());
        else
            voices.StopSpeaking();
    });

    bool SeesSpeaking(int listener) => worlds.In(listener, static () => VoiceManager.Instance!.SpeakingPlayers.Any(static player => player.ActorNumber == 1));

    void In(int index, Action<VoiceManager> act) => worlds.In(index, () =>
    {
        act(VoiceManager.Instance!);
        return true;
    });

    /// <summary>For how many seconds of a time each of them hears something.</summary>
    double[] Listen(double seconds)
    {
        const double frame = 1 / 60.0;
        var heard = new double[3];
        for (double time = 0; time < seconds; time += frame)
        {
            worlds.Run(frame);
            for (int i = 0; i < heard.Length; i++)
            {
                if (Array.Exists(outputs[i].Render((float)frame), static sample => Math.Abs((int)sample) > 1000))
                    heard[i] += frame;
            }
        }

        return heard;
    }
}
