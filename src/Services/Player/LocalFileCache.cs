using System.Security.Cryptography;
using System.Text;
using Microsoft.Extensions.Logging;
using Quorvane.Vorn.Friends;

namespace Quorvane.Vorn.Player;

/// <summary>
/// Fills in players' pictures, from files of earlier sessions or from the server. A picture that can't be had is
/// logged and left out: nobody's sign-in or friend list waits for it.
/// </summary>
public sealed class LocalFileCache
{
    /// <summary>Keeps an answer well below the longest frame.</summary>
    const int MostPicturesInOneCall = 16;

    readonly string folder;
    readonly FriendsRemoteService remote;
    readonly ILogger log;

    public LocalFileCache(string baseFolder, FriendsRemoteService remote, ILogger log)
    {
        ArgumentNullException.ThrowIfNull(baseFolder);
        this.remote = remote;
        this.log = log;
        folder = Path.Join(baseFolder, "vorn_avatars");
        Directory.CreateDirectory(folder);
        log.LogDebug("Players' pictures are kept in {Folder}.", folder);
    }

    /// <summary>Fills <see cref="VornPlayer.Avatar"/>; a player without a picture gets none.</summary>
    public Task LoadAvatars(IEnumerable<VornPlayer> players) => Load(players, store: false);

    /// <summary>Also keeps what had to be fetched, for players who will be shown again.</summary>
    public Task LoadAndStoreAvatars(IEnumerable<VornPlayer> players) => Load(players, store: true);

    public Task LoadAvatar(VornPlayer player) => Load([player], store: false);

    public Task LoadAndStoreAvatar(VornPlayer player) => Load([player], store: true);

    /// <returns>None when there is no file or it can't be read.</returns>
    public async Task<byte[]?> ReadAvatarFile(string avatarId)
    {
        string path = AvatarFilePath(avatarId);
        try
        {
            return File.Exists(path) && await File.ReadAllBytesAsync(path) is { Length: > 0 } image ? image : null;
        }
        catch (Exception error)
        {
            log.LogError(error, "The picture {Path} can't be read; it is fetched anew.", path);
            return null;
        }
    }

    public async Task WriteAvatarFile(string avatarId, byte[] image)
    {
        string path = AvatarFilePath(avatarId);
        string unfinished = $"{path}.{Guid.NewGuid():N}";
        try
        {
            // Readers see the old file or the whole new one, also when two loads write the same picture.
            await File.WriteAllBytesAsync(unfinished, image);
            File.Move(unfinished, path, overwrite: true);
        }
        catch (Exception error)
        {
            log.LogError(error, "The picture {Path} can't be kept.", path);
        }
    }

    public string AvatarFilePath(string avatarId) => Path.Join(folder, FileName(avatarId) + ".jpg");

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

    /// <summary>
    /// Ids come from other players' records, so only plain ones name files. Capitals would meet their small letters on
    /// some disks, and very short names are devices on some systems.
    /// </summary>
    static string FileName(string avatarId)
    {
        bool plain = avatarId.Length is > 4 and < 64 && avatarId.All(letter => char.IsAsciiLetterLower(letter) || char.IsAsciiDigit(letter) || letter is '-' or '_');
        return plain ? avatarId : Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(avatarId)));
    }
}
