/*
 * Exercises the avatar pictures kept on disk, once through AvatarFiles alone and otherwise through
 * a signed-in client whose scripted server answers "getAvatars". Pictures returns the same three
 * bytes for whatever ids are asked, and Shown makes a new Friend without a picture, so a picture
 * found on such a Friend must come from the load under test. Counting server calls and files tells
 * a disk hit from a second fetch.
 */
using Google.Protobuf;
using Quorvane.Services.Tests.Support;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;
using Quorvane.Vorn.Protobuf;
using Xunit;

namespace Quorvane.Services.Tests.Players;

public sealed class LocalFileCacheTests
{
    static readonly byte[] Image = [1, 2, 3];

    [Theory]
    [InlineData("avatar-1")]
    [InlineData("../../outside")]
    [InlineData("/etc/outside")]
    [InlineData("a\\b:c\0d")]
    [InlineData("nul")]
    public async Task Whatever_a_picture_is_called_it_is_kept_in_the_folder_and_fetched_once(string avatarId)
    {
        await using SignedInPlayer player = await SignedInPlayer.Start(server => server.Answer("getAvatars", Pictures));
        await player.Client.Avatars.LoadAndStoreAvatar(Shown(avatarId));
        // A second Friend with the same id, so the bytes asserted below can't be left over from
        // the first load. With a single server call in total, they must come from what was stored.
        Friend shown = Shown(avatarId);
        await player.Client.Avatars.LoadAvatar(shown);

        Assert.Equal(Image, shown.Avatar);
        Assert.Single(player.Server.Calls("getAvatars"));
        // GetFiles looks only at the top level of the folder, so an id that climbed out, such as
        // "../../outside", would be missing from the count.
        Assert.Single(Directory.GetFiles(player.PictureFolder));
    }

    [Fact]
    public void The_oldest_of_too_many_pictures_go_at_the_next_start()
    {
        const int kept = 1000, tooMany = 5;
        string folder = Directory.CreateTempSubdirectory("pictures").FullName;
        var pictures = new AvatarFiles(folder, new RecordingLog());
        string[] files = [.. Enumerable.Range(0, kept + tooMany).Select(i => pictures.AvatarFilePath($"picture-{i}"))];
        // Write times fall as i rises: file 0 is dated 1005 days after the epoch, file 1004 only
        // one day. The last five are therefore the oldest, and files[..kept] is what must remain.
        for (int i = 0; i < files.Length; i++)
        {
            File.WriteAllBytes(files[i], Image);
            File.SetLastWriteTimeUtc(files[i], DateTime.UnixEpoch.AddDays(files.Length - i));
        }

        _ = new AvatarFiles(folder, new RecordingLog());
        // The folder is taken from a file's own path, not assumed to be the one passed in. Both
        // sides are sorted because GetFiles promises no order.
        Assert.Equal(files[..kept].Order(), Directory.GetFiles(Path.GetDirectoryName(files[0])!).Order());
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task A_damaged_file_is_fetched_anew()
    {
        await using SignedInPlayer player = await SignedInPlayer.Start(server => server.Answer("getAvatars", Pictures));
        await File.WriteAllBytesAsync(player.Client.Avatars.AvatarFilePath("empty-file"), []);
        // A directory where a file is expected: the path exists, yet it can't be read as a
        // picture.
        Directory.CreateDirectory(player.Client.Avatars.AvatarFilePath("no-file-at-all"));
        Friend[] shown = [Shown("empty-file"), Shown("no-file-at-all")];
        await player.Client.Avatars.LoadAndStoreAvatars(shown);

        Assert.All(shown, friend => Assert.Equal(Image, friend.Avatar));
    }

    [Fact]
    public async Task Players_without_a_picture_to_show_lose_the_old_one()
    {
        await using SignedInPlayer player = await SignedInPlayer.Start();
        Friend removed = Shown(""), unavailable = Shown("gone-1");
        // Both start with a picture, so null afterwards proves that loading cleared it.
        removed.Avatar = unavailable.Avatar = Image;
        await player.Client.Avatars.LoadAvatars([removed, unavailable]);

        Assert.Null(removed.Avatar);
        Assert.Null(unavailable.Avatar);
    }

    [Fact]
    public async Task Pictures_that_cannot_be_had_do_not_stop_a_sign_in()
    {
        await using SignedInPlayer player = await SignedInPlayer.Start(server =>
        {
            server.Answer("getPlayer", new Vorn.Protobuf.Player { Id = "me", AvatarId = "mine-1" });
            server.Answer("getPlayerFriends", new[] { Records.Friend("ann", avatarId: "ann-1") });
            server.Answer("getAvatars", _ => throw new RpcSupport.RpcError500());
        });

        Assert.True(player.Client.IsOnline);
        Assert.Equal("ANN", player.Client.FriendsService.GetFriend("ann")?.Name);
        Assert.Contains(player.Log.Lines, line => line.Contains("pictures", StringComparison.Ordinal));
    }

    [Fact]
    public async Task The_own_new_picture_is_kept_for_the_next_sign_in()
    {
        await using SignedInPlayer player = await SignedInPlayer.Start(server => server.Answer("setPlayerAvatar", "new-1"));
        await player.Client.PlayerService.SetPlayerAvatar(Image);

        Assert.Equal("new-1", player.Client.PlayerService.Player?.AvatarId);
        // The id comes from the server's answer to "setPlayerAvatar", so the file has to be stored
        // under that id after the call returns it.
        Assert.Equal(Image, await player.Client.Avatars.ReadAvatarFile("new-1"));
    }

    static PlayerAvatar[] Pictures(RemoteCall call) =>
        [.. call.Argument<string[]>(0).Select(id => new PlayerAvatar { AvatarId = id, Image = ByteString.CopyFrom(Image) })];

    static Friend Shown(string avatarId) => new(new Vorn.Player.VornPlayer("ann", "", "Ann", avatarId, avatar: null));
}
