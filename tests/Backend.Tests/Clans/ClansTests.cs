/*
 * Tests how players enter a clan and what their roles let them do, each test on a fresh
 * TestServices. Membership needs a request and an invitation, in either order, and a refused call
 * is recognised by the reason that Refused.Why returns.
 */
using Quorvane.Backend.Tests.Support;
using Xunit;

namespace Quorvane.Backend.Tests.Clans;

public sealed class ClansTests : IDisposable
{
    readonly TestServices services = new();

    Backend.Clans Clans => services.Rules.Clans;

    public void Dispose() => services.Dispose();

    [Fact]
    public async Task Both_sides_must_want_it_and_nobody_gives_more_than_he_has()
    {
        string anna = await services.Join("Anna"), boris = await services.Join("Boris"), clara = await services.Join("Clara");
        await Clans.Create(anna, "Owls");
        // Clan names are compared without regard to case.
        Assert.Equal(Refusal.NameTaken, await Refused.Why(Clans.Create(boris, "OWLS")));

        await Clans.AskToJoin(boris, "Owls");
        // Asking alone doesn't make Boris a member; Anna's invitation completes it, and then his
        // message is accepted.
        Assert.Equal(Refusal.NotInClan, await Refused.Why(Clans.Send(boris, "hello")));
        await Clans.Invite(anna, boris);
        await Clans.Send(boris, "hello");

        Assert.Equal(Refusal.NotAllowedInClan, await Refused.Why(Clans.Invite(boris, clara)));
        // The other order: the invitation comes first, and Clara's request completes it.
        await Clans.Invite(anna, clara);
        await Clans.AskToJoin(clara, "Owls");

        await Clans.AssignRole(anna, boris, new ClanRole("Captain", 50, ClanRights.AssignRoleLess | ClanRights.InviteMember));
        await Clans.AssignRole(boris, clara, new ClanRole("Scout", 10, ClanRights.InviteMember));
        // Boris has level 50 himself and may only give roles below it, so 10 passed and 50 fails.
        Assert.Equal(Refusal.NotAllowedInClan, await Refused.Why(Clans.AssignRole(boris, clara, new ClanRole("Captain", 50, ClanRights.None))));
        // The level would do, but these rights exceed his own.
        Assert.Equal(Refusal.NotAllowedInClan, await Refused.Why(Clans.AssignRole(boris, clara, new ClanRole("Scout", 10, ClanRights.All))));
        // Nor can he change the role of Anna, who made the clan, however low the new one is.
        Assert.Equal(Refusal.NotAllowedInClan, await Refused.Why(Clans.AssignRole(boris, anna, new ClanRole("Scout", 1, ClanRights.None))));
    }

    [Fact]
    public async Task A_player_is_in_one_clan_at_most()
    {
        string anna = await services.Join("Anna"), boris = await services.Join("Boris");
        await Clans.Create(anna, "Owls");
        await Clans.Create(boris, "Foxes");
        // The ways are functions so that each begins only after the one before was refused.
        foreach (Func<Task> way in (Func<Task>[])[() => Clans.Create(boris, "Wolves"), () => Clans.AskToJoin(boris, "Owls"), () => Clans.Invite(anna, boris)])
            Assert.Equal(Refusal.NotAllowedInClan, await Refused.Why(way()));
    }
}
