using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>
/// Something in a scene: a name, a place, children, and components that make it do things. A new object lies in the
/// scene that is being built, otherwise in the active one.
/// </summary>
public sealed class SceneObject : EngineObject
{
    readonly List<Component> components = [];
    readonly SiblingList children = new();
    int placesUsed;
    int layer;
    bool active;
    bool removed;

    public SceneObject(string name, SceneObject? parent = null, bool active = true)
    {
        World = World.Current;
        Name = name;
        Number = World.NextObjectNumber();
        Transform = new Transform(this);
        this.active = active;
        Parent = parent;
        Scene = parent?.Scene ?? World.Scenes.Target;
        (parent?.children ?? Scene.RootList).Add(this);
        World.Scenes.Register(this);
        if (parent != null)
            Transform.MarkStale();
        ActiveInHierarchy = ShouldBeActive;
    }

    public World World { get; }

    public string Name { get; set; }

    public string Tag { get; set; } = "";

    /// <summary>From 0 to 31. Cameras, rays and triggers choose by it.</summary>
    public int Layer
    {
        get => layer;
        set
        {
            layer = value;
            Transform.TellFollowers();
        }
    }

    public Transform Transform { get; }

    public Scene Scene { get; private set; }

    public SceneObject? Parent { get; private set; }

    /// <summary>In their order. The span stays as it was when children come, go or change places.</summary>
    public ReadOnlySpan<SceneObject> Children => children.Read();

    public ReadOnlySpan<Component> Components => CollectionsMarshal.AsSpan(components);

    /// <summary>The object's own switch. It is really active when all above it are switched on too.</summary>
    public bool Active
    {
        get => active;
        set
        {
            active = value;
            Rectangle?.AttendanceChanged();
            UpdateActivity();
        }
    }

    public bool ActiveInHierarchy { get; private set; }

    /// <summary>Place among its siblings. A number outside of them goes to the nearer end.</summary>
    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            Siblings.Move(this, value);
            Rectangle?.AttendanceChanged();
        }
    }

    /// <summary>Scene and names from the root down, for people who read the log.</summary>
    public string Path => Parent == null ? $"{Scene.Name}/{Name}" : $"{Parent.Path}/{Name}";

    internal long Number { get; }

    /// <summary>Where the object lies on a canvas, or null.</summary>
    internal Rectangle? Rectangle { get; set; }

    SiblingList Siblings => Parent?.children ?? Scene.RootList;

    bool ShouldBeActive => active && !removed && Scene.IsReady && (Parent == null || Parent.ActiveInHierarchy);

    /// <summary>
    /// Adds a component. On an active object its creation call runs inside this call, before the caller has the
    /// component back; otherwise it runs when the object becomes active.
    /// </summary>
    public T Add<T>(T component)
        where T : Component
    {
        if (removed)
            throw new InvalidOperationException($"{Path} is destroyed; it takes no {typeof(T).Name}.");
        component.OnAttaching(this);
        component.AttachTo(this, placesUsed++);
        components.Add(component);
        component.OnAttached();
        if (ActiveInHierarchy)
            component.OnActivityChanged(true);
        return component;
    }

    public T Add<T>()
        where T : Component, new() => Add(new T());

    /// <summary>Adds a component and returns the object, so that a builder reads as a list of what the object does.</summary>
    public SceneObject With(Component component)
    {
        Add(component);
        return this;
    }

    /// <summary>The first component of a class or interface, or null.</summary>
    public T? Get<T>()
        where T : class
    {
        foreach (Component component in Components)
        {
            if (component is T found && !component.IsDestroyed)
                return found;
        }

        return null;
    }

    /// <summary>The first component of a class or interface. An error names the object and the class when there is none.</summary>
    public T Require<T>()
        where T : class => Get<T>() ?? throw new MissingComponentException(this, typeof(T));

    /// <summary>The component of a class, added if there was none.</summary>
    public T GetOrAdd<T>()
        where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>Adds all components of a class or interface to a list, in component order.</summary>
    public void GetAll<T>(List<T> found)
        where T : class
    {
        foreach (Component component in Components)
        {
            if (component is T match && !component.IsDestroyed)
                found.Add(match);
        }
    }

    /// <summary>The nearest match on this object or above it, or null.</summary>
    public T? GetAbove<T>()
        where T : class
    {
        for (SceneObject? item = this; item != null; item = item.Parent)
        {
            if (item.Get<T>() is { } found)
                return found;
        }

        return null;
    }

    /// <summary>The first match on this object or below it, depth first, or null.</summary>
    public T? GetBelow<T>(bool includeInactive = false)
        where T : class
    {
        if (!includeInactive && !ActiveInHierarchy)
            return null;
        if (Get<T>() is { } own)
            return own;
        foreach (SceneObject child in Children)
        {
            if (child.GetBelow<T>(includeInactive) is { } found)
                return found;
        }

        return null;
    }

    /// <summary>Adds all matches on this object and below it to a list, depth first.</summary>
    public void GetAllBelow<T>(List<T> found, bool includeInactive = false)
        where T : class
    {
        if (!includeInactive && !ActiveInHierarchy)
            return;
        GetAll(found);
        foreach (SceneObject child in Children)
            child.GetAllBelow(found, includeInactive);
    }

    /// <summary>All matches on this object and below it, depth first.</summary>
    public List<T> GetAllBelow<T>(bool includeInactive = false)
        where T : class
    {
        var found = new List<T>();
        GetAllBelow(found, includeInactive);
        return found;
    }

    /// <summary>A child by name, or one further down by names with slashes between them. Null if there is none.</summary>
    public SceneObject? FindChild(string path)
    {
        ReadOnlySpan<char> rest = path;
        SceneObject? item = this;
        while (item != null && rest.Length > 0)
        {
            int end = rest.IndexOf('/');
            ReadOnlySpan<char> name = end < 0 ? rest : rest[..end];
            rest = end < 0 ? [] : rest[(end + 1)..];
            item = item.ChildNamed(name);
        }

        return item;
    }

    /// <summary>The first object of this name anywhere below, depth first, or null.</summary>
    public SceneObject? FindBelow(string name)
    {
        foreach (SceneObject child in Children)
        {
            if (child.Name == name)
                return child;
            if (child.FindBelow(name) is { } found)
                return found;
        }

        return null;
    }

    /// <summary>
    /// Puts the object under another one, or among the roots of its scene, as the last of its new siblings. One that is
    /// destroyed does not escape by it.
    /// </summary>
    public void SetParent(SceneObject? parent, PoseChange pose = PoseChange.KeepWorld)
    {
        if (removed)
            return;
        if (IsDestroyed)
            World.RemoveLater(this);
        for (SceneObject? above = parent; above != null; above = above.Parent)
        {
            if (above == this)
                throw new InvalidOperationException($"{Path} can't lie under {parent!.Path}: that is itself or lies below it.");
        }

        Transform transform = Transform;
        var (position, rotation, scale) = (transform.Position, transform.Rotation, transform.Scale);
        Rectangle?.AttendanceChanged();
        Siblings.Remove(this);
        Parent = parent;
        World.HierarchyVersion++;
        if (parent != null)
            MoveToScene(parent.Scene);
        Siblings.Add(this);

        switch (pose)
        {
            case PoseChange.KeepWorld:
                transform.MarkStale();
                transform.SetPose(position, rotation);
                transform.LocalScale = parent == null ? scale : Ratio(scale, parent.Transform.Scale);
                break;
            case PoseChange.ResetLocal:
                transform.SetLocalPose(default, System.Numerics.Quaternion.Identity);
                transform.LocalScale = System.Numerics.Vector3.One;
                break;
        }

        transform.MarkStale();
        Rectangle.FindParents(this);
        UpdateActivity();
    }

    /// <summary>Keeps the object, with all below it, when its scene is replaced. It becomes a root.</summary>
    public void SurviveSceneChange()
    {
        if (Parent != null)
            SetParent(null);
        Siblings.Remove(this);
        MoveToScene(World.Scenes.Surviving);
        Siblings.Add(this);
        UpdateActivity();
    }

    /// <summary>
    /// Copies this object with everything below it: same names, poses and flags, and new components with the same
    /// settings. See <see cref="NotClonedAttribute"/> for what counts as a setting. References to anything inside this
    /// object point to the copy of it. The copy's components are created last, when all of it stands.
    /// </summary>
    /// <param name="parent">Where the copy goes, keeping its local pose; by default among the roots of the active scene.</param>
    /// <param name="name">By default the copy keeps the template's name.</param>
    /// <param name="active">The copy's own switch; by default the template's.</param>
    public SceneObject Clone(SceneObject? parent = null, string? name = null, bool? active = null)
    {
        SceneObject copy = Cloning.Copy(this, parent);
        if (name != null)
            copy.Name = name;
        copy.Active = active ?? Active;
        return copy;
    }

    public override string ToString() => Path;

    internal void TellPaused(bool paused)
    {
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i].IsRunning)
                components[i].Call(paused ? ComponentCall.Paused : ComponentCall.Resumed);
        }
    }

    /// <summary>Brings the real activity of this object and all below it in line with their switches.</summary>
    internal void UpdateActivity()
    {
        bool now = ShouldBeActive;
        if (now == ActiveInHierarchy)
            return;
        ActiveInHierarchy = now;
        if (!now)
            World.Routines.StopAllOf(this);

        // Each call may switch this object again; then that change has done the rest. It may also take its own component or
        // child away, or one before it: the next one has moved up then, and must not be left out.
        for (int i = 0; i < components.Count && ActiveInHierarchy == now;)
        {
            Component component = components[i];
            component.OnActivityChanged(now);
            if (i < components.Count && components[i] == component)
                i++;
        }

        for (int i = 0; i < children.Count && ActiveInHierarchy == now;)
        {
            SceneObject child = children[i];
            child.UpdateActivity();
            if (i < children.Count && children[i] == child)
                i++;
        }
    }

    internal void MarkDestroyed()
    {
        IsDestroyed = true;
        Rectangle?.AttendanceChanged();
        Transform.IsDestroyed = true;
        foreach (Component component in Components)
            component.MarkDestroyed();
        foreach (SceneObject child in Children)
            child.MarkDestroyed();
    }

    /// <summary>Destroys the object: disabled calls for all of it, then destroyed calls, then it is gone.</summary>
    /// <param name="amongMany">Its siblings close up when all have gone: thousands would each move thousands.</param>
    internal void Remove(bool amongMany = false)
    {
        if (removed)
            return;
        MarkDestroyed();
        removed = true;
        UpdateActivity();
        RemoveContents();
        if (amongMany)
            World.TidyLater(Siblings);
        else
            Siblings.Remove(this);
    }

    internal void Remove(Component component)
    {
        int index = components.IndexOf(component);
        if (index < 0)
            return;
        component.Destroy();
        components.Remove(component);
    }

    void RemoveContents()
    {
        removed = true;
        for (int i = 0; i < components.Count; i++)
            components[i].Destroy();
        for (int i = 0; i < children.Count; i++)
            children[i].RemoveContents();
        World.Scenes.Unregister();
    }

    internal bool WasRemoved => removed;

    SceneObject? ChildNamed(ReadOnlySpan<char> name)
    {
        foreach (SceneObject child in Children)
        {
            if (name.SequenceEqual(child.Name))
                return child;
        }

        return null;
    }

    void MoveToScene(Scene scene)
    {
        if (Scene == scene)
            return;
        Scene = scene;
        foreach (SceneObject child in Children)
            child.MoveToScene(scene);
    }

    static System.Numerics.Vector3 Ratio(System.Numerics.Vector3 a, System.Numerics.Vector3 b) =>
        new(b.X == 0 ? a.X : a.X / b.X, b.Y == 0 ? a.Y : a.Y / b.Y, b.Z == 0 ? a.Z : a.Z / b.Z);
}
