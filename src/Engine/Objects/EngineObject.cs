using System.Diagnostics.CodeAnalysis;

namespace Quorvane.Engine;

/// <summary>Something that the engine can destroy while others still hold it. Ask <see cref="EngineObjectExtensions.Exists"/>.</summary>
public abstract class EngineObject
{
    internal bool IsDestroyed { get; set; }
}

public static class EngineObjectExtensions
{
    /// <summary>False for null and for a destroyed object.</summary>
    public static bool Exists([NotNullWhen(true)] this EngineObject? item) => item is { IsDestroyed: false };
}
