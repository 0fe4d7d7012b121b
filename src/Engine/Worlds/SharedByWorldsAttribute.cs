namespace Quorvane.Engine;

/// <summary>
/// Marks a static field that all worlds may share: a constant table, a registry that is filled before the first world
/// exists, or a cache of things that never change. A test finds every other static field that could change.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SharedByWorldsAttribute(string reason) : Attribute
{
    public string Reason { get; } = reason;
}
