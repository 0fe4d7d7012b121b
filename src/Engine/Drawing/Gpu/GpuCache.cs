using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>
/// Copies of assets in graphics memory. A copy goes when its asset was destroyed or nobody holds the asset any more.
/// </summary>
/// <param name="make">Copies an asset.</param>
/// <param name="isIdle">Tells that a copy may go although its asset lives on: the next who draws the asset gets a new one.</param>
sealed class GpuCache<TAsset, TCopy>(Func<TAsset, TCopy> make, Func<TAsset, TCopy, bool>? isIdle = null) : IDisposable
    where TAsset : class
    where TCopy : class, IDisposable
{
    readonly ConditionalWeakTable<TAsset, TCopy> copies = [];
    readonly List<(WeakReference<TAsset> Asset, TCopy Copy)> all = [];
    int next;

    /// <summary>Null if there is none yet.</summary>
    public TCopy? Find(TAsset asset) => copies.TryGetValue(asset, out TCopy? copy) ? copy : null;

    public TCopy Get(TAsset asset)
    {
        if (copies.TryGetValue(asset, out TCopy? copy))
            return copy;
        copy = make(asset);
        copies.Add(asset, copy);
        all.Add((new WeakReference<TAsset>(asset), copy));
        return copy;
    }

    /// <summary>Looks at one copy a frame: memory comes back soon enough, and a thousand copies cost nothing.</summary>
    public void ReleaseUnused()
    {
        if (all.Count == 0)
            return;
        next = (next + 1) % all.Count;
        ReleaseIfUnused(next);
    }

    /// <summary>All that nobody needs, at once.</summary>
    public void ReleaseAllUnused()
    {
        for (int i = all.Count - 1; i >= 0; i--)
            ReleaseIfUnused(i);
    }

    void ReleaseIfUnused(int number)
    {
        var (reference, copy) = CollectionsMarshal.AsSpan(all)[number];
        if (reference.TryGetTarget(out TAsset? asset) && asset is not EngineObject { IsDestroyed: true } && isIdle?.Invoke(asset, copy) != true)
            return;
        if (asset != null)
            copies.Remove(asset);
        copy.Dispose();
        all.RemoveAt(number);
    }

    public void Dispose()
    {
        foreach (var (_, copy) in all)
            copy.Dispose();
        all.Clear();
        copies.Clear();
    }
}
