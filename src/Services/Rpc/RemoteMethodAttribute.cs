namespace Quorvane.RpcSupport;

/// <summary>The name under which the server knows a proxy's method.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RemoteMethodAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
