using Quorvane.Engine;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Websocket;
using Xunit;
using LobbyType = Quorvane.Vorn.Lobby.LobbyType;

namespace Quorvane.Zandrove.Tests.Menu;

public sealed class LobbyTests : IDisposable
{
    readonly LobbyParty party = new(3);

    public void Dispose() => party.Dispose();

    [Theory]
    [InlineData(LobbyType.Public, GameModeNames.Deathmatch, null)]
    [InlineData(LobbyType.Private, GameModeNames.Deathmatch, "square")]
    public void A_lobby_plays_together_and_is_back_at_rest(LobbyType type, string mode, string? level)
    {
        party.Gather(guests: 2);
        party.Set(LobbyKeys.Type, (int)type);
        party.Set(LobbyKeys.GameMode, mode);
        if (level != null)
            party.Set(LobbyKeys.Levels, new[] { level });

        party.Start();
        party.Wait(() => party.Everywhere(LobbyParty.IsPlaying));
        string[] rooms = [.. Enumerable.Range(0, party.Count).Select(i => party.Worlds.Client(i).Room!.Name)];
        Assert.Single(rooms.Distinct());
        if (level != null)
            Assert.Equal(level, party.Worlds.In(0, static () => RelayNetwork.Client.Room!.CustomProperties[RoomProperties.LevelKey]));

        for (int i = 0; i < party.Count; i++)
            party.Do(i, static () => GameManager.Instance.LeaveAsync(finished: true, null));
        party.Wait(() => party.Everywhere(LobbyParty.RestsInLobby));
        party.Run(30);
        Assert.True(party.Everywhere(LobbyParty.RestsInLobby));
        Assert.Equal(party.Ids, party.LobbyOf(0)!.Members.Select(static member => member.Id));
    }

    /// <summary>Whatever happens on the way, the members of the lobby are in one match in the end, or all of them at rest.</summary>
    [Theory]
    [InlineData("the guest leaves")]
    [InlineData("the guest is kicked")]
    [InlineData("the guest loses the line")]
    [InlineData("the leader loses the line")]
    [InlineData("the leader leaves")]
    [InlineData("the leader cancels")]
    public void Nobody_is_left_behind_or_alone(string trouble)
    {
        const double step = 0.8, wayIntoMatch = 3.2;
        for (double moment = 0; moment < wayIntoMatch; moment += step)
        {
            party.GatherAgain();
            party.Start();
            party.Run(moment);
            Cause(trouble);
            party.Run(8);
            party.Wait(() => Members().All(i => party.Worlds.In(i, LobbyParty.RestsInLobby)) || (Members().All(i => party.Worlds.In(i, LobbyParty.IsPlaying)) && Rooms().Distinct().Count() == 1));
            for (int i = 0; i < party.Count; i++)
            {
                if (party.Worlds.In(i, static () => GameManager.HasInstance))
                    party.Do(i, static () => GameManager.Instance.LeaveAsync(finished: true, null));
            }

            party.Wait(() => party.Everywhere(LobbyParty.StandsInMenu));
        }

        int[] Members() => [.. Enumerable.Range(0, party.Count).Where(i => party.LobbyOf(i) != null)];

        IEnumerable<string?> Rooms() => Members().Select(i => party.Worlds.Client(i).Room?.Name);
    }

    [Fact]
    public void Who_stays_behind_sees_the_lobby_and_not_a_search_without_end()
    {
        party.Gather(guests: 2);
        party.Start();
        party.Wait(() =>
        {
            party.Worlds.In(1, static () =>
            {
                LobbyController.Instance!.CancelSearch();
                return true;
            });
            return party.Worlds.In(0, LobbyParty.IsPlaying);
        });
        party.Run(1);
        Assert.True(party.Worlds.In(1, LobbyParty.StandsInMenu));
        Assert.Equal((false, true), party.Worlds.In(1, static () => (Shows("Search"), Shows("Options"))));

        static bool Shows(string part) => LobbyController.Instance!.Owner.FindBelow("Panels")!.FindBelow("Options")!.FindBelow(part)!.Active;
    }

    /// <summary>Whoever leads it may have a newer game, or one that was changed.</summary>
    [Fact]
    public void A_lobby_with_unknown_options_can_be_looked_at_and_left()
    {
        party.Gather(guests: 1);
        party.Set(LobbyKeys.GameMode, "hide and seek");
        party.Set(LobbyKeys.Levels, new[] { "moon" });
        party.Set(LobbyKeys.Type, (int)LobbyType.Invisible);
        party.Wait(() => party.LobbyOf(1) is { Type: LobbyType.Invisible });
        party.Do(1, static () =>
        {
            LobbyController.Instance!.Open();
            return FoxieVorn.Instance!.LeaveLobby();
        });
        Assert.Null(party.LobbyOf(1));
    }

    [Fact]
    public void A_refused_line_stands_in_the_field_again()
    {
        party.Gather(guests: 1);
        for (int i = 0; i < 40; i++)
        {
            string text = $"too much {i}";
            party.Worlds.In(0, () =>
            {
                Field().Value = text;
                Field().Focus();
                return true;
            });
            party.Press(0, Key.Enter);
        }

        party.Wait(() => party.Worlds.In(0, static () => Field().Value.StartsWith("too much", StringComparison.Ordinal)));

        static TextField Field() => LobbyController.Instance!.Owner.FindBelow("Chat")!.FindBelow("Field")!.Get<TextField>()!;
    }

    void Cause(string trouble)
    {
        FoxieVorn Of(int player) => party.Worlds.In(player, static () => FoxieVorn.Instance!);
        switch (trouble)
        {
            case "the guest leaves":
                party.Do(2, () => Of(2).LeaveLobby());
                break;
            case "the guest is kicked":
                party.Do(0, () => Of(0).KickFromLobby(party.Ids[2]));
                break;
            case "the guest loses the line":
                party.BreakLine(2);
                break;
            case "the leader loses the line":
                party.BreakLine(0);
                break;
            case "the leader leaves":
                party.Do(0, () => Of(0).LeaveLobby());
                break;
            case "the leader cancels":
                party.Worlds.In(0, static () =>
                {
                    LobbyController.Instance?.CancelSearch();
                    return true;
                });
                break;
        }
    }
}
