/*
 * Checks that a picture published by one client is shown by another, and that bad ones are not.
 * The constructor connects four worlds, and client 0 makes the room and holds the AvatarSupport
 * that is looked at. The others join and send pictures, and SpriteOf reads what client 0 shows for
 * an actor number. Client 0 is actor 1, and each later entry, even of the same client, gets the
 * next number.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Start;

public sealed class AvatarSupportTests : IDisposable
{
    static readonly byte[] face = Filled(300, 200).ToPng();

    readonly RelayWorlds worlds = new(4);

    public AvatarSupportTests()
    {
        for (int i = 0; i < 4; i++)
            worlds.Await(i, static () => RelayTasks.Connect("relay", 5055, "", "1"));
        worlds.Await(0, static () => RelayTasks.CreateRoom("room", new RoomOptions(), TypedLobby.Default, null));
        worlds.In(0, static () =>
        {
            AvatarSupport.Instance.Initialize(2);
            return true;
        });
    }

    public void Dispose() => worlds.Dispose();

    [Fact]
    public void Others_are_seen_with_their_faces_and_places_are_used_again()
    {
        Join(1);
        Sprite nobody = SpriteOf(2);
        Publish(1, face);
        var first = Assert.IsType<PictureSprite>(SpriteOf(2));
        Assert.NotSame(nobody, first);
        Picture atlas = first.Texture.Picture;
        // Rows are atlas.Width pixels of four bytes each, and the column is the middle of the
        // sprite's part. The range around 200, the value of each byte in the face, leaves room for
        // loss on the way.
        int middle = (((atlas.Height - 48) * atlas.Width) + (int)first.Part.Center.X) * 4;
        Assert.InRange(atlas.Pixels[middle], 195, 205);

        Join(2);
        Publish(2, face);
        worlds.Await(1, () => RelayTasks.LeaveRoom());
        worlds.Run(0.2);
        Join(3);
        Publish(3, face);
        Join(1);
        Publish(1, face);
        // Clients 1, 2 and 3 were actors 2, 3 and 4, so client 1 is back as actor 5 and gets the
        // very sprite that actor 2 had.
        Assert.Same(first, SpriteOf(5));
    }

    /// <summary>Another client may send anything.</summary>
    [Fact]
    public void What_is_no_small_picture_is_not_shown()
    {
        Join(1);
        Sprite nobody = SpriteOf(2);
        // No picture at all, a whole one that is too large, and one cut short. Three refusals do
        // not yet shut the sender out, as the last step shows.
        foreach (byte[] sent in new[] { [1, 2, 3], Filled(2000, 2000).ToPng(), face[..^20] })
        {
            Send(1, sent);
            Assert.Same(nobody, SpriteOf(2));
        }

        Publish(1, face);
        Assert.NotSame(nobody, SpriteOf(2));
    }

    [Fact]
    public void Who_sends_nothing_but_rubbish_is_not_read_any_more()
    {
        Join(1);
        Sprite nobody = SpriteOf(2);
        // After five refusals even a good picture is ignored.
        for (byte i = 0; i < 5; i++)
            Send(1, [1, 2, i]);
        Publish(1, face);
        Assert.Same(nobody, SpriteOf(2));
    }

    /// <summary>
    /// Writes the property without PublishAvatar, so that it is the receiver who has to refuse the
    /// bytes.
    /// </summary>
    void Send(int index, byte[] sent)
    {
        worlds.In(index, () => RelayNetwork.Client.LocalPlayer.SetCustomProperties(new PropertyTable { [PlayerProperties.AvatarKey] = sent }));
        worlds.Run(0.3);
    }

    static Picture Filled(int width, int height)
    {
        var picture = new Picture(width, height);
        picture.Pixels.AsSpan().Fill(200);
        return picture;
    }

    void Join(int index)
    {
        worlds.Await(index, static () => RelayTasks.JoinRoom("room", null, isMessageQueueRunning: true));
        worlds.Run(0.2);
    }

    void Publish(int index, byte[] picture)
    {
        worlds.In(index, () =>
        {
            AvatarSupport.PublishAvatar(picture);
            return true;
        });
        worlds.Run(0.3);
    }

    Sprite SpriteOf(int actor) => worlds.In(0, () => AvatarSupport.GetAvatarSprite(RelayNetwork.Client.Room!.GetPlayer(actor)!));
}
