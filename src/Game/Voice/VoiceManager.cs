using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Settings.Audio;

namespace Quorvane.Zandrove.Voice;

/// <summary>
/// Lets players talk with their own side: each has a voice in the room, whose updates only that side receives. Whoever has switched voice
/// chat off has none, and hears nobody.
/// </summary>
public sealed class VoiceManager : RelayComponent
{
    const byte CtGroup = 45;
    const byte TrGroup = 46;
    const int VoicesInPool = 10;

    static readonly SharedComponent<VoiceManager> Shared = new();

    readonly HashSet<RelayPlayer> speaking = [];
    readonly HashSet<RelayPlayer> muted = [];
    VoiceRecorder recorder = null!;
    RelayObject? ownVoice;
    string? template;
    Team channel;

    public event Action<RelayPlayer>? SpeakingStarted;

    public event Action<RelayPlayer>? SpeakingStopped;

    /// <summary>Null outside of matches.</summary>
    public static VoiceManager? Instance => Shared.Current;

    public Action<bool>? VoiceEnabledChanged { get; set; }

    public bool VoiceEnabled { get; private set; }

    public bool IsRecording => recorder.IsRecording;

    public IReadOnlyCollection<RelayPlayer> SpeakingPlayers => speaking;

    public override void OnCreated()
    {
        Shared.Store(this);
        recorder = Owner.Add(new VoiceRecorder());
        RelayNetworkExtension.Listeners.Add(this);
    }

    /// <param name="pool">Gets the voices. The match's own.</param>
    public void Init(NetworkObjectPool pool)
    {
        ArgumentNullException.ThrowIfNull(pool);
        if (template != null)
            throw new InvalidOperationException("Voice chat is set up already.");
        template = pool.RegisterPooled<VoiceAvatar>(Owner, VoicesInPool);
        VoiceEnabled = AudioSettingsStore.Instance.Current.VoiceChatEnabled;
        AudioSettingsStore.Instance.Changed += OnAudioSettingsChanged;
        RefreshVoiceChannel();
    }

    /// <summary>Gives the player a voice among their own side, and takes the one that they had.</summary>
    public void RefreshVoiceChannel()
    {
        if (template == null)
            throw new InvalidOperationException("Set voice chat up before a side is chosen.");
        if (!VoiceEnabled)
            return;
        DropVoice();
        RelayClient client = RelayNetwork.Client;
        if (!client.InRoom)
            return;
        channel = client.LocalPlayer.GetTeam();
        if (channel == Team.None)
        {
            client.SetInterestGroups([TrGroup, CtGroup], null);
            return;
        }

        var (own, other) = channel == Team.Ct ? (CtGroup, TrGroup) : (TrGroup, CtGroup);
        client.SetInterestGroups([other], [own]);
        ownVoice = client.Instantiate(template, default, System.Numerics.Quaternion.Identity);
        if (ownVoice != null)
            ownVoice.Group = own;
    }

    public void DisableVoice()
    {
        DropVoice();
        RelayNetwork.Client.SetInterestGroups([TrGroup, CtGroup], null);
        VoiceEnabled = false;
        foreach (RelayPlayer player in speaking.ToArray())
            SetNotSpeaking(player);
    }

    /// <summary>Nothing happens before the player has a side: nobody would hear them.</summary>
    /// <returns>False when there is no microphone.</returns>
    public bool StartSpeaking()
    {
        if (ownVoice == null)
            return true;
        if (!recorder.StartSpeaking())
            return false;
        SetSpeaking(RelayNetwork.Client.LocalPlayer);
        return true;
    }

    public void StopSpeaking()
    {
        recorder.StopSpeaking();
        SetNotSpeaking(RelayNetwork.Client.LocalPlayer);
    }

    /// <summary>See <see cref="VoiceRecorder.GetSamples"/>.</summary>
    public ReadOnlySpan<short> GetSamples() => recorder.GetSamples();

    public bool IsSpeaking(RelayPlayer player) => speaking.Contains(player);

    public void SetSpeaking(RelayPlayer player)
    {
        if (speaking.Add(player))
            SpeakingStarted?.Invoke(player);
    }

    public void SetNotSpeaking(RelayPlayer player)
    {
        if (speaking.Remove(player))
            SpeakingStopped?.Invoke(player);
    }

    public bool IsMuted(RelayPlayer player) => muted.Contains(player);

    public void Mute(RelayPlayer player)
    {
        if (muted.Add(player))
            SetNotSpeaking(player);
    }

    public void Unmute(RelayPlayer player) => muted.Remove(player);

    public override void OnPlayerLeft(RelayPlayer player)
    {
        SetNotSpeaking(player);
        muted.Remove(player);
    }

    public override void OnPlayerPropertiesChanged(RelayPlayer player, PropertyTable changes)
    {
        if (template != null && player.IsLocal && player.GetTeam() != channel)
            RefreshVoiceChannel();
    }

    /// <summary>Back after a lost line: the relay has taken the voice away, and forgotten whom this client hears.</summary>
    public override void OnJoinedRoom()
    {
        ownVoice = null;
        if (template != null)
            RefreshVoiceChannel();
    }

    public override void OnDisconnected() => StopSpeaking();

    public override void OnDestroyed()
    {
        RelayNetworkExtension.Listeners.Remove(this);
        AudioSettingsStore.Instance.Changed -= OnAudioSettingsChanged;
        Shared.Forget(this);
    }

    void OnAudioSettingsChanged(AudioSettings settings)
    {
        if (settings.VoiceChatEnabled == VoiceEnabled)
            return;
        if (settings.VoiceChatEnabled)
        {
            VoiceEnabled = true;
            RefreshVoiceChannel();
        }
        else
        {
            DisableVoice();
        }

        VoiceEnabledChanged?.Invoke(VoiceEnabled);
    }

    void DropVoice()
    {
        StopSpeaking();
        recorder.ForgetRest();   // the next voice may be heard by the other side
        if (ownVoice != null)
            RelayNetwork.Client.Destroy(ownVoice);
        ownVoice = null;
        channel = Team.None;
    }
}
