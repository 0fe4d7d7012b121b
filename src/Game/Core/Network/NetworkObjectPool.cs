using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;

namespace Quorvane.Zandrove.Relay;

/// <summary>
/// Gives the relay client its scene objects and takes them back. They are built here, from component classes, and never
/// destroyed: what comes back waits for its next use. A single object serves every request for its class; of a pooled
/// class there are as many copies as were ever out at once.
/// </summary>
public class NetworkObjectPool
{
    static readonly Logger Log = Logger.Create(typeof(NetworkObjectPool));

    readonly Dictionary<string, PooledInstance> singles = [];
    readonly Dictionary<string, PoolRegistration> registrations = [];
    readonly Dictionary<SceneObject, PooledInstance> built = [];

    /// <summary>Builds the one object of a class. A class is registered once.</summary>
    public void RegisterSingle<T>()
        where T : Component, IPooledObject, new()
    {
        string key = typeof(T).Name;
        if (singles.ContainsKey(key))
            throw new ArgumentException($"{key} is registered already.");
        Log.Debug($"Making the single {key}.");
        PooledInstance instance = Build<T>();
        singles.Add(key, instance);
        instance.Pooled.OnPoolCreate();
    }

    /// <summary>Registers a class of which several objects may be out at once, and builds the first of them.</summary>
    /// <returns>The name under which the relay client asks for it.</returns>
    public string RegisterPooled<T>(SceneObject? parent, int count)
        where T : Component, IPooledObject, new()
    {
        string key = typeof(T).Name;
        var registration = new PoolRegistration(() =>
        {
            PooledInstance instance = Build<T>();
            instance.Item.SetParent(parent);
            return instance;
        });
        registrations[key] = registration;
        for (int i = 0; i < count; i++)
            AddCopy(registration);
        return key;
    }

    /// <summary>
    /// Whether an object that somebody has made in the room may be shown here. A single object belongs to the room: a player who made
    /// one of their own would take it away from all others.
    /// </summary>
    public virtual bool Accepts(RelayObject created) => created.OwnerActorNumber == 0 || !singles.ContainsKey(created.Template);

    /// <summary>
    /// Hands out an object, or null for a name that is not registered. The object stays where it is: whoever needs it at the
    /// place moves it.
    /// </summary>
    public virtual SceneObject? Instantiate(string key, Vector3 position, Quaternion rotation)
    {
        Log.Debug($"Handing out {key}.");
        if (!singles.TryGetValue(key, out PooledInstance? instance))
        {
            if (!registrations.TryGetValue(key, out PoolRegistration? registration))
                return null;

            // Copies that were destroyed while they waited are passed over.
            while (!registration.Free.TryDequeue(out instance) || !instance.Item.Exists())
            {
                if (registration.Free.Count == 0)
                    AddCopy(registration);
            }
        }

        instance.IsFree = false;
        instance.Pooled.Initialize();
        return instance.Item;
    }

    /// <summary>Takes an object back. One that this pool did not build, or that is back already, is left alone.</summary>
    public virtual void Destroy(SceneObject item)
    {
        Log.Debug($"Taking back {item.Name}.");
        if (!built.TryGetValue(item, out PooledInstance? instance) || instance.IsFree)
            return;
        instance.IsFree = true;
        instance.Pooled.OnReturnToPool();
        if (registrations.TryGetValue(item.Name, out PoolRegistration? registration))
            registration.Free.Enqueue(instance);
    }

    void AddCopy(PoolRegistration registration)
    {
        PooledInstance instance = registration.Build();
        registration.Free.Enqueue(instance);
        instance.Pooled.OnPoolCreate();
    }

    PooledInstance Build<T>()
        where T : Component, IPooledObject, new()
    {
        var item = new SceneObject(typeof(T).Name);
        item.Add(new RelayView());
        var instance = new PooledInstance(item, item.Add(new T()));
        built.Add(item, instance);
        return instance;
    }

    sealed class PooledInstance(SceneObject item, IPooledObject pooled)
    {
        public SceneObject Item => item;

        public IPooledObject Pooled => pooled;

        public bool IsFree { get; set; } = true;
    }

    sealed record PoolRegistration(Func<PooledInstance> Build)
    {
        public Queue<PooledInstance> Free { get; } = new();
    }
}
