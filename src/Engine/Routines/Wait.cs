namespace Quorvane.Engine;

/// <summary>What a routine waits for: <c>yield return Wait.Seconds(2);</c></summary>
public readonly struct Wait
{
    readonly object? subject;

    Wait(float seconds, object? subject = null)
    {
        Time = seconds;
        this.subject = subject;
    }

    /// <summary>The next frame.</summary>
    public static Wait Frame => default;

    /// <summary>It waits for nothing but that.</summary>
    public bool IsNextFrame => Time == 0 && subject == null;

    internal float Time { get; }

    internal IEnumerator<Wait>? Nested => subject as IEnumerator<Wait>;

    internal bool IsOver => subject switch
    {
        null => true,
        IOperation operation => operation.IsDone,
        Task task => task.IsCompleted,
        Func<bool> condition => condition(),
        _ => true,
    };

    /// <summary>Game seconds. 0 is the next frame.</summary>
    public static Wait Seconds(float seconds) => new(seconds);

    /// <summary>Other steps, which end with this routine when it is stopped.</summary>
    public static Wait For(IEnumerator<Wait> steps) => new(0, steps);

    /// <summary>A scene's loading, another routine or any other operation.</summary>
    public static Wait For(IOperation operation) => new(0, operation);

    /// <summary>A task, whether it succeeds or not; read its result afterwards.</summary>
    public static Wait For(Task task) => new(0, task);

    /// <summary>A condition that is asked once a frame.</summary>
    public static Wait Until(Func<bool> condition) => new(0, condition);
}
