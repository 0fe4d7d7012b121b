/*
 * Brings a client from an empty canvas into a shared voice room by a chain of relay callbacks.
 * Start connects, the master server leads to the lobby, the lobby to the room, and joining the
 * room starts PrepareVoice. That routine stops the message queue, wires pool, VoiceManager, button
 * and speaker list together, and lets the queue run again. Update steps in when the routine fails
 * halfway, and failures along the way end up in the one state text.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Settings.Audio;
using Quorvane.Zandrove.Voice;

namespace Quorvane.Zandrove.Tools;

/// <summary>Voice chat without a match: whoever opens the scene is in the same room and on the same side, and is heard while they hold V.</summary>
public sealed class VoiceTesting : RelayComponent
{
    public const string SceneName = "Voice";

    const string RoomName = "voice test";
    const int MostPlayers = 10;
    const int StatesPerSecond = 15;

    static readonly Logger Log = Logger.Create(typeof(VoiceTesting));

    /// <summary>
    /// Null until the first join. It is kept afterwards, so that joining again doesn't build a
    /// second VoiceManager, and so that Update can read its failure.
    /// </summary>
    Routine? preparing;
    Text state = null!;
    VoiceButton button = null!;
    VoiceChatView speakers = null!;

    public static void Register() => Scenes.Register(SceneName, static _ => Build());

    static void Build()
    {
        SceneObject canvas = new SceneObject("Canvas").With(new Canvas());
        canvas.Add(new Image { Color = Colors.Night });
        Text state = canvas.AddText("State", Rectangle.At(Corner.Center, 0, 0, 800, 40), "Connecting …", TextStyles.Heading, null, Corner.Center);
        canvas.Add(new VoiceTesting { state = state, button = VoiceButton.Add(canvas), speakers = VoiceChatView.Add(canvas) });
    }

    public override void Start()
    {
        // Must come before Connect, since the steps that follow hang on the callbacks. OnDestroyed
        // takes the component out again; otherwise the list would go on holding it.
        RelayNetworkExtension.Listeners.Add(this);
        AudioSettingsStore.Instance.Current.VoiceChatEnabled = true;   // here nobody comes for anything else
        Region server = RegionCatalog.Regions[0];
        RelayNetwork.Client.StreamRate = StatesPerSecond;
        RelayNetwork.Client.PlayerName = PlayerIdentity.CreateRandom(simulated: false).NickName;
        RelayNetwork.Client.Connect(server.Address, server.Port, nameof(VoiceTesting), Device.GameVersion);
    }

    public override void OnDestroyed() => RelayNetworkExtension.Listeners.Remove(this);

    public override void OnConnectedToMaster() => RelayNetwork.Client.JoinLobby(TypedLobby.Default);

    /// <summary>
    /// The name is fixed, so the first to come creates the room and later ones join it.
    /// </summary>
    public override void OnJoinedLobby() => RelayNetwork.Client.JoinOrCreateRoom(RoomName, new RoomOptions { MaxPlayers = MostPlayers }, TypedLobby.Default);

    public override void OnJoinRoomFailed(short code, string message) => Tell($"The room can't be joined: {message} ({code})");

    public override void OnConnectFailed(DisconnectCause cause) => Tell($"There is no relay ({cause}).");

    public override void OnJoinedRoom()
    {
        Log.Debug("In the room of the voice test.");
        preparing ??= StartRoutine(PrepareVoice());
    }

    /// <summary>A failed set-up must not hold up the room's messages: the line would be lost, and nobody know why.</summary>
    public override void Update(float seconds)
    {
        // A queue that still stands shows that the routine broke off before its end. Starting it
        // again makes this condition false, so the failure is told once and not in every frame.
        if (preparing is not { Failure: { } failure } || RelayNetwork.Client.IsMessageQueueRunning)
            return;
        RelayNetwork.Client.IsMessageQueueRunning = true;
        Tell(failure.Message);
    }

    IEnumerator<Wait> PrepareVoice()
    {
        // Holds back the room's messages until pool and voices are ready for them. Each way out of
        // this routine must lead to a running queue: the line near its end does so, or Update
        // after a failure.
        RelayNetwork.Client.IsMessageQueueRunning = false;
        RelayNetwork.Client.LocalPlayer.SetTeam(Team.Ct);
        var pool = new NetworkObjectPool();
        RelayNetwork.Pool = pool;
        VoiceManager voices = new SceneObject(nameof(VoiceManager)).Add(new VoiceManager());
        voices.Init(pool);
        // Both events hand over the whole list of speakers, so the view needs no count of who came
        // or went.
        voices.SpeakingStarted += _ => speakers.Refresh(voices.SpeakingPlayers);
        voices.SpeakingStopped += _ => speakers.Refresh(voices.SpeakingPlayers);
        button.TalkPressed = () =>
        {
            if (!voices.StartSpeaking())
                Tell(LocalizedTerms.Voice.NoMicrophone);
        };
        button.TalkReleased = voices.StopSpeaking;
        button.Show();
        RelayNetwork.Client.IsMessageQueueRunning = true;
        Tell("Hold V and talk.");
        // An iterator needs a yield. This one comes last, so the whole set-up above runs in a
        // single step, with no frame in between.
        yield return Wait.Frame;
    }

    void Tell(string text) => state.Value = text;
}
