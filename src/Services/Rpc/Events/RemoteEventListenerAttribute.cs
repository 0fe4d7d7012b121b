namespace Quorvane.RpcSupport;

/// <summary>The name under which the server addresses a listener interface.</summary>
[AttributeUsage(AttributeTargets.Interface | AttributeTargets.Class)]
public sealed class RemoteEventListenerAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
