namespace Quorvane.Engine;

public enum ParameterKind
{
    Float,
    Integer,
    Bool,

    /// <summary>A switch that the transition which it starts switches off again.</summary>
    Trigger,
}

/// <summary>A value by which game code steers an animator.</summary>
public sealed record AnimatorParameter(string Name, int Hash, ParameterKind Kind, float Start);
