using Microsoft.Extensions.Logging;

namespace Quorvane.Zandrove.Websocket;

/// <summary>Players' faces, and whatever else the server has beside the socket.</summary>
public sealed partial class FoxieVorn
{
    readonly Dictionary<string, Task<byte[]?>> imageLoads = [];

    /// <summary>A player's picture, from the disk when it was loaded before. Null when there is none or it can't be had.</summary>
    public Task<byte[]?> LoadImage(string key)
    {
        if (key.Length == 0 || !key.All(char.IsAsciiLetterOrDigit))
            return Task.FromResult<byte[]?>(null);
        if (!imageLoads.TryGetValue(key, out Task<byte[]?>? load) || load.IsCompleted)
            imageLoads[key] = load = Load();
        return load;

        async Task<byte[]?> Load()
        {
            try
            {
                if (await pictures.ReadAvatarFile(key) is { } known)
                    return known;
                if (line is not { } open || await open.LoadPicture(key, gone.Token) is not { } loaded)
                    return null;
                await pictures.WriteAvatarFile(key, loaded);
                return loaded;
            }
            catch (Exception error)
            {
                World.Log.LogInformation("The picture {Key} can't be loaded: {Reason}", key, error.Message);
                return null;
            }
            finally
            {
                imageLoads.Remove(key);
            }
        }
    }
}
