using Quorvane.Vorn.Friends;

namespace Quorvane.Backend;

/// <summary>What another player is to a player has changed, and not by an answer that the player is waiting for.</summary>
public sealed record RelationChanged(string PlayerId, KnownPlayer Other, RelationshipStatus Before) : Notice([PlayerId]);

/// <summary>What another player is to this one has changed by this one's own doing.</summary>
public sealed record OwnRelationChanged(string PlayerId, KnownPlayer Other, RelationshipStatus Before) : OwnNotice(PlayerId);

/// <summary>
/// Friends, requests, ignored and blocked players. Each player has a view of their own of the other; ignoring and blocking change nobody
/// else's, except that a block ends the friendship. All changes return what the other player is afterwards.
/// </summary>
public sealed class Friends(Store store, Players players, Rates rates)
{
    const int MostRelations = 2000;
    const int MostFoundAtOnce = 100;
    const int MostLettersOfSearch = 64;

    public IReadOnlyList<KnownPlayer> List(string playerId, IReadOnlyCollection<RelationshipStatus> relations, int page, int pageSize) =>
        store.Read(data => Ids(data, playerId, relations, page, pageSize).ConvertAll(other => players.Read(data, other, seenBy: playerId)));

    public IReadOnlyList<string> ListIds(string playerId, IReadOnlyCollection<RelationshipStatus> relations) =>
        store.Read(data => Ids(data, playerId, relations, 0, int.MaxValue));

    public KnownPlayer Get(string playerId, string other) => store.Read(data => players.Read(data, other, seenBy: playerId));

    /// <summary>Players with the text in their name, or with the text as their id.</summary>
    public IReadOnlyList<KnownPlayer> Search(string playerId, string text, int page, int pageSize)
    {
        CheckSearch(text);
        CheckPage(page, pageSize);
        return store.Read(data => data.All(
            """
            select id from accounts where (instr(search_name, ?1) > 0 or id = ?2) and id <> ?3
            order by length(search_name), search_name, id limit ?4 offset ?5
            """,
            row => row.GetString(0), Players.SearchForm(text), text, playerId, Math.Min(pageSize, MostFoundAtOnce), (long)page * pageSize)
            .ConvertAll(other => players.Read(data, other, seenBy: playerId)));
    }

    public long CountFound(string playerId, string text)
    {
        CheckSearch(text);
        return store.Read(data => data.Number(
            "select count(*) from accounts where (instr(search_name, ?1) > 0 or id = ?2) and id <> ?3", Players.SearchForm(text), text, playerId));
    }

    /// <summary>Two players who ask each other are friends at once.</summary>
    public Task<RelationshipStatus> Request(string playerId, string other) => Change(playerId, other, pair =>
    {
        switch (pair.Theirs)
        {
            case RelationshipStatus.Friend:
                return;
            case RelationshipStatus.RequestRecipient:
                // The asking one didn't expect to have a friend at once, so they are told too.
                pair.Set(RelationshipStatus.Friend, RelationshipStatus.Friend);
                pair.TellBoth = true;
                return;
            case RelationshipStatus.Blocked or RelationshipStatus.Ignored:
                // The other one doesn't want to hear of it, and the asking one doesn't learn that.
                pair.Set(RelationshipStatus.RequestRecipient, pair.Theirs);
                return;
            default:
                rates.Spend(playerId, Deed.Request);
                pair.Set(RelationshipStatus.RequestRecipient, RelationshipStatus.RequestInitiator);
                return;
        }
    });

    public Task<RelationshipStatus> Revoke(string playerId, string other) => Change(playerId, other, pair =>
    {
        if (pair.Own == RelationshipStatus.RequestRecipient)
            pair.Set(RelationshipStatus.None, pair.Theirs == RelationshipStatus.RequestInitiator ? RelationshipStatus.None : pair.Theirs);
    });

    /// <exception cref="RefusedException">The request is no longer open.</exception>
    public Task<RelationshipStatus> Accept(string playerId, string other) => Change(playerId, other, pair =>
    {
        if (pair.Own == RelationshipStatus.Friend)
            return;
        Demand.That(
            pair.Own is RelationshipStatus.RequestInitiator or RelationshipStatus.Ignored && pair.Theirs == RelationshipStatus.RequestRecipient,
            Refusal.Unknown);
        pair.Set(RelationshipStatus.Friend, RelationshipStatus.Friend);
    });

    public Task<RelationshipStatus> Ignore(string playerId, string other) => Change(playerId, other, pair =>
    {
        if (pair.Own == RelationshipStatus.RequestInitiator)
            pair.Set(RelationshipStatus.Ignored, pair.Theirs);
    });

    /// <summary>Also takes back what the player asked of the other one.</summary>
    public Task<RelationshipStatus> Block(string playerId, string other) => Change(playerId, other, pair => pair.Set(
        RelationshipStatus.Blocked,
        pair.Theirs is RelationshipStatus.Friend or RelationshipStatus.RequestInitiator ? RelationshipStatus.None : pair.Theirs));

    public Task<RelationshipStatus> Unblock(string playerId, string other) => Change(playerId, other, pair =>
    {
        if (pair.Own == RelationshipStatus.Blocked)
            pair.Set(RelationshipStatus.None, pair.Theirs);
    });

    public Task<RelationshipStatus> Remove(string playerId, string other) => Change(playerId, other, pair =>
    {
        if (pair.Own == RelationshipStatus.Friend)
            pair.Set(RelationshipStatus.None, RelationshipStatus.None);
    });

    Task<RelationshipStatus> Change(string playerId, string other, Action<Pair> rule) => store.Change(transaction =>
    {
        Database data = transaction.Data;
        Demand.That(playerId != other, Refusal.Invalid);
        KnownPlayer before = players.Read(data, playerId, seenBy: other);
        KnownPlayer known = players.Read(data, other, seenBy: playerId);
        var pair = new Pair(known.Relation, before.Relation);
        rule(pair);

        Keep(data, playerId, other, pair.Own);
        if (pair.Theirs != before.Relation)
        {
            Keep(data, other, playerId, pair.Theirs);
            transaction.Announce(new RelationChanged(other, before with { Relation = pair.Theirs }, before.Relation));
        }

        if (pair.TellBoth)
            transaction.Announce(new RelationChanged(playerId, known with { Relation = pair.Own }, known.Relation));
        else if (pair.Own != known.Relation)
            transaction.Announce(new OwnRelationChanged(playerId, known with { Relation = pair.Own }, known.Relation));

        return pair.Own;
    });

    static void Keep(Database data, string playerId, string other, RelationshipStatus relation)
    {
        if (relation == RelationshipStatus.None)
        {
            data.Run("delete from relations where player = ?1 and other = ?2", playerId, other);
            return;
        }

        data.Run("insert into relations values (?1, ?2, ?3) on conflict do update set relation = ?3", playerId, other, (int)relation);
        Demand.That(data.Number("select count(*) from relations where player = ?1", playerId) <= MostRelations, Refusal.Invalid);
    }

    static List<string> Ids(Database data, string playerId, IReadOnlyCollection<RelationshipStatus> relations, int page, int pageSize)
    {
        CheckPage(page, pageSize);
        long wanted = relations.Aggregate(0L, (set, relation) => set | 1L << (int)relation);
        return data.All(
            """
            select other from relations join accounts on id = other where player = ?1 and ?2 >> relation & 1
            order by search_name, other limit ?3 offset ?4
            """,
            row => row.GetString(0), playerId, wanted, pageSize, (long)page * pageSize);
    }

    static void CheckPage(int page, int pageSize) => Demand.That(page >= 0 && pageSize >= 0, Refusal.Invalid);

    static void CheckSearch(string text) => Demand.Text(text, MostLettersOfSearch, least: 0);

    /// <summary>What two players are to each other.</summary>
    sealed class Pair(RelationshipStatus own, RelationshipStatus theirs)
    {
        public RelationshipStatus Own { get; private set; } = own;

        public RelationshipStatus Theirs { get; private set; } = theirs;

        public bool TellBoth { get; set; }

        public void Set(RelationshipStatus own, RelationshipStatus theirs) => (Own, Theirs) = (own, theirs);
    }
}
