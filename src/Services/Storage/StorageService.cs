using System.Collections.Concurrent;
using Microsoft.Extensions.Logging;

namespace Quorvane.Vorn;

/// <summary>Files that follow the player to every device. All of them are here at once after the sign-in.</summary>
public sealed class StorageService(VornClient client, StorageRemoteService remote) : VornServiceBase
{
    // The last of two quick writes must also be the last that the server sees.
    readonly Gate writing = new();
    volatile ConcurrentDictionary<string, byte[]> files = new();

    public override async Task Load()
    {
        var loaded = new ConcurrentDictionary<string, byte[]>();
        foreach (Protobuf.StorageFile file in await remote.ReadAllFiles())
        {
            loaded[file.Name] = file.Content.ToByteArray();
            client.Log.LogDebug("The stored file {Name} has {Length} bytes.", file.Name, file.Content.Length);
        }

        files = loaded;
    }

    public override void ResetState() => files = new();

    public Task WriteFile(string name, byte[] content) => Task.Run(async () =>
    {
        using (await writing.Enter())
        {
            await remote.WriteFile(name, content);
            files[name] = content;
        }
    });

    /// <summary>Asks the server. A copy that is here already stays as it is.</summary>
    public Task<byte[]> ReadFile(string name) => Task.Run(async () =>
    {
        byte[] content = await remote.ReadFile(name);
        files.TryAdd(name, content);
        return content;
    });

    public Task DeleteFile(string name) => Task.Run(async () =>
    {
        using (await writing.Enter())
        {
            await remote.DeleteFile(name);
            files.TryRemove(name, out _);
        }
    });

    public byte[]? GetCached(string name) => files.GetValueOrDefault(name);

    public bool IsCached(string name) => files.ContainsKey(name);
}
