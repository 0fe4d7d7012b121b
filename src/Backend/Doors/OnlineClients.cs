using Quorvane.Backend.Rpc;

namespace Quorvane.Backend.Doors;

/// <summary>Which connection is whose. Each player has one at most: a newer one takes the place of the older.</summary>
sealed class OnlineClients<T>(int manyRates)
    where T : DoorClient
{
    readonly Lock binding = new();
    readonly Dictionary<string, T> players = [];

    /// <summary>By player, so that a new connection brings no new allowance.</summary>
    readonly Dictionary<string, RequestRate> rates = [];

    /// <summary>Null when the player isn't online.</summary>
    public T? Find(string playerId)
    {
        lock (binding)
            return players.GetValueOrDefault(playerId) is { Ended: false } client ? client : null;
    }

    /// <summary>Of all who are online at this moment.</summary>
    public T[] All()
    {
        lock (binding)
            return [.. players.Values];
    }

    /// <returns>The connection that the player had until now; null when there was no other.</returns>
    public T? Bind(T client, string playerId)
    {
        lock (binding)
        {
            players.TryGetValue(playerId, out T? older);
            players[playerId] = client;
            client.SignedInAs = playerId;
            if (rates.TryGetValue(playerId, out RequestRate? rate))
                client.Rate = rate;
            else
                rates.Add(playerId, client.Rate);
            return older == client ? null : older;
        }
    }

    /// <returns>The player who is offline now; null when nobody was bound or a newer connection has taken over.</returns>
    public string? Unbind(T client)
    {
        lock (binding)
        {
            string? playerId = client.SignedInAs;
            if (playerId is null || players.GetValueOrDefault(playerId) != client)
                return null;
            players.Remove(playerId);
            if (rates.Count > manyRates + players.Count)
                ForgetFullRates();
            return playerId;
        }
    }

    void ForgetFullRates()
    {
        foreach (var (playerId, rate) in rates)
        {
            if (!players.ContainsKey(playerId) && rate.IsFull)
                rates.Remove(playerId);
        }
    }
}
