namespace Quorvane.RpcSupport;

/// <summary>The name of the server event that a listener's method receives.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class EventAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
