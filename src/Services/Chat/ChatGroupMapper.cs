using Microsoft.Extensions.Logging;
using Quorvane.Vorn.Player;

namespace Quorvane.Vorn;

public sealed class ChatGroupMapper(ILogger log) : ModelMapper<Protobuf.Group, ChatGroup>(log)
{
    readonly PlayerMapper players = new(log);

    public override ChatGroup ToModel(Protobuf.Group message) => new()
    {
        Id = message.Id,
        Name = message.Name,
        AvatarId = message.AvatarId,
        Members = players.ToModelList(message.Members),
    };
}
