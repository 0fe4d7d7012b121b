/*
 * Keeps the local copy of the signed-in player in step with the server. Load fetches the record
 * and replaces the object; the setters call the server first and change the copy only after that
 * succeeded, so a refused call leaves it as it was. Before the first Load the setters still reach
 * the server but have no copy to update.
 */
namespace Quorvane.Vorn.Player;

/// <summary>The signed-in player's own record: name, picture, presence.</summary>
public sealed class PlayerService(VornClient client, PlayerRemoteService remote) : VornServiceBase
{
    readonly PlayerMapper players = new(client.Log);
    /// <summary>
    /// Volatile because setters read it on pool threads while Load may replace it. They take it
    /// into a local once, so that the null check and the writes concern the same object.
    /// </summary>
    volatile VornPlayer? player;

    /// <summary>None before the first sign-in. Each sign-in makes a new object.</summary>
    public VornPlayer? Player => player;

    public bool IsLocalPlayer(VornPlayer other) => other.Id == player?.Id;

    public override async Task Load()
    {
        VornPlayer loaded = players.ToModel(await remote.GetPlayer());
        // Visible before the picture is there, so readers may find Avatar still null.
        player = loaded;
        await client.Avatars.LoadAndStoreAvatar(loaded);
    }

    public Task SetPlayerName(string name) => Task.Run(async () =>
    {
        await remote.SetPlayerName(name);
        if (player is { } own)
            own.Name = name;
    });

    public Task SetPlayerAvatar(byte[] image)
    {
        ArgumentNullException.ThrowIfNull(image);
        return Task.Run(async () =>
        {
            string avatarId = await remote.SetPlayerAvatar(image);
            if (player is { } own)
            {
                own.AvatarId = avatarId;
                own.Avatar = image;
            }

            // Spares a later load the download. A failed write is only logged and doesn't fail the
            // call.
            await client.Avatars.WriteAvatarFile(avatarId, image);
        });
    }

    /// <summary>Tells the server where to send push notifications for this device.</summary>
    public Task SetPlayerFirebaseToken(string token)
    {
        ArgumentNullException.ThrowIfNull(token);
        return Task.Run(() => remote.SetPlayerFirebaseToken(token));
    }

    public Task SetOnlineStatus() => Task.Run(async () =>
    {
        await remote.SetOnlineStatus();
        ShowStatus(OnlineStatus.StateOnline);
    });

    public Task SetAwayStatus() => Task.Run(async () =>
    {
        await remote.SetAwayStatus();
        ShowStatus(OnlineStatus.StateAway);
    });

    void ShowStatus(OnlineStatus status)
    {
        // Builds a new status that keeps the place in the game, so a holder of the old status
        // object sees no change.
        if (player is { } own)
            own.Status = new PlayerStatus(own.PlayInGame, status);
    }
}
