using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Player;

/// <summary>Ties a player to their stream: the owner's client writes the state into it, the others' play it back.</summary>
public sealed class NetworkController : Controller, IStateStream
{
    static readonly Logger Log = Logger.Create(typeof(NetworkController));

    /// <summary>States of bodies that are gone, for the next ones: each has some thirty at a time, which take 40 kB.</summary>
    static readonly Slot<Stack<PlayerSnapshot>> Free = new(static () => new Stack<PlayerSnapshot>());

    readonly NetWriter writer = new();
    CharacterPlayer playback = null!;
    PlayerController player = null!;

    /// <summary>Holds an update that couldn't be read, for the next one.</summary>
    PlayerSnapshot? spare;
    bool hasComplained;

    /// <summary>Server time of the newest update, written or read.</summary>
    public double LastMessageTime { get; private set; }

    public override void SetUpController()
    {
        base.SetUpController();
        player = this.GetRequiredComponent<PlayerController>();
        playback = this.GetRequiredComponent<CharacterPlayer>();
        playback.BindPlayer();
    }

    public override void Initialize(Team side)
    {
        base.Initialize(side);
        playback.MarkVisible();
        hasComplained = false;
    }

    public override void PostInitialize()
    {
        base.PostInitialize();
        if (NetView.IsMine)
            NetView.StreamEnabled = true;
    }

    public override void OnReturnToPool()
    {
        base.OnReturnToPool();
        foreach (PlayerSnapshot snapshot in playback.Snapshots)
            Free.Value!.Push(snapshot);
        playback.OnReturnToPool();
    }

    public bool WriteState(out ReadOnlySpan<byte> state)
    {
        LastMessageTime = RelayNetwork.Client.ServerTime;
        writer.Clear();
        player.BuildSnapshot().Serialize(writer);
        state = writer.Written;
        return true;
    }

    public void ReadState(ReadOnlySpan<byte> state, double time)
    {
        LastMessageTime = time;
        PlayerSnapshot snapshot = spare ??= playback.TakeOld() ?? (Free.Value!.TryPop(out PlayerSnapshot? free) ? free : new PlayerSnapshot());
        var reader = new NetReader(state);
        snapshot.Deserialize(ref reader);
        if (reader.Failed || !player.BodyAnim.Accepts(snapshot.BodyAnim) || !player.Weaponry.Accepts(snapshot.Weaponry))
        {
            if (!hasComplained)
                Log.Error($"Player {player.OwnerId} sent a state of {state.Length} bytes that can't be read; such updates are dropped.", Owner);
            hasComplained = true;
            return;
        }

        spare = null;
        playback.AddSnapshot(snapshot);
    }

    protected internal override void OnArrived(MessageInfo info) => playback.Enabled = !NetView.IsMine;
}
