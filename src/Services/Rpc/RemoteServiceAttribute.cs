namespace Quorvane.RpcSupport;

/// <summary>The name under which the server knows the service that a proxy calls.</summary>
[AttributeUsage(AttributeTargets.Interface | AttributeTargets.Class)]
public sealed class RemoteServiceAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
