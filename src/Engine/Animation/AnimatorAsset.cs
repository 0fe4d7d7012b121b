using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// What an animator can play: parameters, layers, states, transitions and clips, read from a data file. It never changes
/// and is shared by all animators that play it.
/// </summary>
public sealed class AnimatorAsset
{
    readonly Dictionary<int, int> parameterByHash = [];

    internal AnimatorAsset(string name, AnimatorParameter[] parameters, AnimatorLayer[] layers, AnimatorBones bones)
    {
        Name = name;
        Parameters = parameters;
        Layers = layers;
        Bones = bones;
        for (int i = 0; i < parameters.Length; i++)
            parameterByHash.Add(parameters[i].Hash, i);
    }

    public string Name { get; }

    /// <summary>In the order of the file, which is the same for everybody who plays.</summary>
    public IReadOnlyList<AnimatorParameter> Parameters { get; }

    internal AnimatorLayer[] Layers { get; }

    internal AnimatorBones Bones { get; }

    /// <summary>Plays each clip of a model as a state of the same name, once, without transitions: for things that code moves.</summary>
    public static AnimatorAsset OfClips(Model model)
    {
        ArgumentNullException.ThrowIfNull(model);
        return new AnimatorBuilder(model.Name, AnimatorFile.OfClips(model), _ => model).Build();
    }

    internal static AnimatorAsset Read(string path)
    {
        try
        {
            return Parse(Path.GetFileNameWithoutExtension(path), File.ReadAllText(AssetFolder.PathOf(path)), Assets.Load<Model>);
        }
        catch (Exception e) when (e is InvalidDataException or System.Text.Json.JsonException or ArgumentException)
        {
            throw new AssetException($"assets/{path}: {e.Message}");
        }
    }

    internal static AnimatorAsset Parse(string name, string json, Func<string, Model> findModel) =>
        new AnimatorBuilder(name, AnimatorFile.Read(json, static path => File.ReadAllText(AssetFolder.PathOf(path))), findModel).Build();

    internal int? FindParameter(int hash) => parameterByHash.TryGetValue(hash, out int index) ? index : null;

    /// <summary>Number of a parameter, by the hash of its name. Throws when the animator has none of this name.</summary>
    internal int ParameterIndex(int hash) => FindParameter(hash)
        ?? throw new ArgumentException($"The animator \"{Name}\" has no parameter with the hash {hash}. It has: {string.Join(", ", Parameters.Select(p => p.Name))}.");

    public override string ToString() => Name;
}

/// <summary>The bones that an animator moves, and how they rest.</summary>
sealed class AnimatorBones(string[] names, Quaternion[] restRotations, Vector3[] restPositions, int[] movers)
{
    public string[] Names => names;

    public Quaternion[] RestRotations => restRotations;

    public Vector3[] RestPositions => restPositions;

    /// <summary>The few bones that clips move as well as turn.</summary>
    public int[] Movers => movers;
}

sealed class AnimatorLayer
{
    public required string Name { get; init; }

    public required float Weight { get; init; }

    /// <summary>Bones that the layer may move.</summary>
    public required int[] Bones { get; init; }

    /// <summary>Numbers of those movers (see <see cref="AnimatorBones.Movers"/>) that the layer may move.</summary>
    public required int[] Movers { get; init; }

    public required AnimatorState[] States { get; init; }

    public required AnimatorState Start { get; init; }

    /// <summary>Transitions that may begin in any state.</summary>
    public required AnimatorTransition[] FromAnywhere { get; init; }

    public AnimatorState? Find(int hash)
    {
        foreach (AnimatorState state in States)
        {
            if (state.Hash == hash)
                return state;
        }

        return null;
    }
}

sealed class AnimatorState
{
    public required string Name { get; init; }

    public required int Hash { get; init; }

    /// <summary>Null shows the layers below.</summary>
    public required Motion? Motion { get; init; }

    /// <summary>The clips of the motion, numbered as the motion numbers them.</summary>
    public required BoundClip[] Clips { get; init; }

    public required bool Loops { get; init; }

    public required float Speed { get; init; }

    /// <summary>Number of the parameter that multiplies the speed, or −1.</summary>
    public required int SpeedParameter { get; init; }

    public AnimatorTransition[] Transitions { get; set; } = [];
}

sealed record AnimatorTransition(
    string Name, int Hash, AnimatorState To, Condition[] Conditions, float After, float Seconds, float Offset, bool Restarts);

enum Comparison
{
    Greater,
    Less,
    Equal,
    Unequal,
}

/// <summary>Compares a parameter with a number.</summary>
readonly record struct Condition(int Parameter, Comparison Comparison, float Value, bool IsTrigger)
{
    public bool Holds(float[] parameters)
    {
        float value = parameters[Parameter];
        return Comparison switch
        {
            Comparison.Greater => value > Value,
            Comparison.Less => value < Value,
            Comparison.Equal => value == Value,
            _ => value != Value,
        };
    }
}

/// <summary>A clip with its values laid out for one animator's bones, frame after frame.</summary>
sealed record BoundClip(string Name, float Seconds, int Frames, Quaternion[] Rotations, Vector3[] Positions, DrivenParameter[] Drives);

/// <summary>A parameter that follows a clip: keys of (share of the clip, value), with straight lines between them.</summary>
sealed record DrivenParameter(int Parameter, Vector2[] Keys)
{
    public float At(float share)
    {
        for (int i = 1; i < Keys.Length; i++)
        {
            if (share > Keys[i].X)
                continue;
            float length = Keys[i].X - Keys[i - 1].X;
            float part = length <= 0 ? 1 : Math.Clamp((share - Keys[i - 1].X) / length, 0, 1);
            return float.Lerp(Keys[i - 1].Y, Keys[i].Y, part);
        }

        return Keys[^1].Y;
    }
}
