namespace Quorvane.Engine;

/// <summary>A scene on its way in or out. Await its <see cref="Task"/>, or wait for it in a routine.</summary>
public sealed class SceneLoad : IOperation
{
    readonly TaskCompletionSource<Scene> done = new(TaskCreationOptions.RunContinuationsAsynchronously);

    internal SceneLoad(Scene scene) => Scene = scene;

    public Scene Scene { get; }

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; internal set; }

    public bool IsDone => done.Task.IsCompleted;

    /// <summary>Why the scene could not be built, or null. Its half-built objects are gone then.</summary>
    public Exception? Failure => done.Task.Exception?.InnerException;

    public Task<Scene> Task => done.Task;

    internal void Finish()
    {
        Progress = 1;
        done.TrySetResult(Scene);
    }

    internal void Fail(Exception e)
    {
        done.TrySetException(e);
        _ = done.Task.Exception;   // the world has logged it; whoever awaits still gets it
    }
}
