/*
 * Makes friends with fixed names and states for pages without services. Each read of Own or
 * Friends builds new objects, so a change to one isn't seen in the next read.
 */
using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;

namespace Quorvane.Zandrove.Tools;

/// <summary>Friends for the gallery: some play, some are away, most aren't there.</summary>
static class InventedPeople
{
    public static Friend Own => Make("Anna", "fox", OnlineStatus.StateOnline);

    public static Friend[] Friends =>
    [
        Make("Vesna", "", OnlineStatus.StateOffline),
        Make("Clara", "owl", OnlineStatus.StateOnline, new PlayInGame("", "", null, new VornRelayGame("eu", GameModeNames.Defuse, ""))),
        Make("Felix", "tiger", OnlineStatus.StateAway),
        Make("Greta", "panda", OnlineStatus.StateOnline, new PlayInGame("", "", null, null)),
    ];

    /// <summary>The faces that lie beside the services' data.</summary>
    public static Task<byte[]> LoadFace(string id) => Task.FromResult(Assets.Load<Picture>($"data/backend/avatars/{id}.png").ToPng());

    /// <summary>
    /// The one name serves for the first three arguments of the player. Without a game the status
    /// alone is set.
    /// </summary>
    static Friend Make(string name, string face, OnlineStatus status, PlayInGame? game = null) =>
        new(new VornPlayer(name, name, name, face, null) { Status = new PlayerStatus(game, status) });
}
