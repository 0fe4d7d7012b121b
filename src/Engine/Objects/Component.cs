namespace Quorvane.Engine;

/// <summary>
/// One thing that a scene object does. Override only the calls that you need; the others cost nothing.
/// A call that throws is logged with the object's path and stops neither the frame nor other components.
/// </summary>
public abstract class Component : EngineObject
{
    SceneObject? owner;
    bool enabled = true;

    /// <summary>The object that this component belongs to. Throws before it was added to one.</summary>
    public SceneObject Owner => owner ?? throw new InvalidOperationException($"{GetType().Name} was not added to an object yet.");

    public Transform Transform => Owner.Transform;

    public World World => Owner.World;

    /// <summary>The component's own switch. Switched off, it gets no frame, late or fixed step.</summary>
    [NotCloned]
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            if (owner is { ActiveInHierarchy: true })
                UpdateRunning();
            if (owner != null)
                OnSwitched();
        }
    }

    /// <summary>True while the component is switched on and its object is active.</summary>
    public bool IsRunning { get; private set; }

    /// <summary>What the creation call threw, or null. It is logged, and the component goes on: whoever needs it whole asks here.</summary>
    [NotCloned]
    public Exception? CreationError { get; private set; }

    internal bool IsAttached => owner != null;

    internal bool WasCreated { get; private set; }

    internal bool WasStarted { get; set; }

    /// <summary>The first frame that may step this component.</summary>
    internal int FirstFrame { get; private set; }

    /// <summary>Sorts components by the creation of their objects, then by their place on the object.</summary>
    internal long Order { get; private set; }

    /// <summary>Runs once, when the object is active for the first time: inside the call that adds or activates.</summary>
    public virtual void OnCreated() { }

    public virtual void OnEnabled() { }

    /// <summary>Runs once, right before the component's first step.</summary>
    public virtual void Start() { }

    /// <summary>The frame step.</summary>
    public virtual void Update(float seconds) { }

    /// <summary>After all frame steps, routines and animators.</summary>
    public virtual void LateUpdate(float seconds) { }

    /// <summary>After each physics step, with its fixed length.</summary>
    public virtual void FixedUpdate(float seconds) { }

    /// <summary>
    /// Something entered a trigger on this object, or this object entered one. At least one side has a rigid body or is a
    /// mover. Comes with the physics step, also to a component that is switched off.
    /// </summary>
    public virtual void OnTriggerEnter(Collider other) { }

    /// <summary>In each physics step while the touch lasts.</summary>
    public virtual void OnTriggerStay(Collider other) { }

    /// <summary>
    /// The touch ended, also because either side moved away at once, was switched off or destroyed:
    /// <paramref name="other"/> may not exist any more.
    /// </summary>
    public virtual void OnTriggerExit(Collider other) { }

    /// <summary>This object's rigid body began to touch something, or a rigid body began to touch this object.</summary>
    public virtual void OnContact(in Contact contact) { }

    public virtual void OnDisabled() { }

    /// <summary>The program was suspended.</summary>
    public virtual void OnPaused() { }

    /// <summary>The program goes on after it was suspended.</summary>
    public virtual void OnResumed() { }

    /// <summary>Runs once at the end, if the component was ever created.</summary>
    public virtual void OnDestroyed() { }

    /// <summary>Starts a routine: its first step runs now. It ends with its object's deactivation or destruction.</summary>
    public Routine StartRoutine(IEnumerator<Wait> steps) => World.Routines.Start(this, steps);

    /// <summary>Ends all routines of this component, also from inside one of them.</summary>
    public void StopRoutines() => World.Routines.StopAllOf(this);

    /// <summary>Finds a component on the same object, or null.</summary>
    public T? Get<T>()
        where T : class => Owner.Get<T>();

    /// <summary>Finds a component on the same object; an error names the object and the class when there is none.</summary>
    public T Require<T>()
        where T : class => Owner.Require<T>();

    public override string ToString() => owner == null ? GetType().Name : $"{owner.Path} ({GetType().Name})";

    /// <summary>Runs before the component is added, also to an inactive object: adds what it can't do without.</summary>
    internal virtual void OnAttaching(SceneObject newOwner) { }

    /// <summary>Runs when the component was added, also to an inactive object.</summary>
    internal virtual void OnAttached() { }

    /// <summary>Runs when the component's own switch was changed, also on an inactive object.</summary>
    internal virtual void OnSwitched() { }

    internal void AttachTo(SceneObject newOwner, int place)
    {
        if (owner != null)
            throw new InvalidOperationException($"{this} already belongs to an object.");
        owner = newOwner;
        Order = (newOwner.Number << 16) | (uint)place;
    }

    /// <summary>The object became active or inactive.</summary>
    internal void OnActivityChanged(bool active)
    {
        if (active)
        {
            FirstFrame = World.Clock.Frame + 1;
            if (!WasCreated)
            {
                WasCreated = true;
                Call(ComponentCall.Created);
            }
        }

        // A creation call may have destroyed, switched off or deactivated what it belongs to.
        UpdateRunning();
    }

    /// <summary>From now on the component gets no further step; its last calls come with <see cref="Destroy"/>.</summary>
    internal virtual void MarkDestroyed()
    {
        IsDestroyed = true;
        if (IsRunning)
            World.Steps.Remove(this);
    }

    internal void Destroy()
    {
        if (IsRunning)
            Stop();
        World.Routines.StopAllOf(this);
        IsDestroyed = true;
        if (WasCreated)
            Call(ComponentCall.Destroyed);
    }

    internal void Call(ComponentCall call)
    {
        try
        {
            switch (call)
            {
                case ComponentCall.Created: OnCreated(); break;
                case ComponentCall.Enabled: OnEnabled(); break;
                case ComponentCall.Start: Start(); break;
                case ComponentCall.Disabled: OnDisabled(); break;
                case ComponentCall.Paused: OnPaused(); break;
                case ComponentCall.Resumed: OnResumed(); break;
                case ComponentCall.Destroyed: OnDestroyed(); break;
            }
        }
        catch (Exception e)
        {
            if (call == ComponentCall.Created)
                CreationError = e;
            Report(call.ToString(), e);
        }
    }

    internal void Report(string call, Exception e) => World.LogFailure(this, call, e);

    void UpdateRunning()
    {
        bool shouldRun = enabled && WasCreated && !IsDestroyed && Owner.ActiveInHierarchy;
        if (shouldRun == IsRunning)
            return;
        if (!shouldRun)
        {
            Stop();
            return;
        }

        IsRunning = true;
        World.Steps.Add(this);
        Call(ComponentCall.Enabled);
    }

    void Stop()
    {
        IsRunning = false;
        World.Steps.Remove(this);
        Call(ComponentCall.Disabled);
    }
}

enum ComponentCall
{
    Created,
    Enabled,
    Start,
    Disabled,
    Paused,
    Resumed,
    Destroyed,
}
