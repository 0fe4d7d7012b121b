/*
 * Holds the store's tables as a list of SQL steps, and brings a file from whatever layout it has
 * to the newest one. SQLite's user_version, a number kept in the file itself, says how many steps
 * the file has had. Update compares it with the list, copies a store that already has tables, and
 * has TakeStep carry out the missing steps in order. TakeStep puts a step, a check of all
 * references and the new number into one transaction. The connection must have no transaction open
 * when Update is called, because switching foreign keys would then do nothing and a second begin
 * would fail.
 */
using Microsoft.Extensions.Logging;

namespace Quorvane.Backend;

/// <summary>
/// The tables. A new layout adds a step; steps that have been released never change. A step may rebuild a table (create the new one, copy,
/// drop the old one, rename): foreign keys are off meanwhile, so nothing that belongs to its rows goes with them.
/// </summary>
public static class Schema
{
    /// <summary>
    /// A step's place is its meaning: the first one makes layout 1, and a file with layout 3 still
    /// needs the fourth and the fifth. So new steps go to the end; one put in between would be
    /// skipped by files that are already past that number. A step may build on the tables of
    /// earlier ones, as the last does with matches. A column added as "not null" needs a default,
    /// since rows that exist already must get a value. Steps contain no begin or commit, because
    /// TakeStep has opened a transaction around them.
    /// </summary>
    public static IReadOnlyList<string> Steps { get; } =
    [
        """
        create table accounts (
            id text primary key,
            name text not null,
            search_name text not null,
            avatar_id text not null default '',
            device_token text not null default '',
            created integer not null) strict;

        create table sign_in_tokens (
            hash blob primary key,
            player text not null references accounts on delete cascade,
            expires integer not null) strict, without rowid;

        create table tickets (
            hash blob primary key,
            player text not null references accounts on delete cascade,
            game text not null,
            version text not null,
            expires integer not null) strict, without rowid;

        create table avatars (
            id text primary key,
            player text not null unique references accounts on delete cascade,
            image blob not null) strict;

        -- What "other" is to "player".
        create table relations (
            player text not null references accounts on delete cascade,
            other text not null references accounts on delete cascade,
            relation integer not null,
            primary key (player, other)) strict, without rowid;

        create table groups (
            id text primary key,
            name text not null) strict;

        create table messages (
            id integer primary key autoincrement,
            chat text not null,
            sender text not null references accounts on delete cascade,
            text text not null,
            time integer not null) strict;
        create index messages_of_chat on messages (chat, id);

        -- A chat as one player sees it: messages up to "deleted" are gone for him. Whoever has one with a group is its member.
        create table conversations (
            player text not null references accounts on delete cascade,
            chat text not null,
            partner text references accounts on delete cascade,
            "group" text references groups on delete cascade,
            unread integer not null default 0,
            deleted integer not null default 0,
            primary key (player, chat)) strict, without rowid;
        create index members_of_group on conversations ("group") where "group" is not null;

        create table clans (
            name text primary key,
            search_name text not null unique,
            type integer not null) strict;

        create table clan_members (
            player text primary key references accounts on delete cascade,
            clan text not null references clans on delete cascade,
            role text not null,
            rank integer not null,
            permissions integer not null) strict;
        create index members_of_clan on clan_members (clan);

        -- Who asked to join, and who was asked to.
        create table clan_requests (
            clan text not null references clans on delete cascade,
            player text not null references accounts on delete cascade,
            invited integer not null,
            primary key (clan, player)) strict, without rowid;

        -- Money is a whole number of hundredths.
        create table balances (
            player text not null references accounts on delete cascade,
            currency integer not null,
            hundredths integer not null check (hundredths >= 0),
            primary key (player, currency)) strict, without rowid;

        create table items (
            id integer primary key autoincrement,
            player text not null references accounts on delete cascade,
            definition integer not null,
            quantity integer not null check (quantity > 0),
            flags integer not null default 0) strict;
        create index items_of_player on items (player);

        -- How often a player got a reward, and when last.
        create table rewards (
            player text not null references accounts on delete cascade,
            reward text not null,
            times integer not null,
            last integer not null,
            primary key (player, reward)) strict, without rowid;

        create table statistics (
            player text not null references accounts on delete cascade,
            name text not null,
            value real not null,
            primary key (player, name)) strict, without rowid;

        create table files (
            player text not null references accounts on delete cascade,
            name text not null,
            content blob not null,
            primary key (player, name)) strict;

        create table analytics (
            id integer primary key autoincrement,
            player text not null,
            time integer not null,
            name text not null,
            detail text not null,
            value integer not null,
            flag integer not null) strict;
        """,

        """
        create index tickets_by_expiry on tickets (expires);
        create index tickets_of_player on tickets (player, expires);
        """,

        """
        create table log_ins (
            name text primary key,
            player text not null unique references accounts on delete cascade,
            salt blob not null,
            rounds integer not null,
            hash blob not null) strict, without rowid;

        -- Whoever runs the server adds players who may no longer play here.
        create table bans (
            player text primary key references accounts on delete cascade) strict, without rowid;

        create index sign_in_tokens_of_player on sign_in_tokens (player, expires);

        -- What a match has brought a player so far: each thing once. "counted" is when the first of it came.
        create table matches (
            player text not null references accounts on delete cascade,
            room text not null,
            entered integer not null,
            counted integer,
            statistics integer not null default 0,
            experience integer not null default 0,
            level_rose integer not null default 0,
            rewards integer not null default 0,
            primary key (player, room)) strict, without rowid;

        create table gun_statistics (
            player text not null references accounts on delete cascade,
            gun integer not null,
            shots integer not null,
            hits integer not null,
            kills integer not null,
            headshots integer not null,
            primary key (player, gun)) strict, without rowid;
        """,

        """
        -- What is on sale, each thing for itself. It has left the inventory.
        create table sales (
            id integer primary key autoincrement,
            player text not null references accounts on delete cascade,
            definition integer not null,
            price integer not null check (price > 0)) strict;
        create index sales_by_price on sales (definition, price, id);
        create index sales_of_player on sales (player, id);

        -- What players would buy, with price times "wanted" set aside. Whoever asks anew comes behind the others.
        create table purchases (
            id integer primary key autoincrement,
            player text not null references accounts on delete cascade,
            definition integer not null,
            price integer not null check (price > 0),
            wanted integer not null check (wanted > 0),
            unique (player, definition)) strict;
        create index purchases_by_price on purchases (definition, price desc, id);

        create table trades (
            id integer primary key autoincrement,
            definition integer not null,
            seller text not null references accounts on delete cascade,
            buyer text not null references accounts on delete cascade,
            price integer not null,
            commission integer not null,
            time integer not null) strict;
        create index trades_of_seller on trades (seller, id);
        create index trades_of_buyer on trades (buyer, id);
        """,

        """
        -- How much experience it was, for games that didn't hear the answer.
        alter table matches add column granted integer not null default 0;
        """,
    ];

    /// <summary>
    /// Brings a store to the newest layout, after a copy of it was put beside it. Each step is carried out as a whole or not at all.
    /// </summary>
    /// <exception cref="NotSupportedException">The file was written by a newer version.</exception>
    /// <exception cref="InvalidDataException">A step would leave something without its owner. The store is as it was before the step.</exception>
    public static void Update(Database data, string file, IReadOnlyList<string> steps, ILogger log)
    {
        // SQLite gives 0 for a file in which the number was never set, so a new store begins with
        // the first step.
        int version = (int)data.Number("pragma user_version");
        // With five steps, a file with 6 has a layout that this list doesn't describe. It is
        // refused before anything is written to it.
        if (version > steps.Count)
            throw new NotSupportedException($"{file} was written by a newer version of the game. Start that one, or name another data folder.");
        // Nothing is copied or switched when the layout is current, so an ordinary start costs one
        // read.
        if (version == steps.Count)
            return;

        // At 0 no step has been committed, so there is nothing to keep yet.
        if (version > 0)
        {
            // The old layout's number is part of the name: "services.db" with layout 3 is kept as
            // "services.db.layout-3". Copies of different layouts therefore lie side by side,
            // while a second copy of the same layout replaces the first.
            string copy = CopyOf(file, version);
            // This comes before the first step. If the copy can't be written, the exception ends
            // the update with the store still in its old layout.
            data.CopyTo(copy);
            log.LogInformation("{File} gets a new layout. As it was until now, it is kept as {Copy}.", file, copy);
        }

        // Otherwise dropping a table while it is rebuilt deletes whatever refers to its rows. Within a transaction this can't be switched.
        data.Run("pragma foreign_keys = off");
        // The index is the number of steps already taken, and the number handed on is the one
        // reached by this step: from 3, the fourth step leads to 4 and the fifth to 5. Each is
        // committed by itself, so when the fifth fails the file stays at 4, and the next start
        // goes on from there.
        for (; version < steps.Count; version++)
            TakeStep(data, file, steps[version], version + 1);
        // The last step's transaction has ended by now, so the switch takes effect. It doesn't
        // look at rows that are there already; TakeStep has checked those.
        data.Run("pragma foreign_keys = on");
    }

    /// <summary>Where the store is kept as it was with an older layout.</summary>
    public static string CopyOf(string file, int version) => $"{file}.layout-{version}";

    /// <summary>
    /// The version is the layout that the step leads to, not the one it starts from.
    /// </summary>
    static void TakeStep(Database data, string file, string step, int version)
    {
        // Immediate takes the right to write at once, rather than at the first change. If another
        // connection holds it, this throws before the try, when there is no transaction to take
        // back.
        data.Run("begin immediate");
        try
        {
            data.Run(step);
            if (data.First("pragma foreign_key_check", row => $"{row.GetString(0)} refers to {row.GetString(2)}") is { } orphan)
                throw new InvalidDataException($"{file} can't get layout {version}: something in {orphan}, where it is missing.");
            data.Run($"pragma user_version = {version}");
            data.Run("commit");
        }
        catch
        {
            // Reached after a failed step, check or commit. TakeBack swallows SQLite's own error
            // when the transaction has already ended, so the caller gets the exception that
            // stopped the step.
            data.TakeBack();
            throw;
        }
    }
}
