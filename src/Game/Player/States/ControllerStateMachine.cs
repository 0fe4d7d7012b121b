namespace Quorvane.Zandrove.Player;

/// <summary>Runs one of several states.</summary>
public abstract class ControllerStateMachine<T>
    where T : struct, Enum
{
    readonly List<ControllerState<T>> states = [];
    ControllerState<T>? currentState;

    /// <summary>The state that runs. There is one from the first change on.</summary>
    public ControllerState<T> CurrentState =>
        currentState ?? throw new InvalidOperationException($"{GetType().Name} has not entered any state yet.");

    /// <summary>The state before the last change; null after a restart.</summary>
    public ControllerState<T>? PreviousState { get; private set; }

    public void Tick() => CurrentState.Tick();

    public void PostMove() => CurrentState.PostMove();

    /// <summary>Leaves the current state and enters another, or the same one anew.</summary>
    public void ChangeState(T id)
    {
        ControllerState<T> next = GetState(id);
        PreviousState = currentState;
        currentState = next;
        PreviousState?.Exit();
        next.Enter();
    }

    /// <summary>Enters a state as the first one: what was before belongs to a life that is over.</summary>
    protected void Restart(T id)
    {
        currentState?.Exit();
        currentState = null;
        ChangeState(id);
    }

    protected void AddState(ControllerState<T> state) => states.Add(state);

    ControllerState<T> GetState(T id)
    {
        foreach (ControllerState<T> state in states)
        {
            if (EqualityComparer<T>.Default.Equals(state.Id, id))
                return state;
        }

        throw new ArgumentOutOfRangeException(nameof(id), id, $"{GetType().Name} has no such state.");
    }
}
