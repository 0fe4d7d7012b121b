/*
 * Hands each call's arguments to Invoke by position, under the server's name for the method, and
 * keeps no copies. StorageService keeps them, and sends writes and deletions one at a time, since
 * nothing here puts calls in order.
 */
using Quorvane.RpcSupport;

namespace Quorvane.Vorn;

/// <summary>Named files that the server keeps for the player.</summary>
[RemoteService("StorageRemoteService")]
public sealed class StorageRemoteService(RpcConnection connection) : RemoteServiceProxy(connection)
{
    [RemoteMethod("readFile")]
    public Task<byte[]> ReadFile(string name, CancellationToken cancellation = default) =>
        Invoke<byte[]>([name], cancellation);

    /// <summary>
    /// StorageService.Load fills its whole cache from this one answer.
    /// </summary>
    [RemoteMethod("readAllFiles")]
    public Task<Protobuf.StorageFile[]> ReadAllFiles(CancellationToken cancellation = default) =>
        Invoke<Protobuf.StorageFile[]>([], cancellation);

    [RemoteMethod("deleteFile")]
    public Task DeleteFile(string name, CancellationToken cancellation = default) =>
        Invoke([name], cancellation);

    [RemoteMethod("writeFile")]
    public Task WriteFile(string name, byte[] content, CancellationToken cancellation = default) =>
        Invoke([name, content], cancellation);
}
