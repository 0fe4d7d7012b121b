using System.Runtime.InteropServices;
using Microsoft.Extensions.Logging;

namespace Quorvane.Engine;

/// <summary>The scenes of one world. Requests are carried out at the end of the frame in which they were made.</summary>
public sealed class SceneSet
{
    readonly World world;
    readonly List<Scene> loaded = [];
    readonly List<SceneObject> objects = [];
    readonly Queue<Request> requests = new();
    Scene? building;
    int removedObjects;

    internal SceneSet(World world)
    {
        this.world = world;
        Surviving = new Scene(world, "Surviving", isReady: true);
        Active = AddEmpty();
    }

    /// <summary>
    /// A scene that was to replace all others could not be built. An empty one has taken over, in which whoever listens can show why.
    /// </summary>
    public event Action<SceneLoad>? ReplacingFailed;

    /// <summary>Where new objects go.</summary>
    public Scene Active { get; set; }

    /// <summary>Holds what stays when scenes are replaced.</summary>
    public Scene Surviving { get; }

    /// <summary>In the order of loading, without <see cref="Surviving"/>.</summary>
    public ReadOnlySpan<Scene> Loaded => CollectionsMarshal.AsSpan(loaded);

    internal Scene Target => building ?? Active;

    /// <summary>The loaded scene of this name, or null.</summary>
    public Scene? Find(string name) => loaded.Find(s => s.Name == name);

    /// <summary>Replaces all scenes: their objects are destroyed before the new scene's are made.</summary>
    public SceneLoad Load(string name) => Ask(name, replace: true);

    /// <summary>Adds a scene to those that are there. It is complete when whoever waits for it goes on in the next frame.</summary>
    public SceneLoad LoadAdditive(string name) => Ask(name, replace: false);

    /// <summary>Destroys a scene with all its objects.</summary>
    public SceneLoad Unload(Scene scene)
    {
        var load = new SceneLoad(scene);
        requests.Enqueue(new Request(load, null, false));
        return load;
    }

    /// <summary>Replaces all scenes inside this call. For hosts, between frames.</summary>
    public Scene LoadNow(string name)
    {
        using World.Scope scope = world.Enter();
        SceneLoad load = Load(name);
        while (!load.IsDone)
            FinishRequests();
        return load.Task.GetAwaiter().GetResult();
    }

    /// <summary>Every object of every scene in the order of creation. Includes objects that are destroyed in this frame.</summary>
    internal ReadOnlySpan<SceneObject> AllObjects() => CollectionsMarshal.AsSpan(objects);

    internal void Register(SceneObject item) => objects.Add(item);

    internal void Unregister() => removedObjects++;

    internal void FinishRequests()
    {
        // A builder in pieces gets one piece a frame; the requests behind it wait for their turn.
        while (requests.TryPeek(out Request? request))
        {
            if (!Advance(request))
                break;
            requests.Dequeue();
        }

        if (removedObjects > 0)
        {
            removedObjects = 0;
            objects.RemoveAll(static item => item.WasRemoved);
        }
    }

    internal void DestroyAll()
    {
        foreach (Scene scene in loaded)
            scene.DestroyAll();
        Surviving.DestroyAll();
    }

    SceneLoad Ask(string name, bool replace)
    {
        var load = new SceneLoad(new Scene(world, name, isReady: false));
        requests.Enqueue(new Request(load, Scenes.BuilderOf(name), replace));
        return load;
    }

    bool Advance(Request request)
    {
        Scene scene = request.Load.Scene;
        if (request.Build == null)
        {
            Remove(scene);
            if (loaded.Count == 0)
                loaded.Add(scene);   // empty now; it takes new objects until another scene replaces it
            request.Load.Finish();
            return true;
        }

        Scene? buildingBefore = building;
        building = scene;
        try
        {
            if (!request.HasBegun)
            {
                request.HasBegun = true;
                if (request.Replace)
                {
                    while (loaded.Count > 0)
                        Remove(loaded[^1]);
                }

                loaded.Add(scene);
                if (request.Replace)
                    Active = scene;
                request.Pieces = request.Build(scene);
            }

            if (request.Pieces?.MoveNext() == true)
            {
                request.Load.Progress = Math.Clamp(request.Pieces.Current, 0, 1);
                return false;
            }
        }
        catch (Exception e)
        {
            world.Log.LogError(e, "The scene \"{Scene}\" could not be built", scene.Name);
            Remove(scene);
            request.Load.Fail(e);
        }
        finally
        {
            building = buildingBefore;
        }

        if (request.Load.Failure != null)
        {
            if (loaded.Count == 0)
                Active = AddEmpty();
            if (request.Replace)
                ReplacingFailed?.Invoke(request.Load);
            return true;
        }

        scene.Activate();
        request.Load.Finish();
        return true;
    }

    Scene AddEmpty()
    {
        var empty = new Scene(world, "Empty", isReady: true);
        loaded.Add(empty);
        return empty;
    }

    void Remove(Scene scene)
    {
        scene.DestroyAll();
        loaded.Remove(scene);
        if (Active == scene && loaded.Count > 0)
            Active = loaded[0];
    }

    sealed class Request(SceneLoad load, Func<Scene, IEnumerator<float>?>? build, bool replace)
    {
        public SceneLoad Load => load;

        public Func<Scene, IEnumerator<float>?>? Build => build;

        public bool Replace => replace;

        public bool HasBegun { get; set; }

        public IEnumerator<float>? Pieces { get; set; }
    }
}
