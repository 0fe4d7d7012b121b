/*
 * Maps lobby search filters in both directions, field by field, while EnumConverter translates the
 * comparison between the message's enum and the model's.
 */
using Microsoft.Extensions.Logging;

namespace Quorvane.Vorn;

public sealed class LobbyFilterMapper(ILogger log) : ModelMapper<Protobuf.LobbyFilter, LobbyFilter>(log)
{
    /// <summary>
    /// The whole number, the fraction and the text are all copied; nothing here picks the one that
    /// the comparison uses.
    /// </summary>
    public override LobbyFilter ToModel(Protobuf.LobbyFilter message) => new()
    {
        Name = message.Name,
        IntValue = message.IntValue,
        FloatValue = message.FloatValue,
        StringValue = message.StringValue,
        ComparedBy = EnumConverter<Protobuf.Comparison, LobbyFilter.Comparison>.ToModel(message.Comparison),
    };

    /// <exception cref="ArgumentNullException">The filter's name or text was never set.</exception>
    public override Protobuf.LobbyFilter ToMessage(LobbyFilter model) => new()
    {
        Name = model.Name,
        IntValue = model.IntValue,
        FloatValue = model.FloatValue,
        StringValue = model.StringValue,
        Comparison = EnumConverter<Protobuf.Comparison, LobbyFilter.Comparison>.ToMessage(model.ComparedBy),
    };
}
