/*
 * Runs clans: founding, searching, joining, roles and messages. A member's row in clan_members
 * holds their clan and their own copy of a role, and MembershipOf reads it before anything that
 * depends on rank or rights. A request and an invitation are rows in clan_requests that differ in
 * one flag; AskToJoin and Invite each look for the other's row before leaving their own. Whoever
 * gets in goes through Enter, which also clears what was pending.
 */
namespace Quorvane.Backend;

/// <summary>
/// Stored as numbers in the clans table, so existing values must keep theirs.
/// </summary>
public enum ClanAccess
{
    /// <summary>
    /// Asking is refused, but a player who was invited still gets in.
    /// </summary>
    Closed = 0,
    /// <summary>
    /// Asking leaves a request until a member answers it with Invite. New clans start this way.
    /// </summary>
    InviteOnly = 1,
    AnyoneCanJoin = 2,
}

/// <summary>What a role allows. "Less" reaches members of a lower rank, "Equal" also those of the same.</summary>
[Flags]
public enum ClanRights
{
    None = 0,
    ChangeClanSettings = 1 << 0,
    AcceptMember = 1 << 1,
    InviteMember = 1 << 2,
    KickMemberLess = 1 << 3,
    KickMemberEqual = 1 << 4,
    AssignRoleLess = 1 << 5,
    AssignRoleEqual = 1 << 6,
    CreateClanBattle = 1 << 7,
    JoinClanBattle = 1 << 8,
    /// <summary>
    /// The nine bits above, 511 in all. A tenth right needs the shift raised, and leaders already
    /// stored with 511 wouldn't have it.
    /// </summary>
    All = (1 << 9) - 1,
}

public sealed record Clan(string Name, ClanAccess Access);

public sealed record ClanRole(string Name, int Rank, ClanRights Rights);

/// <summary>
/// Clans, known by their names; a player is in one at most. Asking to join and being invited are two halves of the same thing: whichever
/// comes second makes the player a member.
/// </summary>
public sealed class Clans(Store store, Players players, Rates rates)
{
    const int MostFound = 100;
    const int MostLettersOfName = 32;
    const int MostLettersOfText = 2000;

    static readonly ClanRole Leader = new("Leader", 100, ClanRights.All);
    /// <summary>
    /// Rank 0 is also the lowest that AssignRole gives.
    /// </summary>
    static readonly ClanRole Member = new("Member", 0, ClanRights.JoinClanBattle);

    public Task Create(string playerId, string name) => store.Change(transaction =>
    {
        Players.CheckName(name);
        Demand.That(MembershipOf(transaction.Data, playerId) is null, Refusal.NotAllowedInClan);
        int created = transaction.Data.Run(
            "insert into clans values (?1, ?2, ?3) on conflict do nothing", name, Players.SearchForm(name), (int)ClanAccess.InviteOnly);
        // On a conflict the insert adds no row, so a count of 0 means the name is taken.
        Demand.That(created == 1, Refusal.NameTaken);
        Enter(transaction, playerId, name, Leader);
    });

    public IReadOnlyList<Clan> Find(string text)
    {
        Demand.Text(text, MostLettersOfName, least: 0);
        // Finds the text anywhere in a name's search form. Shorter names come first, so the
        // closest matches survive the limit.
        return store.Read(data => data.All(
            "select name, type from clans where instr(search_name, ?1) > 0 order by length(search_name), search_name limit ?2",
            row => new Clan(row.GetString(0), (ClanAccess)row.GetInt32(1)), Players.SearchForm(text), MostFound));
    }

    public Clan? Get(string name) => store.Read(data => Read(data, name));

    public Task AskToJoin(string playerId, string clanName) => store.Change(transaction =>
    {
        Clan clan = Demand.Found(Read(transaction.Data, clanName));
        Demand.That(MembershipOf(transaction.Data, playerId) is null, Refusal.NotAllowedInClan);
        // An invitation is looked for whatever the clan's access, and getting in this way spends
        // nothing.
        if (clan.Access == ClanAccess.AnyoneCanJoin || Has(transaction.Data, clan.Name, playerId, invited: true))
        {
            Enter(transaction, playerId, clan.Name, Member);
            return;
        }

        // Only closed clans are stopped here; the open ones were dealt with above.
        Demand.That(clan.Access == ClanAccess.InviteOnly, Refusal.NotAllowedInClan);
        rates.Spend(playerId, Deed.Request);
        transaction.Data.Run("insert into clan_requests values (?1, ?2, 0) on conflict do nothing", clan.Name, playerId);
    });

    public Task Invite(string playerId, string invited) => store.Change(transaction =>
    {
        var (clan, role) = MembershipOf(transaction.Data, playerId) ?? throw new RefusedException(Refusal.NotInClan);
        players.Read(transaction.Data, invited);
        Demand.That(MembershipOf(transaction.Data, invited) is null, Refusal.NotAllowedInClan);
        // The player has asked already, so this accepts them, which takes a different right than
        // inviting does.
        if (Has(transaction.Data, clan, invited, invited: false))
        {
            Demand.That(role.Rights.HasFlag(ClanRights.AcceptMember), Refusal.NotAllowedInClan);
            Enter(transaction, invited, clan, Member);
            return;
        }

        Demand.That(role.Rights.HasFlag(ClanRights.InviteMember), Refusal.NotAllowedInClan);
        rates.Spend(playerId, Deed.Invitation);
        transaction.Data.Run("insert into clan_requests values (?1, ?2, 1) on conflict do nothing", clan, invited);
    });

    /// <summary>Nobody gives away a higher rank or more rights than they have.</summary>
    public Task AssignRole(string playerId, string other, ClanRole given) => store.Change(transaction =>
    {
        Demand.Text(given.Name, MostLettersOfName);
        var (clan, own) = MembershipOf(transaction.Data, playerId) ?? throw new RefusedException(Refusal.NotInClan);
        var (otherClan, before) = MembershipOf(transaction.Data, other) ?? throw new RefusedException(Refusal.NotInClan);
        // The higher of the old and the new rank has to be within reach, so nobody can demote
        // someone above them or promote someone past themselves.
        int highest = Math.Max(before.Rank, given.Rank);
        // Masks out the giver's own rights; whatever is left is something they lack, and one such
        // bit is enough to refuse.
        Demand.That(clan == otherClan && given.Rank >= 0 && (given.Rights & ~own.Rights) == 0, Refusal.NotAllowedInClan);
        // With rank 50 and AssignRoleLess, moving a member from 20 to 40 works, to 50 takes
        // AssignRoleEqual, and to 60 is refused. Changing one's own role counts as equal rank.
        Demand.That(
            highest < own.Rank && (own.Rights & (ClanRights.AssignRoleLess | ClanRights.AssignRoleEqual)) != 0
            || highest == own.Rank && own.Rights.HasFlag(ClanRights.AssignRoleEqual),
            Refusal.NotAllowedInClan);
        transaction.Data.Run("update clan_members set role = ?2, rank = ?3, permissions = ?4 where player = ?1",
            other, given.Name, given.Rank, (int)given.Rights);
    });

    public Task Send(string playerId, string text) => store.Change(transaction =>
    {
        Demand.Text(text, MostLettersOfText);
        var (clan, _) = MembershipOf(transaction.Data, playerId) ?? throw new RefusedException(Refusal.NotInClan);
        rates.Spend(playerId, Deed.Message);
        // Stored under the clan's key, without unread counts or a notice.
        Chat.Keep(transaction, $"clan {clan}", playerId, text);
    });

    /// <summary>
    /// Callers make sure first that the player is in no clan. All of the player's requests and
    /// invitations go, those of other clans too, because they can't be in a second one.
    /// </summary>
    static void Enter(Transaction transaction, string playerId, string clan, ClanRole role)
    {
        transaction.Data.Run("insert into clan_members values (?1, ?2, ?3, ?4, ?5)", playerId, clan, role.Name, role.Rank, (int)role.Rights);
        transaction.Data.Run("delete from clan_requests where player = ?1", playerId);
    }

    static Clan? Read(Database data, string name) =>
        data.First("select name, type from clans where name = ?1", row => new Clan(row.GetString(0), (ClanAccess)row.GetInt32(1)), name);

    /// <summary>
    /// True looks for an invitation, stored as 1, false for the player's own request, stored as 0.
    /// </summary>
    static bool Has(Database data, string clan, string playerId, bool invited) =>
        data.Any("select 1 from clan_requests where clan = ?1 and player = ?2 and invited = ?3", clan, playerId, invited);

    /// <summary>
    /// The nullable tuple lets a player without a clan come back as null, which callers either
    /// demand or refuse.
    /// </summary>
    static (string Clan, ClanRole Role)? MembershipOf(Database data, string playerId) => data.First<(string, ClanRole)?>(
        "select clan, role, rank, permissions from clan_members where player = ?1",
        row => (row.GetString(0), new ClanRole(row.GetString(1), row.GetInt32(2), (ClanRights)row.GetInt32(3))), playerId);
}
