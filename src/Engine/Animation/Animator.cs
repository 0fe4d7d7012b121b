namespace Quorvane.Engine;

/// <summary>
/// Moves the bones below its object, which it finds by name. It is evaluated after all frame steps and routines; whoever
/// wants to bend bones does so in a late step. Switched off, it costs nothing. States, transitions and parameters are
/// addressed by <see cref="Hash(string)"/>.
/// </summary>
public sealed class Animator : Component
{
    AnimatorAsset? asset;
    float[] parameters = [];
    LayerPlayer[] layers = [];
    Transform?[] bones = [];
    Pose? pose;

    /// <summary>What the animator plays. Another asset starts afresh.</summary>
    public AnimatorAsset? Asset
    {
        get => asset;
        set
        {
            if (asset == value)
                return;
            asset = value;
            bones = [];
            pose = value == null ? null : new Pose(value.Bones.Names.Length, value.Bones.Movers.Length);
            Restart();
        }
    }

    public int LayerCount => layers.Length;

    /// <summary>A name's number, the same on every machine.</summary>
    public static int Hash(string name) => Hash(name, "");

    /// <summary>The number of a name that is made of two parts, without joining them.</summary>
    public static int Hash(string first, string second)
    {
        uint hash = 2166136261;
        foreach (char letter in first)
            hash = (hash ^ letter) * 16777619;
        foreach (char letter in second)
            hash = (hash ^ letter) * 16777619;
        return (int)hash;
    }

    public float GetFloat(int parameter) => parameters[IndexOf(parameter)];

    public void SetFloat(int parameter, float value) => parameters[IndexOf(parameter)] = value;

    public void SetInteger(int parameter, int value) => parameters[IndexOf(parameter)] = value;

    public void SetBool(int parameter, bool value) => parameters[IndexOf(parameter)] = value ? 1 : 0;

    /// <summary>Switches a trigger on until a transition takes it.</summary>
    public void SetTrigger(int parameter) => parameters[IndexOf(parameter)] = 1;

    public void ResetTrigger(int parameter) => parameters[IndexOf(parameter)] = 0;

    /// <summary>The state that is playing; during a cross-fade the one that is fading out.</summary>
    public AnimatorStateInfo CurrentState(int layer) => layers[layer].Current;

    /// <summary>During a cross-fade the state that is fading in, otherwise none.</summary>
    public AnimatorStateInfo NextState(int layer) => layers[layer].Next;

    public bool IsInTransition(int layer) => layers[layer].IsFading;

    /// <summary>The running cross-fade, or none.</summary>
    public AnimatorTransitionInfo Transition(int layer) => layers[layer].Transition;

    /// <summary>
    /// Puts a layer into a state. The next evaluation shows exactly this time, in turns of the state. Returns false, and
    /// changes nothing, when the layer has no such state or the time is no number: peers may send anything.
    /// </summary>
    public bool Play(int state, int layer = 0, float time = 0) => layers[layer].Play(state, time);

    /// <summary>
    /// Fades a layer into a state. The next evaluation shows exactly this progress and place. While the layer already fades
    /// into that state, only progress and place change, so that a copy may be told the same fade in every frame. Returns
    /// false as <see cref="Play"/> does.
    /// </summary>
    /// <param name="offset">Where the new state begins, as a share of it.</param>
    /// <param name="progress">How much of the fade is over already, from 0 to 1.</param>
    public bool CrossFade(int state, float seconds, int layer = 0, float offset = 0, float progress = 0) =>
        layers[layer].CrossFade(state, seconds, offset, progress);

    /// <summary>All parameters and layers are again as the asset has them at the start.</summary>
    public void Restart()
    {
        parameters = asset == null ? [] : [.. asset.Parameters.Select(p => p.Start)];
        layers = asset == null ? [] : [.. asset.Layers.Select(l => new LayerPlayer(l, asset.Bones, parameters))];
    }

    /// <summary>Goes on with what another animator shows, as far as this one has parameters and states of the same names.</summary>
    public void ContinueFrom(Animator other)
    {
        ArgumentNullException.ThrowIfNull(other);
        Restart();
        for (int i = 0; i < parameters.Length; i++)
        {
            if (other.asset?.FindParameter(asset!.Parameters[i].Hash) is { } index)
                parameters[i] = other.parameters[index];
        }

        for (int i = 0; i < Math.Min(layers.Length, other.layers.Length); i++)
        {
            AnimatorStateInfo shown = other.IsInTransition(i) ? other.NextState(i) : other.CurrentState(i);
            Play(shown.Hash, i, shown.Time);
        }
    }

    /// <summary>Goes on by some time and moves the bones, inside this call. 0 s shows at once what was just set.</summary>
    public void Evaluate(float seconds)
    {
        if (asset == null)
            return;
        if (bones.Length == 0)
            FindBones(asset.Bones.Names);

        AnimatorBones rest = asset.Bones;
        rest.RestRotations.CopyTo(pose!.Rotations, 0);
        for (int i = 0; i < rest.Movers.Length; i++)
            pose.Positions[i] = rest.RestPositions[rest.Movers[i]];

        for (int i = 0; i < layers.Length; i++)
        {
            LayerPlayer layer = layers[i];
            layer.Evaluate(seconds);
            float share = layer.Weight * layer.Coverage;
            if (share > 0)
                pose.Blend(layer.Pose, share, asset.Layers[i]);
        }

        for (int i = 0; i < bones.Length; i++)
        {
            if (bones[i] is { } bone)
                bone.LocalRotation = pose.Rotations[i];
        }

        for (int i = 0; i < rest.Movers.Length; i++)
        {
            if (bones[rest.Movers[i]] is { } bone)
                bone.LocalPosition = pose.Positions[i];
        }
    }

    public override void OnEnabled() => World.Animators.Add(this);

    public override void OnDisabled() => World.Animators.Remove(this);

    void FindBones(string[] names)
    {
        bones = new Transform?[names.Length];
        for (int i = 0; i < names.Length; i++)
            bones[i] = (Owner.Name == names[i] ? Owner : Owner.FindBelow(names[i]))?.Transform;
    }

    int IndexOf(int parameter) => asset?.ParameterIndex(parameter)
        ?? throw new InvalidOperationException($"{this} has no asset yet, so it has no parameters.");
}
