using Microsoft.Extensions.Logging;

namespace Quorvane.Vorn;

/// <summary>Handlers in the order they were added, each once. Every change makes a new array, so a raise keeps its own.</summary>
sealed class HandlerList<THandler>(ILogger log)
    where THandler : Delegate
{
    readonly Lock changing = new();
    volatile THandler[] handlers = [];

    public THandler[] Current => handlers;

    public void Add(THandler handler)
    {
        lock (changing)
        {
            if (Array.IndexOf(handlers, handler) < 0)
            {
                handlers = [.. handlers, handler];
                return;
            }
        }

        log.LogError("{Handler} is subscribed already; it is not added a second time.", Describe(handler));
    }

    public void Remove(THandler handler)
    {
        lock (changing)
            handlers = Array.FindAll(handlers, other => !other.Equals(handler));
    }

    public void LogFailure(THandler handler, Exception error) =>
        log.LogError(error, "{Handler} failed while handling a notification.", Describe(handler));

    static string Describe(THandler handler) => $"{handler.Method.DeclaringType?.Name}.{handler.Method.Name}";
}
