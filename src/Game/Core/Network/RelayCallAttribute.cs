namespace Quorvane.Zandrove.Relay;

/// <summary>
/// Allows other clients to call a method by its name, with arguments of its own types. A last parameter of type
/// <see cref="Quorvane.Relay.MessageInfo"/> tells who called; check there whether they may.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RelayCallAttribute : Attribute;
