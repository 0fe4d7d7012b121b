using Quorvane.Engine;

namespace Quorvane.Zandrove.Settings;

/// <summary>
/// Holds one group of the player's settings: loads it when made, tells listeners when it changes, and saves it. Every start
/// of the main menu makes new stores, so whoever outlives a scene asks for <see cref="Instance"/> again.
/// </summary>
/// <typeparam name="TStore">The store's own class.</typeparam>
/// <typeparam name="TRecord">What it holds.</typeparam>
public abstract class SettingsStore<TStore, TRecord>
    where TStore : SettingsStore<TStore, TRecord>, new()
    where TRecord : class, new()
{
    static readonly Slot<TStore> Shared = new();

    SettingsStorage? storage;
    TRecord? current;

    /// <summary>Raised by <see cref="Save"/> with the new record, once it is written.</summary>
    public event Action<TRecord>? Changed;

    /// <summary>The shared store, made over the device's preferences when there is none yet.</summary>
    public static TStore Instance
    {
        get
        {
            if (Shared.Value == null)
                Init(new PrefsJsonStore());
            return Shared.Value!;
        }
    }

    /// <summary>The store's own record, not a copy: who wants another value saves a new record.</summary>
    public TRecord Current => current!;

    /// <summary>Names the group among all that the device keeps.</summary>
    protected abstract string Name { get; }

    string Key => $"{Name}.{World.Current.Device.Id}";

    /// <summary>Makes a new store over a storage and shares it. Listeners of the one before stay with that.</summary>
    public static void Init(SettingsStorage storage)
    {
        ArgumentNullException.ThrowIfNull(storage);
        var store = new TStore { storage = storage };
        store.current = storage.Load(store.Key, store.CreateDefault());
        store.OnLoaded();
        Shared.Value = store;
    }

    /// <summary>A new record with what a new player gets.</summary>
    public virtual TRecord CreateDefault() => new();

    /// <summary>Writes a record, then applies and announces it. What can't be written changes nothing.</summary>
    public virtual IEnumerator<Wait> Save(TRecord record)
    {
        yield return Wait.For(Write(record));
        current = record;
        Apply();
        Changed?.Invoke(record);
    }

    /// <summary>Runs once, when the record was loaded.</summary>
    protected virtual void OnLoaded() => Apply();

    /// <summary>Brings the engine in line with the current record.</summary>
    protected virtual void Apply()
    {
    }

    protected IEnumerator<Wait> Write(TRecord record) => storage!.Save(Key, record);
}
