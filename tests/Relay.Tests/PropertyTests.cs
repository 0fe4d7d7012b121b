/*
 * Pins down how custom properties travel: a client shows its own write at once, the relay passes
 * it on or refuses it, and the others learn of it some frames later. Clients join one after the
 * other, which fixes their numbers, so GetPlayer(1) is whoever came first. Between a write and a
 * look from another client, frames have to run, or the other one would still show the old state.
 */
using Xunit;

namespace Quorvane.Relay.Tests;

public class PropertyTests
{
    readonly TestRoom room = new();

    [Fact]
    public void An_own_write_shows_at_once_and_reaches_the_others_as_one_notice()
    {
        var writer = room.Join("writer");
        var reader = room.Join("reader");
        room.Run(0.5);
        room.Heard.Clear();

        writer.LocalPlayer.SetCustomProperties(new PropertyTable { ["money"] = 800, ["team"] = (byte)2 });
        Assert.Equal(800, writer.LocalPlayer.CustomProperties["money"]);
        Assert.Equal(["writer: PlayerPropertiesChanged"], room.Heard);

        // Counting on while the first write is under way must not lose anything.
        writer.LocalPlayer.SetCustomProperties(new PropertyTable { ["money"] = (int)writer.LocalPlayer.CustomProperties["money"]! + 300 });
        // The relay's answer to the first write arrives during these 50 frames of 10 ms. It must
        // not bring 800 back over the newer 800 + 300 = 1100.
        for (int i = 0; i < 50; i++)
        {
            room.Run(0.01);
            Assert.Equal(1100, writer.LocalPlayer.CustomProperties["money"]);
        }

        var seen = reader.Room!.GetPlayer(1)!;
        Assert.Equal(1100, seen.CustomProperties["money"]);
        Assert.IsType<byte>(seen.CustomProperties["team"]);
        // Two writes make two notices for each side: the writer hears of a change when writing and
        // not again when the relay confirms it.
        Assert.Equal(2, room.Heard.Count(h => h == "writer: PlayerPropertiesChanged"));
        Assert.Equal(2, room.Heard.Count(h => h == "reader: PlayerPropertiesChanged"));

        writer.LocalPlayer.SetCustomProperties(new PropertyTable { ["team"] = null });
        room.Run(0.5);
        Assert.DoesNotContain("team", seen.CustomProperties.Keys);
    }

    [Fact]
    public void What_the_relay_refuses_is_taken_back()
    {
        var client = room.Join("client");
        client.LocalPlayer.SetCustomProperties(new PropertyTable { ["picture"] = new byte[10] });
        room.Run(0.5);
        // The array alone is as long as Limits.TableBytes, so together with its key the table is
        // too big. It shows until the refusal arrives, and then the 10 bytes return.
        client.LocalPlayer.SetCustomProperties(new PropertyTable { ["picture"] = new byte[Limits.TableBytes] });
        Assert.Equal(Limits.TableBytes, ((byte[])client.LocalPlayer.CustomProperties["picture"]!).Length);
        room.Run(0.5);
        Assert.Equal(10, ((byte[])client.LocalPlayer.CustomProperties["picture"]!).Length);
        Assert.True(client.InRoom);
    }

    [Fact]
    public void Entries_of_one_client_alone_survive_updates_and_a_rejoin()
    {
        var first = room.Join("first");
        var second = room.Join("second");
        room.Run(0.2);
        var seen = first.Room!.GetPlayer(2)!;
        // Written straight into the table and not through SetCustomProperties, so the relay does
        // not know this entry and cannot give it back on a rejoin.
        seen.CustomProperties["damage"] = new PropertyTable { [1] = 40 };
        second.LocalPlayer.SetCustomProperties(new PropertyTable { ["kills"] = 1 });
        room.Run(0.5);
        first.Disconnect();
        room.RunUntil(() => first.ConnectionState == ConnectionState.Disconnected);
        // Changes the player while the first client is away. On return it has to drop "kills" and
        // take "deaths", yet keep its own "damage" in the same player object.
        second.LocalPlayer.SetCustomProperties(new PropertyTable { ["kills"] = null, ["deaths"] = 1 });
        first.ReconnectAndRejoin();
        room.RunUntil(() => first.InRoom);

        Assert.Same(seen, first.Room!.GetPlayer(2));
        Assert.Equal(["damage", "deaths"], seen.CustomProperties.Keys.Cast<string>().Order());
    }

    [Fact]
    public void Only_the_master_writes_the_room_and_only_his_own_player_everybody_else()
    {
        var master = room.Join("master");
        var member = room.Join("member");
        room.Run(0.2);
        var mvp = new PropertyTable { [RelayPlayer.MvpCountKey] = 1 };
        var other = new PropertyTable { ["money"] = 16000 };

        Assert.True(master.Room!.SetCustomProperties(other));
        Assert.True(master.Room.GetPlayer(2)!.SetCustomProperties(mvp));
        Assert.False(master.Room.GetPlayer(2)!.SetCustomProperties(other));
        Assert.False(member.Room!.SetCustomProperties(other));
        Assert.False(member.Room.GetPlayer(1)!.SetCustomProperties(mvp));
        Assert.Null(member.InstantiateRoomObject("chat", default, default));
        Assert.False(member.RemovePlayer(member.Room.GetPlayer(1)!));
        room.Run(0.5);
        Assert.Equal(1, member.LocalPlayer.CustomProperties[RelayPlayer.MvpCountKey]);
    }
}
