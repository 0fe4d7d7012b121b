namespace Quorvane.Zandrove.Player;

/// <summary>One way in which a controller behaves until another takes its place.</summary>
/// <typeparam name="T">Names the states of one machine.</typeparam>
public abstract class ControllerState<T>(T id)
    where T : struct, Enum
{
    public T Id => id;

    /// <summary>When it was entered, on the clock of <see cref="GetTime"/>.</summary>
    public float EnterTime { get; set; }

    protected float Now => GetTime();

    protected float TimeInState => Now - EnterTime;

    public void Enter()
    {
        EnterTime = Now;
        OnEnter();
    }

    public void Exit() => OnExit();

    public void Tick() => OnTick();

    /// <summary>After the body was moved.</summary>
    public void PostMove() => OnPostMove();

    /// <summary>The clock of whoever the state belongs to, in seconds.</summary>
    protected abstract float GetTime();

    protected virtual void OnEnter()
    {
    }

    protected virtual void OnExit()
    {
    }

    protected virtual void OnTick()
    {
    }

    protected virtual void OnPostMove()
    {
    }
}
