using Quorvane.Zandrove.Profile;

namespace Quorvane.Backend;

/// <summary>
/// Who plays where, and what that brings them. The relay runs the matches and games report what happened there, so each report counts once
/// for each player and match, and only as much as one match can bring.
/// </summary>
public sealed class Matches
{
    /// <summary>The name of a statistic.</summary>
    const string PlaySeconds = "playSeconds";

    const int MostLettersOfChat = 500;
    const int MostLettersOfRoom = 100;
    const int MostGuns = 100;

    /// <summary>Rooms get new names, and no match lasts so long.</summary>
    static readonly TimeSpan Memory = TimeSpan.FromDays(1);

    /// <summary>What the server counts itself, beside the experience. They are statistics of these names.</summary>
    static readonly string[] CounterNames = ["matches", "kills", "deaths", Rewards.Assists, "shots", "hits", "headshots"];

    readonly Store store;
    readonly Players players;
    readonly Rewards rewards;
    readonly Rates rates;
    readonly MatchesData data;
    readonly ProfileSettings levels;
    readonly TimeProvider time;

    /// <summary>Who plays, and since when, as a timestamp: the date may be set meanwhile.</summary>
    readonly LiveTable<object> playingSince = new();

    public Matches(Store store, Players players, Rewards rewards, Rates rates, MatchesData data, ProfileSettings levels, TimeProvider time)
    {
        (this.store, this.players, this.rewards, this.rates, this.data, this.levels, this.time) = (store, players, rewards, rates, data, levels, time);
        players.WentOffline += (transaction, playerId, _) => CountTime(transaction, playerId);
    }

    /// <summary>The player has entered a match, or left it. Friends see it.</summary>
    /// <param name="region">Where the relay is.</param>
    /// <param name="name">The room's; null when they have left.</param>
    public Task Enter(string playerId, string region, string? name) => store.Change(transaction =>
    {
        if (name is null)
        {
            CountTime(transaction, playerId);
            players.EnterRoom(transaction, playerId, null);
            return;
        }

        Demand.Text(region, MostLettersOfRoom, least: 0);
        Demand.Text(name, MostLettersOfRoom);
        var room = new RelayRoom(region, name, players.PresenceOf(playerId).Game?.Version ?? "");
        if (players.PresenceOf(playerId).Room == room)
            return;
        rates.Spend(playerId, Deed.LobbyVisit);
        transaction.Data.Run("delete from matches where player = ?1 and entered < ?2", playerId, transaction.Now - (long)Memory.TotalMilliseconds);
        transaction.Data.Run("insert into matches (player, room, entered) values (?1, ?2, ?3) on conflict do nothing", playerId, KeyOf(room), transaction.Now);
        CountTime(transaction, playerId);
        playingSince.Set(transaction, playerId, time.GetTimestamp());
        players.EnterRoom(transaction, playerId, room);
    });

    /// <summary>Tells everybody in the player's match, the player too.</summary>
    public Task Say(string playerId, string text, int channel) => store.Change(transaction =>
    {
        Demand.Text(text, MostLettersOfChat);
        RelayRoom room = RoomOf(playerId);
        rates.Spend(playerId, Deed.Message);
        transaction.Announce(new MatchChatted(players.PlayersIn(room), playerId, text, channel));
    });

    /// <summary>Adds what the player did in the match that they are in.</summary>
    public Task KeepStatistics(string playerId, int assists, int deaths, IReadOnlyDictionary<int, GunCounts> guns) => store.Change(transaction =>
    {
        Demand.That(guns.Count <= MostGuns && IsPossible(assists, data.MostKills) && IsPossible(deaths, data.MostKills), Refusal.Invalid);
        Demand.That(guns.Values.All(IsPossible), Refusal.Invalid);
        Count(transaction, playerId, "statistics");

        foreach (var (gun, counts) in guns)
        {
            transaction.Data.Run(
                """
                insert into gun_statistics values (?1, ?2, ?3, ?4, ?5, ?6) on conflict do update set
                    shots = shots + ?3, hits = hits + ?4, kills = kills + ?5, headshots = headshots + ?6
                """,
                playerId, gun, counts.Shots, counts.Hits, counts.Kills, counts.Headshots);
        }

        int[] added =
        [
            1, guns.Values.Sum(gun => gun.Kills), deaths, assists,
            guns.Values.Sum(gun => gun.Shots), guns.Values.Sum(gun => gun.Hits), guns.Values.Sum(gun => gun.Headshots),
        ];
        for (int i = 0; i < added.Length; i++)
            Add(transaction, playerId, CounterNames[i], added[i]);
        transaction.Announce(new CountersChanged(playerId));
    });

    /// <summary>Adds what the player earned in the match that they are in.</summary>
    /// <param name="experience">Suicides can bring it below 0, which counts as none.</param>
    /// <returns>What was added: the same again for a game that has lost the line before it heard the answer.</returns>
    public Task<int> AddExperience(string playerId, int experience) => store.Change(transaction =>
    {
        experience = Math.Max(0, experience);
        Demand.That(IsPossible(experience, data.MostExperience), Refusal.Invalid);
        string match = KeyOf(RoomOf(playerId));
        if (transaction.Data.Any("select 1 from matches where player = ?1 and room = ?2 and experience", playerId, match))
            return (int)transaction.Data.Number("select granted from matches where player = ?1 and room = ?2", playerId, match);

        Count(transaction, playerId, "experience");
        long before = transaction.Data.Number("select cast(value as integer) from statistics where player = ?1 and name = ?2", playerId, Rewards.Experience);
        Add(transaction, playerId, Rewards.Experience, experience);
        bool levelRose = levels.LevelAt(before + experience).Level > levels.LevelAt(before).Level;
        transaction.Data.Run("update matches set granted = ?3, level_rose = ?4 where player = ?1 and room = ?2", playerId, match, experience, levelRose ? 1 : 0);
        transaction.Announce(new CountersChanged(playerId));
        return experience;
    });

    /// <summary>One for a new level; otherwise one for the place and one for playing to the end. Only after the match's experience.</summary>
    /// <returns>Null when nothing is left to give.</returns>
    public Task<Gains?> GiveReward(string playerId) => store.Change(transaction =>
    {
        string room = KeyOf(RoomOf(playerId));
        bool levelRose = transaction.Data.Any("select 1 from matches where player = ?1 and room = ?2 and level_rose", playerId, room);
        int given = transaction.Data.Run(
            "update matches set rewards = rewards + 1 where player = ?1 and room = ?2 and experience and rewards < ?3", playerId, room, levelRose ? 1 : 2);
        if (given == 0)
            return null;

        // Nobody asks for it a second time, so whoever has no room for the things gets the coins at least.
        RewardData reward = levelRose ? data.LevelReward : data.Reward;
        bool hasRoom = Inventory.CountRoom(transaction, playerId) >= reward.Items.Count;
        return rewards.Give(transaction, playerId, "match", hasRoom ? reward : reward with { Items = [] }, []);
    });

    /// <summary>By name: whatever the server counts for the player.</summary>
    public IReadOnlyDictionary<string, long> CountersOf(string playerId) => store.Read(data => CounterNames.Append(Rewards.Experience).Append(PlaySeconds).ToDictionary(
        name => name,
        name => data.Number("select cast(value as integer) from statistics where player = ?1 and name = ?2", playerId, name)));

    public IReadOnlyDictionary<int, GunCounts> GunsOf(string playerId) => store.Read(data => data.All(
        "select gun, shots, hits, kills, headshots from gun_statistics where player = ?1",
        row => KeyValuePair.Create(row.GetInt32(0), new GunCounts(row.GetInt32(1), row.GetInt32(2), row.GetInt32(3), row.GetInt32(4))), playerId).ToDictionary());

    /// <summary>Adds the match that the player was in until now, if there was one.</summary>
    void CountTime(Transaction transaction, string playerId)
    {
        if (playingSince.Find(playerId) is not long since)
            return;
        playingSince.Set(transaction, playerId, null);
        Add(transaction, playerId, PlaySeconds, (int)time.GetElapsedTime(since).TotalSeconds);
        transaction.Announce(new CountersChanged(playerId));
    }

    static string KeyOf(RelayRoom room) => $"{room.Region} {room.Name}";

    static bool IsPossible(int count, int most) => count >= 0 && count <= most;

    static void Add(Transaction transaction, string playerId, string name, int count) => transaction.Data.Run(
        "insert into statistics values (?1, ?2, ?3) on conflict do update set value = value + ?3", playerId, name, count);

    bool IsPossible(GunCounts gun) => IsPossible(gun.Shots, data.MostShots) && IsPossible(gun.Hits, data.MostShots)
        && IsPossible(gun.Kills, data.MostKills) && IsPossible(gun.Headshots, gun.Kills);

    RelayRoom RoomOf(string playerId) => players.PresenceOf(playerId).Room ?? throw new RefusedException(Refusal.Unknown);

    /// <summary>
    /// Notes that something of the match has come, or refuses it. Whoever makes up rooms gains nothing: the next one counts only after the time
    /// that a match takes. Where the date was set back, matches seem to lie in the future: they would hold up all that follow until then.
    /// </summary>
    /// <param name="what">The column: statistics or experience.</param>
    void Count(Transaction transaction, string playerId, string what)
    {
        string room = KeyOf(RoomOf(playerId));
        int counted = transaction.Data.Run(
            $"""
            update matches set {what} = 1, counted = coalesce(counted, ?3)
            where player = ?1 and room = ?2 and not {what} and (entered <= ?4 or entered > ?3)
                and not exists (select 1 from matches other where other.player = ?1 and other.room <> ?2 and other.counted > ?4 and other.counted <= ?3)
            """,
            playerId, room, transaction.Now, transaction.Now - (data.SecondsAtLeast * 1000L));
        Demand.That(counted == 1, Refusal.NoReward);
    }
}
