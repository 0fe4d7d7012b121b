using System.Collections.Concurrent;
using Microsoft.Extensions.Logging;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend.Web;

/// <summary>
/// Tells whoever looks at the market what happens there. On a busy day that is thousands of things a second for hundreds of players, so what
/// comes within a moment travels together, written once for all who watch the same.
/// </summary>
sealed class MarketWatchers(OnlineServices services, ILogger log)
{
    static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(20);

    /// <summary>What each connection watches; it ends with the connection.</summary>
    readonly ConcurrentDictionary<WebClient, int> watching = new();
    readonly Lock noting = new();
    List<MarketNotice> waiting = [];
    bool isTelling;

    /// <param name="subject">The number of a kind of thing, 1 for the whole list, 0 for nothing.</param>
    public void Watch(WebClient client, int subject)
    {
        foreach (WebClient ended in watching.Keys.Where(other => other.Ended))
            watching.TryRemove(ended, out _);
        if (subject == 0)
            watching.TryRemove(client, out _);
        else
            watching[client] = subject;
    }

    /// <summary>Returns at once: it is called on the store's thread.</summary>
    public void Add(MarketNotice notice)
    {
        if (watching.IsEmpty)
            return;
        lock (noting)
        {
            waiting.Add(notice);
            if (isTelling)
                return;
            isTelling = true;
        }

        _ = Task.Run(TellAll);
    }

    async Task TellAll()
    {
        while (true)
        {
            List<MarketNotice> news;
            lock (noting)
            {
                (news, waiting) = (waiting, []);
                if (news.Count == 0)
                {
                    isTelling = false;
                    return;
                }
            }

            try
            {
                Tell(news);
            }
            catch (Exception error)
            {
                log.LogError(error, "Who watches the market wasn't told of {Count} changes.", news.Count);
            }

            await Task.Delay(Moment);
        }
    }

    void Tell(List<MarketNotice> news)
    {
        ILookup<int, WebClient> watchers = watching.Where(entry => !entry.Key.Ended).ToLookup(entry => entry.Value, entry => entry.Key);
        int[] changed = [.. news.Select(notice => notice.Definition).Distinct()];
        if (!watchers.Contains(FoxieTypes.WholeMarket))
            changed = [.. changed.Where(watchers.Contains)];
        if (changed.Length == 0)
            return;

        // As they stand now, however often they have changed.
        Dictionary<int, FoxieMessage> lines = services.Market.Lines(changed).ToDictionary(line => line.Definition, line => Update(MarketChange.Summary, MarketRecords.Of(line)));
        Send(watchers[FoxieTypes.WholeMarket], [.. lines.Values]);
        foreach (int definition in changed.Where(watchers.Contains))
        {
            Send(watchers[definition],
            [
                .. news.Where(notice => notice.Definition == definition).Select(Of).OfType<FoxieMessage>(),
                lines[definition],
            ]);
        }
    }

    /// <summary>Null for what only the line shows.</summary>
    static FoxieMessage? Of(MarketNotice notice) => notice switch
    {
        SaleOpened news => Update(MarketChange.Sale, MarketRecords.Of(news)),
        SaleWithdrawn news => Update(MarketChange.Closed, MarketRecords.Of(news)),
        Traded news => Update(MarketChange.Closed, MarketRecords.Of(news)),
        _ => null,
    };

    static FoxieMessage Update(MarketChange kind, string record) => new(FoxieTypes.MarketUpdate) { ["kind"] = (int)kind, ["record"] = record };

    static void Send(IEnumerable<WebClient> clients, FoxieMessage[] messages)
    {
        byte[]? json = null;
        foreach (WebClient client in clients)
            client.Push(json ??= Together(messages).ToJson());
    }

    static FoxieMessage Together(FoxieMessage[] messages)
    {
        if (messages.Length == 1)
            return messages[0];
        var batch = new FoxieMessage(FoxieTypes.Batch);
        for (int i = 0; i < messages.Length; i++)
            batch[i.ToString(System.Globalization.CultureInfo.InvariantCulture)] = messages[i];
        return batch;
    }
}
