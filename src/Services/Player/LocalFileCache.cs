using Microsoft.Extensions.Logging;
using Quorvane.Vorn.Friends;

namespace Quorvane.Vorn.Player;

/// <summary>
/// Fills in players' pictures, from files of earlier sessions or from the server. A picture that can't be had is
/// logged and left out: nobody's sign-in or friend list waits for it.
/// </summary>
public sealed class LocalFileCache : AvatarFiles
{
    /// <summary>Keeps an answer well below the longest frame.</summary>
    const int MostPicturesInOneCall = 16;

    readonly FriendsRemoteService remote;
    readonly ILogger log;

    public LocalFileCache(string baseFolder, FriendsRemoteService remote, ILogger log)
        : base(baseFolder, log)
    {
        this.remote = remote;
        this.log = log;
    }

    /// <summary>Fills <see cref="VornPlayer.Avatar"/>; a player without a picture gets none.</summary>
    public Task LoadAvatars(IEnumerable<VornPlayer> players) => Load(players, store: false);

    /// <summary>Also keeps what had to be fetched, for players who will be shown again.</summary>
    public Task LoadAndStoreAvatars(IEnumerable<VornPlayer> players) => Load(players, store: true);

    public Task LoadAvatar(VornPlayer player) => Load([player], store: false);

    public Task LoadAndStoreAvatar(VornPlayer player) => Load([player], store: true);

    async Task Load(IEnumerable<VornPlayer> players, bool store)
    {
        var missing = new List<VornPlayer>();
        foreach (VornPlayer player in players)
        {
            byte[]? image = player.AvatarId.Length == 0 ? null : await ReadAvatarFile(player.AvatarId);
            if (image is null && player.AvatarId.Length > 0)
                missing.Add(player);
            else
                player.Avatar = image;
        }

        foreach (string[] avatarIds in missing.Select(player => player.AvatarId).Distinct().Chunk(MostPicturesInOneCall))
        {
            Dictionary<string, byte[]> images = await FetchAvatars(avatarIds);
            foreach (VornPlayer player in missing.Where(player => avatarIds.Contains(player.AvatarId)))
                player.Avatar = images.GetValueOrDefault(player.AvatarId);
            foreach ((string avatarId, byte[] image) in store ? images : [])
                await WriteAvatarFile(avatarId, image);
        }
    }

    /// <summary>The pictures that the server has, of those asked for.</summary>
    async Task<Dictionary<string, byte[]>> FetchAvatars(string[] avatarIds)
    {
        var images = new Dictionary<string, byte[]>();
        try
        {
            foreach (Protobuf.PlayerAvatar avatar in await remote.GetAvatars(avatarIds))
            {
                if (!avatar.Image.IsEmpty && avatarIds.Contains(avatar.AvatarId))
                    images[avatar.AvatarId] = avatar.Image.ToByteArray();
            }
        }
        catch (Exception error)
        {
            log.LogWarning(error, "{Count} pictures of players can't be fetched.", avatarIds.Length);
        }

        return images;
    }
}
