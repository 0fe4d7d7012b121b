using System.Reflection;
using Microsoft.Extensions.Logging;

namespace Quorvane.RpcSupport;

/// <summary>Which methods of one listener object receive which server events.</summary>
public sealed class EventHandlerBinding
{
    readonly record struct EventKey(string Listener, string Event);

    sealed record Handler(MethodInfo Method, ResultReader[] Readers);

    readonly Dictionary<EventKey, Handler> handlers = [];
    readonly object listener;
    readonly ILogger log;

    /// <exception cref="ArgumentException">The object's type names no listener, binds one event twice, or takes a type that can't travel.</exception>
    public EventHandlerBinding(object listener, ILogger log)
    {
        this.listener = listener;
        this.log = log;
        Type type = listener.GetType();
        string name = AttributeLookup.Find<RemoteEventListenerAttribute>(type)?.Name
            ?? throw new ArgumentException($"{type.Name} listens to nothing: it or its interface needs a [RemoteEventListener].", nameof(listener));

        foreach (MethodInfo method in type.GetMethods())
        {
            if (AttributeLookup.Find<EventAttribute>(method) is not { } bound)
                continue;
            if (!handlers.TryAdd(new EventKey(name, bound.Name), new Handler(method, ValueConverterFactory.CreateParameterReaders(method))))
                throw new ArgumentException($"{type.Name} has two methods for the event {name}.{bound.Name}.", nameof(listener));
        }
    }

    public bool Handles(Protobuf.EventResponse message) => handlers.ContainsKey(new EventKey(message.Listener, message.Event));

    /// <summary>
    /// Calls the listener's method and waits for the end of one that returns a task. An event that doesn't fit it, and a
    /// method that fails, are logged.
    /// </summary>
    public async Task Deliver(Protobuf.EventResponse message)
    {
        if (!handlers.TryGetValue(new EventKey(message.Listener, message.Event), out Handler? handler))
            return;
        if (message.Params.Count != handler.Readers.Length)
        {
            log.LogError("The event {Listener}.{Event} came with {Count} values instead of {Expected}; it is dropped.",
                message.Listener, message.Event, message.Params.Count, handler.Readers.Length);
            return;
        }

        object?[] arguments = new object?[handler.Readers.Length];
        try
        {
            for (int i = 0; i < arguments.Length; i++)
                arguments[i] = handler.Readers[i].ReadValue(message.Params[i]);
        }
        catch (Exception error)
        {
            log.LogError(error, "The event {Listener}.{Event} can't be read; it is dropped.", message.Listener, message.Event);
            return;
        }

        try
        {
            if (handler.Method.Invoke(listener, BindingFlags.DoNotWrapExceptions, null, arguments, null) is Task running)
                await running;
        }
        catch (Exception error)
        {
            log.LogError(error, "{Type} failed to handle the event {Listener}.{Event}.", listener.GetType().Name, message.Listener, message.Event);
        }
    }
}
