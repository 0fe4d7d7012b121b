/*
 * Runs the storage service against a scripted server to pin down when its cache changes: sign-in
 * fills it, a finished write or delete updates it, and a plain read or a refused write leaves it
 * as it was.
 */
using Google.Protobuf;
using Quorvane.Services.Tests.Support;
using Quorvane.Vorn;
using Quorvane.Vorn.Protobuf;
using Xunit;

namespace Quorvane.Services.Tests.Storage;

public sealed class StorageServiceTests
{
    [Fact]
    public async Task Files_are_here_after_the_sign_in_and_follow_what_the_server_took()
    {
        await using SignedInPlayer player = await SignedInPlayer.Start(server =>
        {
            server.Answer("readAllFiles", new[] { new StorageFile { Name = "controls", Content = ByteString.CopyFrom(1) } });
            server.Answer("getGameSettings", new[] { new GameSetting { Key = "season", Value = "3" } });
            server.Answer("readFile", new byte[] { 9 });
        });
        StorageService storage = player.Client.StorageService;
        Assert.Equal([1], storage.GetCached("controls"));
        Assert.Equal("3", player.Client.GameSettingsService.Get("season"));

        // The server says 9 while the cache still holds the 1 from the sign-in, which shows that
        // ReadFile asks the server and does not store what it gets.
        Assert.Equal([9], await storage.ReadFile("controls"));
        Assert.Equal([1], storage.GetCached("controls"));

        // Nothing is scripted for writeFile yet, so the server sends its empty answer and the
        // write counts as done.
        await storage.WriteFile("controls", [2]);
        player.Server.Answer("writeFile", _ => throw new RpcSupport.RpcError500());
        await Assert.ThrowsAsync<RpcSupport.RpcError500>(() => storage.WriteFile("controls", [3]));
        Assert.Equal([2], storage.GetCached("controls"));

        await storage.DeleteFile("controls");
        Assert.False(storage.IsCached("controls"));
    }
}
