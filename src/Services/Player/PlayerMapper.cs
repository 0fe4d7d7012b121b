/*
 * Turns a player message into a model: ToModel fills a new object, while Fill also serves objects
 * that exist already.
 */
using Microsoft.Extensions.Logging;

namespace Quorvane.Vorn.Player;

public sealed class PlayerMapper(ILogger log) : ModelMapper<Protobuf.Player, VornPlayer>(log)
{
    public override VornPlayer ToModel(Protobuf.Player message)
    {
        var player = new VornPlayer();
        Fill(player, message);
        return player;
    }

    /// <summary>Fills a player or something derived from one. Pictures come from the avatar cache.</summary>
    internal static void Fill(VornPlayer player, Protobuf.Player message)
    {
        player.Id = message.Id;
        player.Uid = message.Uid;
        player.Name = message.Name;
        // The old picture may belong to another id, so whoever refills a player has to load the
        // picture again.
        player.Avatar = null;
        player.AvatarId = message.AvatarId;
        player.ExtraInt = message.ExtraInt;
        // A message without a status keeps the one the player had; a new player then has none and
        // counts as offline.
        if (message.Status is not null)
            player.Status = PlayerStatusMapper.ToModel(message.Status);
    }
}
