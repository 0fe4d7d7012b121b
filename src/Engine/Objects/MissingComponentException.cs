namespace Quorvane.Engine;

/// <summary>An object lacks a component that somebody can't do without.</summary>
public sealed class MissingComponentException(SceneObject owner, Type type)
    : InvalidOperationException($"{owner.Path} has no {type.Name}. Add one where the object is built.");
