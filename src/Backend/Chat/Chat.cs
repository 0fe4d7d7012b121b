/*
 * Keeps private and group messages in two tables: messages holds each text once under its chat's
 * key, conversations holds a row per player and chat with the unread count and the newest id that
 * player deleted. Sending checks the sender, stores the text through Keep, then raises the
 * receivers' counts. Reading goes through the player's own row, so whoever has no row sees
 * nothing. Groups makes and removes the rows of group members, and Clans stores its texts through
 * Keep too.
 */
using Microsoft.Data.Sqlite;

namespace Quorvane.Backend;

/// <param name="Id">Newer messages have higher ones.</param>
/// <param name="Time">Milliseconds since 1970-01-01 00:00 UTC.</param>
public sealed record ChatMessage(long Id, string SenderId, string Text, long Time);

/// <summary>A chat as one of its players sees it: with a partner, or in a group.</summary>
public sealed record Conversation(KnownPlayer? Partner, ChatGroup? Group, ChatMessage LastMessage, int Unread);

/// <summary>
/// PlayerId is the receiver; the sender stands in the message.
/// </summary>
public sealed record MessageReceived(string PlayerId, ChatMessage Message) : Notice([PlayerId]);

/// <summary>The player has seen all that a partner or a group wrote.</summary>
public sealed record ConversationRead(string PlayerId) : OwnNotice(PlayerId);

/// <summary>Private messages and groups. Whoever deletes a conversation deletes it for nobody else.</summary>
public sealed class Chat(Store store, Players players, Groups groups, Rates rates)
{
    const int MostLetters = 2000;
    /// <summary>
    /// A larger page is cut to this, not refused.
    /// </summary>
    const int MostMessagesAtOnce = 200;
    const int MostConversations = 500;

    /// <summary>Of one conversation. The oldest make room for new ones.</summary>
    const int MostKept = 1000;

    /// <summary>How many conversations have something new.</summary>
    public int CountUnread(string playerId) =>
        store.Read(data => (int)data.Number("select count(*) from conversations where player = ?1 and unread > 0", playerId));

    /// <summary>How many messages of single players are new.</summary>
    public int CountUnreadMessages(string playerId) =>
        store.Read(data => (int)data.Number("select coalesce(sum(unread), 0) from conversations where player = ?1 and partner is not null", playerId));

    /// <summary>The newest first.</summary>
    public IReadOnlyList<Conversation> Conversations(string playerId) => store.Read(data => data.All(
        """
        select c.partner, c."group", c.unread, m.id, m.sender, m.text, m.time from conversations c
        join messages m on m.id = (select max(id) from messages where chat = c.chat)
        where c.player = ?1 and m.id > c.deleted order by m.id desc limit ?2
        """,
        row => (
            Partner: row.IsDBNull(0) ? null : row.GetString(0),
            Group: row.IsDBNull(1) ? null : row.GetString(1),
            Unread: row.GetInt32(2),
            Last: ReadMessage(row, from: 3)),
        playerId, MostConversations)
        .ConvertAll(found => new Conversation(
            found.Partner is null ? null : players.Read(data, found.Partner, seenBy: playerId),
            found.Group is null ? null : groups.Read(data, found.Group),
            found.Last,
            found.Unread)));

    /// <summary>
    /// Page 0 holds the newest. The highest possible id as upper bound leaves no message out.
    /// </summary>
    public IReadOnlyList<ChatMessage> WithPlayer(string playerId, string partner, int page, int pageSize) =>
        Read(playerId, ChatOf(playerId, partner), long.MaxValue, page, pageSize);

    /// <summary>The newest of those that are older than a message: whatever comes meanwhile moves nothing.</summary>
    /// <param name="before">The message's id.</param>
    public IReadOnlyList<ChatMessage> WithPlayerBefore(string playerId, string partner, long before, int count) =>
        Read(playerId, ChatOf(playerId, partner), before, 0, count);

    /// <summary>
    /// Needs no check of membership: a player outside the group has no row in conversations, so the
    /// result is empty.
    /// </summary>
    public IReadOnlyList<ChatMessage> InGroup(string playerId, string groupId, int page, int pageSize) =>
        Read(playerId, ChatOf(groupId), long.MaxValue, page, pageSize);

    public Task<ChatMessage> SendToPlayer(string playerId, string partner, string text) => store.Change(transaction =>
    {
        Demand.Text(text, MostLetters);
        Demand.That(playerId != partner, Refusal.Invalid);
        players.Read(transaction.Data, partner);
        Demand.That(!Players.IsBlocked(transaction.Data, playerId, partner), Refusal.Blocked);

        // Comes after the checks, so that a refused message isn't counted.
        rates.Spend(playerId, Deed.Message);
        string chat = ChatOf(playerId, partner);
        ChatMessage message = Keep(transaction, chat, playerId, text);
        // The sender needs a row as well, or Read would show them nothing of what they wrote. An
        // existing row keeps its unread count and its deletion mark.
        transaction.Data.Run("insert into conversations (player, chat, partner) values (?1, ?2, ?3) on conflict do nothing", playerId, chat, partner);
        // A first message makes the partner's row with 1 unread, later ones add 1. If the partner
        // had deleted the conversation up to id 40, message 41 brings it back with nothing older.
        transaction.Data.Run(
            "insert into conversations (player, chat, partner, unread) values (?1, ?2, ?3, 1) on conflict do update set unread = unread + 1",
            partner, chat, playerId);
        transaction.Announce(new MessageReceived(partner, message));
        return message;
    });

    /// <summary>The others see it when they look: group messages wait quietly.</summary>
    public Task SendToGroup(string playerId, string groupId, string text) => store.Change(transaction =>
    {
        Demand.Text(text, MostLetters);
        Demand.That(Groups.IsMember(transaction.Data, groupId, playerId), Refusal.Unknown);

        rates.Spend(playerId, Deed.Message);
        Keep(transaction, ChatOf(groupId), playerId, text);
        // An update is enough, because Groups gave each member a row on entering. The sender's own
        // count stays as it is.
        transaction.Data.Run("update conversations set unread = unread + 1 where \"group\" = ?1 and player <> ?2", groupId, playerId);
    });

    public Task MarkRead(string playerId, string partner) => MarkChatRead(playerId, ChatOf(playerId, partner));

    public Task MarkGroupRead(string playerId, string groupId) => MarkChatRead(playerId, ChatOf(groupId));

    public Task Delete(string playerId, string partner) => DeleteChat(playerId, ChatOf(playerId, partner));

    /// <summary>
    /// The player stays a member, since their row remains; Groups.Leave is what removes it.
    /// </summary>
    public Task DeleteGroupMessages(string playerId, string groupId) => DeleteChat(playerId, ChatOf(groupId));

    /// <summary>
    /// Groups writes this key into members' rows and deletes a group's messages by it, so both
    /// sides have to build it here.
    /// </summary>
    internal static string ChatOf(string groupId) => $"group {groupId}";

    /// <summary>
    /// Checks neither text nor rights and touches no unread counts: callers do that, within the
    /// same transaction.
    /// </summary>
    internal static ChatMessage Keep(Transaction transaction, string chat, string sender, string text)
    {
        long id = transaction.Data.Number(
            "insert into messages (chat, sender, text, time) values (?1, ?2, ?3, ?4) returning id", chat, sender, text, transaction.Now);
        // The subquery skips the 1000 newest and finds the 1001st, which goes together with
        // everything older. With 1000 or fewer it finds null, the comparison holds for no row, and
        // nothing is deleted.
        transaction.Data.Run(
            "delete from messages where chat = ?1 and id <= (select id from messages where chat = ?1 order by id desc limit 1 offset ?2)", chat, MostKept);
        return new ChatMessage(id, sender, text, transaction.Now);
    }

    /// <summary>
    /// Sorted, so that both players reach the same messages: "b" writing to "a" and "a" writing to
    /// "b" both give "a b". Ordinal comparison keeps the stored key independent of the machine's
    /// language.
    /// </summary>
    static string ChatOf(string one, string other) => string.CompareOrdinal(one, other) < 0 ? $"{one} {other}" : $"{other} {one}";

    IReadOnlyList<ChatMessage> Read(string playerId, string chat, long before, int page, int pageSize)
    {
        // SQLite takes a negative limit as no limit at all, so it must not get that far.
        Demand.That(page >= 0 && pageSize >= 0, Refusal.Invalid);
        // Without a row for this player the inner select is null and no message passes. The cast
        // comes before the multiplication: page 50,000 of 100,000 is 5,000,000,000, too much for
        // an int.
        return store.Read(data => data.All(
            """
            select id, sender, text, time from messages
            where chat = ?2 and id > (select deleted from conversations where player = ?1 and chat = ?2) and id < ?5
            order by id desc limit ?3 offset ?4
            """,
            row => ReadMessage(row, from: 0), playerId, chat, Math.Min(pageSize, MostMessagesAtOnce), (long)page * pageSize, before));
    }

    Task MarkChatRead(string playerId, string chat) => store.Change(transaction =>
    {
        // The condition on unread makes the row count tell whether anything changed, so marking a
        // read chat again announces nothing.
        if (transaction.Data.Run("update conversations set unread = 0 where player = ?1 and chat = ?2 and unread > 0", playerId, chat) > 0)
            transaction.Announce(new ConversationRead(playerId));
    });

    /// <summary>
    /// Moves only this player's mark to the newest id; the messages stay for the others. In a chat
    /// without messages the mark becomes 0.
    /// </summary>
    Task DeleteChat(string playerId, string chat) => store.Change(transaction => transaction.Data.Run(
        """
        update conversations set unread = 0, deleted = coalesce((select max(id) from messages where chat = ?2), 0)
        where player = ?1 and chat = ?2
        """,
        playerId, chat));

    /// <summary>
    /// Expects id, sender, text and time side by side, beginning at the given column.
    /// </summary>
    static ChatMessage ReadMessage(SqliteDataReader row, int from) =>
        new(row.GetInt64(from), row.GetString(from + 1), row.GetString(from + 2), row.GetInt64(from + 3));
}
