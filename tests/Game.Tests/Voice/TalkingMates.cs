using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Settings.Audio;
using Quorvane.Zandrove.Voice;
using Xunit;

namespace Quorvane.Zandrove.Tests.Voice;

/// <summary>Two mates and an opponent in a room, each with an output in memory and a microphone that hums. The first one talks.</summary>
sealed class TalkingMates : IDisposable
{
    public const int Speaker = 0, Mate = 1, Opponent = 2;

    readonly SoundOutput[] outputs = new SoundOutput[3];

    public TalkingMates(int frameRate = 60)
    {
        Worlds = new RelayWorlds(outputs.Length, quality: new LineQuality(0.03, 0.05, 0), frameRate: frameRate);
        for (int i = 0; i < outputs.Length; i++)
        {
            using World.Scope scope = Worlds[i].Enter();
            Worlds[i].Audio.Output = outputs[i] = SoundOutput.OpenMemory();
            Worlds[i].Audio.Microphone = new ClipMicrophone(MakeHum(), Worlds[i].Clock);
            AudioSettingsStore.Instance.Current.VoiceChatEnabled = true;
            RelayNetwork.Client.StreamRate = 15;
            var pool = new NetworkObjectPool();
            RelayNetwork.Pool = pool;
            new SceneObject("Voices").Add(new VoiceManager()).Init(pool);
            int index = i;
            Worlds.Await(i, async () =>
            {
                await RelayTasks.Connect("", 0, "", "");
                if (index == 0)
                    await RelayTasks.CreateRoom("talk", new RoomOptions { MaxPlayers = 10 }, TypedLobby.Default, null);
                else
                    await RelayTasks.JoinRoom("talk", null, isMessageQueueRunning: true);
            });
            RelayNetwork.Client.LocalPlayer.SetTeam(i == Opponent ? Team.Tr : Team.Ct);
        }

        Worlds.Run(0.5);
    }

    public RelayWorlds Worlds { get; }

    public SoundOutput OutputOf(int player) => outputs[player];

    public void Talk(bool isOn) => In(Speaker, voices =>
    {
        if (isOn)
            Assert.True(voices.StartSpeaking());
        else
            voices.StopSpeaking();
    });

    public void In(int index, Action<VoiceManager> act) => Worlds.In(index, () =>
    {
        act(VoiceManager.Instance!);
        return true;
    });

    public void Dispose() => Worlds.Dispose();

    static SoundClip MakeHum()
    {
        var samples = new short[VoiceSpeaker.SampleRate];
        for (int i = 0; i < samples.Length; i++)
            samples[i] = (short)(12000 * Math.Sin(i * Math.Tau * 200 / samples.Length));
        return new SoundClip(samples, 1, VoiceSpeaker.SampleRate);
    }
}
