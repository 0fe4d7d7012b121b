using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Keeps the one component of a class in the current world. A destroyed one counts as none.</summary>
sealed class SharedComponent<T>
    where T : Component
{
    readonly Slot<T> stored = new();
    readonly Slot<bool> isMaking = new();

    public T? Current => stored.Value is { } item && item.Exists() ? item : null;

    public T GetOrMake(Func<T> make)
    {
        if (Current is { } current)
            return current;
        if (isMaking.Value)
        {
            throw new InvalidOperationException(
                $"{typeof(T).Name}.Instance was read while {typeof(T).Name} was being created. Use \"this\" there, or read it later.");
        }

        isMaking.Value = true;
        try
        {
            T made = new SceneObject(typeof(T).Name).Add(make());
            stored.Value = made;
            return made;
        }
        finally
        {
            isMaking.Value = false;
        }
    }

    public void Store(T item) => stored.Value = item;

    /// <summary>Only the stored component clears the place: another one of its class may be gone without harm.</summary>
    public void Forget(Component item)
    {
        if (stored.Value == item)
            stored.Value = null;
    }
}
