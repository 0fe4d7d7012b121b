using System.Collections.Concurrent;

namespace Quorvane.Backend.Web;

/// <summary>Players whose line broke. Most are back within seconds, so until then they keep their place: in their lobby, and online.</summary>
sealed class BrokenLines(TimeProvider time)
{
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    /// <summary>Their game may have crashed. Once it runs again, their lobby leads them back into the match.</summary>
    static readonly TimeSpan PatienceWithPlaying = TimeSpan.FromSeconds(60);

    readonly ConcurrentDictionary<string, object> awaited = new();

    public bool IsAwaited(string playerId) => awaited.ContainsKey(playerId);

    /// <returns>False when the line broke again meanwhile: that one counts from then on.</returns>
    public async Task<bool> Await(string playerId, bool isPlaying)
    {
        object thisTime = new();
        awaited[playerId] = thisTime;
        await Task.Delay(isPlaying ? PatienceWithPlaying : Patience, time);
        return awaited.TryRemove(KeyValuePair.Create(playerId, thisTime));
    }

    /// <summary>They are back, or have said goodbye.</summary>
    public void Forget(string playerId) => awaited.TryRemove(playerId, out _);
}
