using System.Diagnostics.CodeAnalysis;
using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

public static class HashtableExtensions
{
    /// <summary>True when the key is there and holds something.</summary>
    public static bool TryGetNonNull(this PropertyTable table, string key, [NotNullWhen(true)] out object? value) =>
        table.TryGetValue(key, out value) && value != null;
}
