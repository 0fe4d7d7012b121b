using System.Security.Cryptography;
using System.Text;
using Microsoft.Extensions.Logging;

namespace Quorvane.Vorn.Player;

/// <summary>Players' pictures on this machine's disk, by their ids. A picture never changes: a new one has a new id.</summary>
public class AvatarFiles
{
    /// <summary>Some tens of megabytes. Whose picture has made room for others is fetched anew.</summary>
    const int MostKept = 1000;

    readonly string folder;
    readonly ILogger log;

    public AvatarFiles(string baseFolder, ILogger log)
    {
        ArgumentNullException.ThrowIfNull(baseFolder);
        this.log = log;
        folder = Path.Join(baseFolder, "vorn_avatars");
        Directory.CreateDirectory(folder);
        log.LogDebug("Players' pictures are kept in {Folder}.", folder);
        MakeRoom();
    }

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

    void MakeRoom()
    {
        try
        {
            foreach (FileInfo oldest in new DirectoryInfo(folder).GetFiles().OrderByDescending(static file => file.LastWriteTimeUtc).Skip(MostKept))
                oldest.Delete();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            log.LogInformation("Old pictures stay in {Folder}: {Reason}", folder, error.Message);   // until the next start
        }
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
