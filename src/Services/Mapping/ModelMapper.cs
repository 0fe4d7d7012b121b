using System.Diagnostics.CodeAnalysis;
using Google.Protobuf;
using Microsoft.Extensions.Logging;

namespace Quorvane.Vorn;

/// <summary>
/// Turns messages into models, and back where the service sends them. Holds no changing state, so one object serves
/// all threads.
/// </summary>
public abstract class ModelMapper<TMessage, TModel>(ILogger log)
    where TMessage : IMessage
{
    protected ILogger Log { get; } = log;

    /// <summary>Fails when the record cannot be used: an unknown enumeration value, a missing part.</summary>
    public abstract TModel ToModel(TMessage message);

    public virtual TMessage ToMessage(TModel model) =>
        throw new NotSupportedException($"{GetType().Name} only reads messages.");

    /// <summary>Maps in order. A record that cannot be used is skipped with a log line, so that it costs nobody the rest.</summary>
    public List<TModel> ToModelList(IEnumerable<TMessage> messages)
    {
        ArgumentNullException.ThrowIfNull(messages);
        var models = new List<TModel>();
        foreach (TMessage message in messages)
        {
            if (TryToModel(message, out TModel? model))
                models.Add(model);
        }

        return models;
    }

    public TModel[] ToModelArray(IEnumerable<TMessage> messages) => [.. ToModelList(messages)];

    public TMessage[] ToMessageArray(IEnumerable<TModel> models)
    {
        ArgumentNullException.ThrowIfNull(models);
        return [.. models.Select(ToMessage)];
    }

    bool TryToModel(TMessage message, [MaybeNullWhen(false)] out TModel model)
    {
        try
        {
            model = ToModel(message);
            return true;
        }
        catch (Exception error)
        {
            Log.LogWarning("A {Message} of the server is skipped: {Reason}", typeof(TMessage).Name, error.Message);
            model = default;
            return false;
        }
    }
}
