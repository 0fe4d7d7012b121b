/*
 * Binds an animator's parsed file to the models it names, so that playing needs parameter numbers,
 * bone numbers and state references instead of names. The constructor reads the parameters and
 * merges the bones and clips of the models; Build then makes the layers, each from its states,
 * their motions and at last its transitions. Clips are laid out when a motion first asks for them
 * and are shared from then on. A name that a lookup can't resolve ends the build with an
 * InvalidDataException that says where it stands, to which AnimatorAsset.Read adds the path.
 */
using System.Globalization;
using System.Numerics;
using System.Text.Json;

namespace Quorvane.Engine;

/// <summary>Turns an animator's file into what animators play, and finds every name in it that leads nowhere.</summary>
sealed class AnimatorBuilder
{
    readonly string name;
    readonly AnimatorFile file;
    /// <summary>
    /// A parameter's place here is the number that conditions, blends, speeds and drives store. The
    /// asset gets the same array, and each Animator copies its start values in this order, so the
    /// order must stay.
    /// </summary>
    readonly AnimatorParameter[] parameters;
    /// <summary>
    /// By name, across the models. Where two models have a clip of the same name, the later model's
    /// wins.
    /// </summary>
    readonly Dictionary<string, AnimationClip> clips = [];
    /// <summary>
    /// Clips already laid out, so that states and layers which use the same clip share its arrays.
    /// </summary>
    readonly Dictionary<string, BoundClip> boundClips = [];
    /// <summary>
    /// For each bone the number of its parent in the merged bone list, or -1. It holds exactly the
    /// bones in that list, so BonesOf also uses it to test whether a name is known.
    /// </summary>
    readonly Dictionary<string, int> parents = [];
    readonly AnimatorBones bones;

    public AnimatorBuilder(string name, AnimatorFile file, Func<string, Model> findModel)
    {
        this.name = name;
        this.file = file;
        parameters = [.. file.Parameters.Select(p => ReadParameter(p.Key, p.Value))];
        // Must be done before Build, because laying out clips and resolving masks read the merged
        // bones.
        bones = ReadBones([.. file.Models.Select(findModel)]);
    }

    public AnimatorAsset Build() => new(name, parameters, [.. file.Layers.Select(BuildLayer)], bones);

    /// <summary>
    /// The way a start value is written decides the kind: 1.0 gives a float and 1 an integer. That
    /// is why the raw text is searched for a dot; the parsed value would no longer show it.
    /// </summary>
    static AnimatorParameter ReadParameter(string name, JsonElement value)
    {
        int hash = Animator.Hash(name);
        return value.ValueKind switch
        {
            JsonValueKind.True or JsonValueKind.False => new(name, hash, ParameterKind.Bool, value.GetBoolean() ? 1 : 0),
            JsonValueKind.Number when value.GetRawText().Contains('.', StringComparison.Ordinal) => new(name, hash, ParameterKind.Float, value.GetSingle()),
            JsonValueKind.Number => new(name, hash, ParameterKind.Integer, value.GetInt32()),
            JsonValueKind.String when value.GetString() == "trigger" => new(name, hash, ParameterKind.Trigger, 0),
            _ => throw new InvalidDataException($"The parameter \"{name}\" is {value}; give 0.0, 0, false or \"trigger\"."),
        };
    }

    /// <summary>All bones that any clip moves, parents first, and all clips.</summary>
    AnimatorBones ReadBones(Model[] models)
    {
        foreach (AnimationClip clip in models.SelectMany(m => m.Clips.Values))
            clips[clip.Name] = clip;

        HashSet<string> used = [.. clips.Values.SelectMany(c => c.Tracks).Select(t => t.Bone)];
        HashSet<string> moved = [.. clips.Values.SelectMany(c => c.Tracks).Where(t => t.Positions != null).Select(t => t.Bone)];
        var parts = new List<ModelPart>();
        foreach (Model model in models)
        {
            foreach (ModelPart part in model.Parts)
            {
                // The first model that has a bone sets its parent and its rest values; later
                // models only add bones that are still missing. Parts that no clip has a track for
                // are left out.
                if (!used.Contains(part.Name) || parents.ContainsKey(part.Name))
                    continue;
                // Part.Parent counts in the model, so the parent is looked up again by name in the
                // merged list. A parent that isn't in the list gives -1, and its child then counts
                // as a root.
                parents.Add(part.Name, part.Parent < 0 ? -1 : parts.FindIndex(p => p.Name == model.Parts[part.Parent].Name));
                parts.Add(part);
            }
        }

        int[] movers = [.. parts.Select((p, i) => (p, i)).Where(x => moved.Contains(x.p.Name)).Select(x => x.i)];
        return new AnimatorBones([.. parts.Select(p => p.Name)], [.. parts.Select(p => p.Rotation)], [.. parts.Select(p => p.Position)], movers);
    }

    AnimatorLayer BuildLayer(LayerEntry entry)
    {
        string where = $"layer \"{entry.Name}\"";
        AnimatorState[] states = [.. entry.States.Select(s => BuildState(s, where))];
        // Compares hashes because AnimatorLayer.Find looks states up by hash. This catches equal
        // names and also different names that happen to share a hash.
        if (states.GroupBy(s => s.Hash).FirstOrDefault(g => g.Count() > 1) is { } twins)
            throw new InvalidDataException($"{where} has two states \"{twins.First().Name}\"; rename one.");

        AnimatorState Find(string state) => Array.Find(states, s => s.Name == state)
            ?? throw new InvalidDataException($"{where} has no state \"{state}\".");

        // Transitions refer to the state objects they lead to, so all states must exist first;
        // each state gets its own transitions afterwards, in the file's order.
        var transitions = entry.Transitions.Select(t => (t.From, Transition: BuildTransition(t, Find(t.To), where))).ToArray();
        foreach (AnimatorState state in states)
            state.Transitions = [.. transitions.Where(t => t.From == state.Name).Select(t => t.Transition)];
        // Only checks the names. Without it, a transition from a misspelt state would match no
        // state above and vanish silently.
        foreach (string from in transitions.Select(t => t.From).Where(f => f != "*"))
            Find(from);

        int[] layerBones = BonesOf(entry, where, states);
        // Movers holds places within bones.Movers, not bone numbers: with bones.Movers [0, 4] and
        // layer bones [3, 4, 5] it is [1].
        return new AnimatorLayer
        {
            Name = entry.Name,
            Weight = entry.Weight,
            Bones = layerBones,
            Movers = [.. Enumerable.Range(0, bones.Movers.Length).Where(m => layerBones.Contains(bones.Movers[m]))],
            States = states,
            Start = Find(entry.Start),
            FromAnywhere = [.. transitions.Where(t => t.From == "*").Select(t => t.Transition)],
        };
    }

    int[] BonesOf(LayerEntry entry, string where, AnimatorState[] states)
    {
        // Without a mask the layer gets the bones that its own states' clips have tracks for.
        if (entry.Mask == null)
        {
            HashSet<string> moved = [.. states.SelectMany(s => s.Clips).SelectMany(c => clips[c.Name].Tracks).Select(t => t.Bone)];
            return [.. Enumerable.Range(0, bones.Names.Length).Where(i => moved.Contains(bones.Names[i]))];
        }

        foreach (string bone in entry.Mask)
        {
            if (!parents.ContainsKey(bone))
                throw new InvalidDataException($"{where}: no clip moves a bone \"{bone}\", which its mask names.");
        }

        // A masked bone brings along everything below it. One pass is enough because parents come
        // before their children: with Hips, Spine below it, Arm below Spine and the mask "Spine",
        // the result is [1, 2].
        var inside = new bool[bones.Names.Length];
        for (int i = 0; i < inside.Length; i++)
        {
            int parent = parents[bones.Names[i]];
            inside[i] = entry.Mask.Contains(bones.Names[i]) || (parent >= 0 && inside[parent]);
        }

        return [.. Enumerable.Range(0, inside.Length).Where(i => inside[i])];
    }

    AnimatorState BuildState(StateEntry entry, string where)
    {
        where = $"{where}, state \"{entry.Name}\"";
        var used = new List<BoundClip>();
        // BuildMotion fills the list while Motion is set, so Motion must stay ahead of Clips here;
        // the other way round, Clips would be empty.
        return new AnimatorState
        {
            Name = entry.Name,
            Hash = Animator.Hash(entry.Name),
            Motion = entry.Clip == null && entry.Of == null ? null : BuildMotion(entry, where, used),
            Clips = [.. used],
            Loops = entry.Loops,
            Speed = entry.Speed,
            SpeedParameter = entry.SpeedBy == null ? -1 : FindParameter(entry.SpeedBy, where),
        };
    }

    /// <summary>
    /// Calls itself for the motions of a blend. All of them append to the one list of their state,
    /// and a ClipMotion keeps its place in that list, so a clip used twice gets two numbers.
    /// </summary>
    Motion BuildMotion(MotionEntry entry, string where, List<BoundClip> used)
    {
        if (entry.Clip != null)
        {
            if (entry.Of != null || entry.By != null)
                throw new InvalidDataException($"{where}: give either \"clip\" or \"by\" and \"of\", not both.");
            used.Add(FindClip(entry.Clip, where));
            return new ClipMotion(used.Count - 1);
        }

        if (entry.Of is not { Length: > 0 } || entry.By is not { Length: 1 or 2 })
            throw new InvalidDataException($"{where}: a blend needs one or two parameters in \"by\" and its motions in \"of\".");
        int[] by = [.. entry.By.Select(p => FindParameter(p, where))];
        if (entry.Of.Any(m => m.At?.Length != by.Length))
            throw new InvalidDataException($"{where}: each motion of a blend needs \"at\" with {by.Length} number(s).");
        if (by.Length == 1)
        {
            // Sorted by place, whatever the file's order: "run" at 2 before "idle" at 0 gives
            // places [0, 2], and idle gets the lower clip number.
            MotionEntry[] inOrder = [.. entry.Of.OrderBy(m => m.At![0])];
            return new LineBlend(by[0], [.. inOrder.Select(m => m.At![0])], [.. inOrder.Select(m => BuildMotion(m, where, used))]);
        }

        Vector2[] places = [.. entry.Of.Select(m => new Vector2(m.At![0], m.At[1]))];
        if (places.Distinct().Count() != places.Length)
            throw new InvalidDataException($"{where}: two motions of a blend have the same \"at\".");
        return new PlaneBlend(by[0], by[1], places, [.. entry.Of.Select(m => BuildMotion(m, where, used))]);
    }

    AnimatorTransition BuildTransition(TransitionEntry entry, AnimatorState to, string where)
    {
        where = $"{where}, transition to \"{entry.To}\"";
        if (entry.When.Length == 0 && entry.After == null)
            throw new InvalidDataException($"{where} would begin at once; give it \"when\" or \"after\".");
        // Without "after" the time is negative infinity, which every finite time exceeds, so only
        // the conditions count. A nameless transition has the hash 0.
        return new AnimatorTransition(
            entry.Name ?? "",
            entry.Name == null ? 0 : Animator.Hash(entry.Name),
            to,
            [.. entry.When.Select(c => ReadCondition(c, where))],
            entry.After ?? float.NegativeInfinity,
            entry.Seconds,
            entry.Offset,
            entry.Restarts);
    }

    Condition ReadCondition(string text, string where)
    {
        // Splits at spaces only, so "Speed>0.1" is one word and fails as an unknown parameter.
        string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 1)
        {
            bool isOff = words[0].StartsWith('!');
            int parameter = FindParameter(words[0].TrimStart('!'), where);
            bool isTrigger = parameters[parameter].Kind == ParameterKind.Trigger;
            // "Aiming" becomes "unequal 0" and "!Aiming" "equal 0". Only the plain form marks a
            // trigger as one; "!Jump" holds while the trigger is off, so there is nothing to take.
            return new Condition(parameter, isOff ? Comparison.Equal : Comparison.Unequal, 0, isTrigger && !isOff);
        }

        Comparison? comparison = words.Length != 3 ? null : words[1] switch
        {
            ">" => Comparison.Greater,
            "<" => Comparison.Less,
            "==" => Comparison.Equal,
            "!=" => Comparison.Unequal,
            _ => null,
        };
        if (comparison == null || !float.TryParse(words[2], NumberStyles.Float, CultureInfo.InvariantCulture, out float value))
            throw new InvalidDataException($"{where}: the condition \"{text}\" isn't one; write \"Speed > 0.1\", \"Aiming\" or \"!Aiming\".");
        return new Condition(FindParameter(words[0], where), comparison.Value, value, false);
    }

    int FindParameter(string parameter, string where)
    {
        int index = Array.FindIndex(parameters, p => p.Name == parameter);
        return index >= 0 ? index : throw new InvalidDataException($"{where}: there is no parameter \"{parameter}\".");
    }

    BoundClip FindClip(string clipName, string where)
    {
        if (boundClips.TryGetValue(clipName, out BoundClip? bound))
            return bound;
        if (!clips.TryGetValue(clipName, out AnimationClip? clip))
            throw new InvalidDataException($"{where}: none of the models has a clip \"{clipName}\". They have: {string.Join(", ", clips.Keys.Order())}.");

        int count = bones.Names.Length;
        // One block of all bones per frame: with 3 bones, bone 1 in frame 2 is at 2 * 3 + 1 = 7.
        // Bones without a track get their rest rotation, so no entry is left at zero.
        var rotations = new Quaternion[clip.Frames * count];
        var positions = new Vector3[clip.Frames * bones.Movers.Length];
        for (int bone = 0; bone < count; bone++)
        {
            Quaternion[]? track = Array.Find(clip.Tracks, t => t.Bone == bones.Names[bone])?.Rotations;
            for (int frame = 0; frame < clip.Frames; frame++)
                rotations[(frame * count) + bone] = track?[frame] ?? bones.RestRotations[bone];
        }

        // Positions are laid out the same way, but by mover number, and only for the few bones in
        // bones.Movers.
        for (int mover = 0; mover < bones.Movers.Length; mover++)
        {
            int bone = bones.Movers[mover];
            Vector3[]? track = Array.Find(clip.Tracks, t => t.Bone == bones.Names[bone])?.Positions;
            for (int frame = 0; frame < clip.Frames; frame++)
                positions[(frame * bones.Movers.Length) + mover] = track?[frame] ?? bones.RestPositions[bone];
        }

        bound = new BoundClip(clipName, clip.Seconds, clip.Frames, rotations, positions, DrivesOf(clipName));
        boundClips.Add(clipName, bound);
        return bound;
    }

    DrivenParameter[] DrivesOf(string clip)
    {
        if (!file.Drives.TryGetValue(clip, out var driven))
            return [];
        // Keys keep the file's order, in which DrivenParameter.At walks through them. The keys [0,
        // 1] and [1, 0] give 0.75 at a quarter of the clip; a single key gives its value
        // throughout. An empty list is refused because At reads the last key.
        return
        [
            .. driven.Select(d => d.Value.Length > 0 && d.Value.All(k => k.Length == 2)
                ? new DrivenParameter(FindParameter(d.Key, $"drives of \"{clip}\""), [.. d.Value.Select(k => new Vector2(k[0], k[1]))])
                : throw new InvalidDataException($"drives of \"{clip}\": the keys of \"{d.Key}\" are pairs such as [0, 1].")),
        ];
    }
}
