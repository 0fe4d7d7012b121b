using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// Makes the animator of a player's copies do what the original does. On the owner it notes when each layer entered its state
/// and captures a snapshot; on copies it forces the animator to one.
/// </summary>
public sealed class AnimatorStateSync
{
    /// <summary>For so long after a layer has entered its state, snapshots say by which transition. Seconds.</summary>
    const float TransitionHoldTime = 0.7f;

    readonly PlayerBodyAnimConfig config;
    readonly int[] transitionHashes;
    readonly HashSet<int> nonSyncHashes;
    readonly HashSet<int> excludedStates;
    readonly LayerTracker[] trackers = [new(), new()];
    readonly AnimatorLayerState read = new();
    Animator? animator;
    int[] floats = [];
    float trackTime;
    BodyAnimSnapshotMessage? lastReceived;

    public AnimatorStateSync(PlayerBodyAnimConfig config)
    {
        this.config = config;
        transitionHashes = [.. config.TransitionList.Select(t => Animator.Hash(t.Name))];
        nonSyncHashes = [.. config.NonSyncParameters.Select(Animator.Hash)];
        excludedStates = [.. config.ExcludedStates.Select(Animator.Hash)];
    }

    /// <summary>Whether received states are replaced as the configuration says: characters need it, arms don't.</summary>
    public bool IsRemapping { get; set; } = true;

    /// <summary>Another animator is in use.</summary>
    public void Initialize(Animator used)
    {
        animator = used;
        AnimatorAsset asset = used.Asset ?? throw new InvalidOperationException($"{used} has nothing to play.");
        floats = [.. asset.Parameters.Where(p => p.Kind == ParameterKind.Float && !nonSyncHashes.Contains(p.Hash)).Select(p => p.Hash)];
        IsRemapping = true;
        foreach (LayerTracker tracker in trackers)
            tracker.Reset();
    }

    /// <summary>On the owner, once a frame, after the animator: notes which layers have changed their state.</summary>
    public void TrackStates(float time)
    {
        trackTime = time;
        for (int i = 0; i < trackers.Length; i++)
        {
            ReadLayer(i, read);
            if (trackers[i].StateHash != read.StateHash)
                trackers[i].Take(read, time);
        }
    }

    public void Capture(BodyAnimSnapshotMessage into)
    {
        into.Resize(trackers.Length, floats.Length);
        for (int i = 0; i < floats.Length; i++)
            into.Floats[i] = animator!.GetFloat(floats[i]);
        for (int i = 0; i < trackers.Length; i++)
        {
            AnimatorLayerState state = into.Layers[i];
            LayerTracker tracker = trackers[i];
            ReadLayer(i, state);
            state.StateEnteredTime = tracker.ChangeTime;
            state.InTransition = tracker.InTransition && trackTime - tracker.ChangeTime < TransitionHoldTime;
            state.TransitionDuration = tracker.TransitionDuration;
            state.TransitionOffset = tracker.TransitionOffset;
        }
    }

    /// <summary>Whether a received snapshot comes from an animator like this one.</summary>
    public bool Fits(BodyAnimSnapshotMessage snapshot) => snapshot.Layers.Length == trackers.Length && snapshot.Floats.Length == floats.Length;

    /// <summary>On copies: makes the animator show a snapshot, unless nobody sees it.</summary>
    public void Apply(BodyAnimSnapshotMessage snapshot, bool visible)
    {
        if (snapshot.Layers.Length == 0)
            return;
        lastReceived = snapshot;
        if (IsRemapping)
            Remap(snapshot);
        if (!visible || !Fits(snapshot))
            return;

        for (int i = 0; i < floats.Length; i++)
            animator!.SetFloat(floats[i], snapshot.Floats[i]);
        foreach (AnimatorLayerState state in snapshot.Layers)
        {
            if (excludedStates.Contains(state.StateHash))
                continue;
            if (state.InTransition && state.TransitionDuration > 0)
            {
                float progress = (state.SampleTime - state.StateEnteredTime) / state.TransitionDuration;
                float place = Math.Max(state.NormalizedTime, state.TransitionOffset);
                animator!.CrossFade(state.StateHash, state.TransitionDuration, state.Layer, place, progress);
            }
            else
            {
                animator!.Play(state.StateHash, state.Layer, state.NormalizedTime);
            }
        }
    }

    /// <summary>What the last applied snapshot says of a layer, or null before the first.</summary>
    public AnimatorLayerState? GetReceivedLayerState(int layer) =>
        lastReceived != null && layer < lastReceived.Layers.Length ? lastReceived.Layers[layer] : null;

    void Remap(BodyAnimSnapshotMessage snapshot)
    {
        foreach (AnimatorLayerState state in snapshot.Layers)
        {
            foreach (StateRemap remap in config.StateRemapper)
            {
                if (remap.FromStateHash != state.StateHash)
                    continue;
                state.StateHash = remap.ToStateHash;
                state.InTransition = false;
                break;
            }
        }
    }

    void ReadLayer(int layer, AnimatorLayerState into)
    {
        bool isFading = animator!.IsInTransition(layer);
        AnimatorStateInfo state = isFading ? animator.NextState(layer) : animator.CurrentState(layer);
        int transition = isFading ? Array.IndexOf(transitionHashes, animator.Transition(layer).Hash) : -1;
        into.Layer = layer;
        into.SampleTime = trackTime;
        into.StateHash = state.Hash;
        into.NormalizedTime = state.Time;
        into.StateRate = state.Speed / state.Length;
        into.InTransition = transition >= 0;
        into.TransitionDuration = transition >= 0 ? config.TransitionList[transition].Duration : 0;
        into.TransitionOffset = transition >= 0 ? config.TransitionList[transition].Offset : 0;
    }

    /// <summary>How one layer came into its state.</summary>
    sealed class LayerTracker
    {
        public int StateHash { get; private set; }

        public float ChangeTime { get; private set; }

        public bool InTransition { get; private set; }

        public float TransitionDuration { get; private set; }

        public float TransitionOffset { get; private set; }

        public void Reset()
        {
            StateHash = -1;
            ChangeTime = 0;
            InTransition = false;
        }

        public void Take(AnimatorLayerState state, float time)
        {
            StateHash = state.StateHash;
            ChangeTime = time;
            InTransition = state.InTransition;
            TransitionDuration = state.TransitionDuration;
            TransitionOffset = state.TransitionOffset;
        }
    }
}
