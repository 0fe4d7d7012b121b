using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Plays one layer of an animator: its state, the state that is fading out, and the pose of both.</summary>
sealed class LayerPlayer
{
    readonly AnimatorLayer layer;
    readonly AnimatorBones bones;
    readonly float[] parameters;
    readonly Pose pose;
    readonly Pose leaving;
    AnimatorState state;
    AnimatorState? previous;
    float time;
    float previousTime;
    float fadeSeconds;
    float fadeElapsed;
    int transitionHash;
    float leavingCoverage;
    bool leavingIsStill;
    bool isForced;

    public LayerPlayer(AnimatorLayer layer, AnimatorBones bones, float[] parameters)
    {
        this.layer = layer;
        this.bones = bones;
        this.parameters = parameters;
        pose = new Pose(bones.Names.Length, bones.Movers.Length);
        leaving = new Pose(bones.Names.Length, bones.Movers.Length);
        state = layer.Start;
        Weight = layer.Weight;
    }

    public float Weight { get; set; }

    public Pose Pose => pose;

    /// <summary>How much of the layer below the pose hides, from 0 to 1. States without motion hide nothing.</summary>
    public float Coverage { get; private set; }

    public bool IsFading => previous != null;

    public AnimatorStateInfo Current => previous != null ? Describe(previous, previousTime) : Describe(state, time);

    public AnimatorStateInfo Next => previous != null ? Describe(state, time) : default;

    public AnimatorTransitionInfo Transition =>
        previous != null ? new AnimatorTransitionInfo(transitionHash, FadeProgress, fadeSeconds) : default;

    float FadeProgress => fadeSeconds <= 0 ? 1 : Math.Clamp(fadeElapsed / fadeSeconds, 0, 1);

    public bool Play(int hash, float at)
    {
        if (layer.Find(hash) is not { } found || !float.IsFinite(at))
            return false;
        state = found;
        time = at;
        previous = null;
        isForced = true;
        return true;
    }

    public bool CrossFade(int hash, float seconds, float offset, float progress)
    {
        if (layer.Find(hash) is not { } found || !float.IsFinite(seconds + offset + progress))
            return false;
        progress = Math.Clamp(progress, 0, 1);
        bool goesOn = previous != null && state == found && progress >= FadeProgress;
        if (!goesOn)
            Begin(found, seconds, offset, 0);
        time = offset;
        fadeSeconds = seconds;
        fadeElapsed = progress * seconds;
        isForced = true;
        return true;
    }

    /// <summary>Goes on in time and works out the pose.</summary>
    public void Evaluate(float seconds)
    {
        if (previous != null && !leavingIsStill)
            previousTime += seconds * RateOf(previous);

        // What code forced since the last evaluation is shown as it was asked for, and moves on from there.
        if (!isForced)
        {
            time += seconds * RateOf(state);
            fadeElapsed += seconds;
            FollowTransitions();
            if (fadeElapsed >= fadeSeconds)
                previous = null;
        }

        isForced = false;
        Coverage = Sample(state, time, pose);
        if (previous == null)
            return;

        if (!leavingIsStill)
            leavingCoverage = Sample(previous, previousTime, leaving);
        float progress = FadeProgress;
        progress = progress * progress * (3 - (2 * progress));
        if (Coverage == 0)
            pose.CopyFrom(leaving);
        else if (leavingCoverage > 0)
            pose.Blend(leaving, 1 - progress, layer);
        Coverage = float.Lerp(leavingCoverage, Coverage, progress);
    }

    void FollowTransitions()
    {
        AnimatorTransition? transition = FirstReady(state.Transitions) ?? FirstReady(layer.FromAnywhere);
        if (transition == null)
            return;
        foreach (Condition condition in transition.Conditions)
        {
            if (condition.IsTrigger)
                parameters[condition.Parameter] = 0;
        }

        Begin(transition.To, transition.Seconds, transition.Offset, transition.Hash);
    }

    AnimatorTransition? FirstReady(AnimatorTransition[] transitions)
    {
        foreach (AnimatorTransition transition in transitions)
        {
            if (IsReady(transition))
                return transition;
        }

        return null;
    }

    bool IsReady(AnimatorTransition transition)
    {
        foreach (Condition condition in transition.Conditions)
        {
            if (!condition.Holds(parameters))
                return false;
        }

        return time >= transition.After && (transition.To != state || transition.Restarts);
    }

    void Begin(AnimatorState next, float seconds, float offset, int hash)
    {
        // A fade that is cut short goes on from where the bones are, as a still picture.
        leavingIsStill = previous != null;
        if (leavingIsStill)
        {
            leaving.CopyFrom(pose);
            leavingCoverage = Coverage;
        }

        previous = seconds > 0 ? state : null;
        previousTime = time;
        state = next;
        time = offset;
        fadeSeconds = seconds;
        fadeElapsed = 0;
        transitionHash = hash;
    }

    AnimatorStateInfo Describe(AnimatorState which, float at) => new(which.Hash, at, LengthOf(which), SpeedOf(which));

    float SpeedOf(AnimatorState which) => which.Speed * (which.SpeedParameter < 0 ? 1 : parameters[which.SpeedParameter]);

    /// <summary>Turns a second.</summary>
    float RateOf(AnimatorState which) => SpeedOf(which) / LengthOf(which);

    float LengthOf(AnimatorState which)
    {
        if (which.Motion == null)
            return 1;
        if (which.Clips.Length == 1)
            return which.Clips[0].Seconds;
        Span<float> weights = stackalloc float[which.Clips.Length];
        which.Motion.Weigh(parameters, weights, 1);
        float length = 0;
        for (int i = 0; i < weights.Length; i++)
            length += weights[i] * which.Clips[i].Seconds;
        return length;
    }

    /// <summary>Works out a state's pose at a time. Returns 0 when the state has none.</summary>
    float Sample(AnimatorState which, float at, Pose into)
    {
        if (which.Motion == null)
            return 0;
        float share = which.Loops ? at - MathF.Floor(at) : Math.Clamp(at, 0, 1);
        if (which.Clips.Length == 1)
        {
            Add(which.Clips[0], share, 1, into, isFirst: true);
            return 1;
        }

        Span<float> weights = stackalloc float[which.Clips.Length];
        which.Motion.Weigh(parameters, weights, 1);
        bool isFirst = true;
        for (int i = 0; i < weights.Length; i++)
        {
            if (weights[i] <= 0)
                continue;
            Add(which.Clips[i], share, weights[i], into, isFirst);
            isFirst = false;
        }

        foreach (int bone in layer.Bones)
            into.Rotations[bone] = Quaternion.Normalize(into.Rotations[bone]);
        return 1;
    }

    /// <summary>Adds a clip's values to the pose, which the first one overwrites.</summary>
    void Add(BoundClip clip, float share, float weight, Pose into, bool isFirst)
    {
        float place = share * (clip.Frames - 1);
        int frame = Math.Min((int)place, clip.Frames - 2);
        float part = place - frame;

        int count = bones.Names.Length;
        ReadOnlySpan<Quaternion> from = clip.Rotations.AsSpan(frame * count, count);
        ReadOnlySpan<Quaternion> to = clip.Rotations.AsSpan((frame + 1) * count, count);
        Quaternion[] rotations = into.Rotations;
        if (isFirst)
        {
            foreach (int bone in layer.Bones)
                rotations[bone] = Quaternion.Lerp(from[bone], to[bone], part) * weight;
        }
        else
        {
            foreach (int bone in layer.Bones)
            {
                Quaternion rotation = Quaternion.Lerp(from[bone], to[bone], part);
                rotations[bone] += rotation * (Quaternion.Dot(rotations[bone], rotation) < 0 ? -weight : weight);
            }
        }

        int movers = into.Positions.Length;
        foreach (int mover in layer.Movers)
        {
            Vector3 position = Vector3.Lerp(clip.Positions[(frame * movers) + mover], clip.Positions[((frame + 1) * movers) + mover], part) * weight;
            into.Positions[mover] = isFirst ? position : into.Positions[mover] + position;
        }

        // The clip that counts most says what it drives.
        if (weight >= 0.5f)
        {
            foreach (DrivenParameter driven in clip.Drives)
                parameters[driven.Parameter] = driven.At(share);
        }
    }
}
