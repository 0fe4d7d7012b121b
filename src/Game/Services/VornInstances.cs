using Quorvane.Engine;
using Quorvane.Vorn;

namespace Quorvane.Zandrove;

/// <summary>
/// The current world's services, written as <c>FriendsService.Instance</c>. Main thread only: hand other threads the service
/// itself. Both throw <see cref="VornException"/> while the SDK isn't running; <see cref="VornSignIn"/> starts it.
/// </summary>
public static class VornInstances
{
    static readonly Slot<VornClient> Running = new();

    extension(VornClient)
    {
        /// <summary>The SDK runs, which says nothing about a connection.</summary>
        public static bool IsInitialized => Running.Value != null;

        public static VornClient Instance =>
            Running.Value ?? throw new VornException("The services SDK isn't running in this world. Await VornSignIn.EnsureOnline first.");
    }

    extension<T>(T)
        where T : VornServiceBase
    {
        public static T Instance => Find<T>(VornClient.Instance.Services);
    }

    internal static void Set(VornClient? client) => Running.Value = client;

    /// <summary>Without a garbage-making query: rows of lists ask in every frame.</summary>
    static T Find<T>(IReadOnlyList<VornServiceBase> services)
    {
        for (int i = 0; i < services.Count; i++)
        {
            if (services[i] is T found)
                return found;
        }

        throw new VornException($"The services SDK doesn't run a {typeof(T).Name}.");
    }
}
