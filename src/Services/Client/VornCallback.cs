using Microsoft.Extensions.Logging;

namespace Quorvane.Vorn;

/// <summary>
/// A notification that others subscribe to. Handlers run one after another on the thread that raises it; one that
/// fails is logged and the rest still run. Adding and removing is safe from any thread and counts from the next raise.
/// </summary>
public sealed class VornCallback(ILogger log)
{
    readonly HandlerList<Action> handlers = new(log);

    /// <summary>Who still listens is kept in memory, with all that belongs to them.</summary>
    public int Listeners => handlers.Current.Length;

    public void Add(Action handler) => handlers.Add(handler);

    public void Remove(Action handler) => handlers.Remove(handler);

    public void Invoke()
    {
        foreach (Action handler in handlers.Current)
        {
            try
            {
                handler();
            }
            catch (Exception error)
            {
                handlers.LogFailure(handler, error);
            }
        }
    }
}

/// <inheritdoc cref="VornCallback"/>
public sealed class VornCallback<T>(ILogger log)
{
    readonly HandlerList<Action<T>> handlers = new(log);

    /// <summary>Who still listens is kept in memory, with all that belongs to them.</summary>
    public int Listeners => handlers.Current.Length;

    public void Add(Action<T> handler) => handlers.Add(handler);

    public void Remove(Action<T> handler) => handlers.Remove(handler);

    public void Invoke(T argument)
    {
        foreach (Action<T> handler in handlers.Current)
        {
            try
            {
                handler(argument);
            }
            catch (Exception error)
            {
                handlers.LogFailure(handler, error);
            }
        }
    }
}
