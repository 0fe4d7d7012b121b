namespace Quorvane.Backend;

/// <summary>Lets in one at a time of each group. Whoever comes with a thousand keeps only their own group waiting.</summary>
sealed class Turns
{
    readonly Dictionary<string, Turn> taken = [];

    /// <returns>Dispose of it to let in the next.</returns>
    /// <exception cref="TimeoutException">Too many others of the group were before.</exception>
    public async Task<IDisposable> Take(string group, TimeSpan longestWait)
    {
        Turn? turn;
        lock (taken)
        {
            if (!taken.TryGetValue(group, out turn))
                taken[group] = turn = new Turn(this, group);
            turn.Members++;
        }

        if (await turn.Gate.WaitAsync(longestWait))
            return turn;
        Leave(turn);
        throw new TimeoutException($"too many of {group} are waiting");
    }

    void Leave(Turn turn)
    {
        lock (taken)
        {
            if (--turn.Members == 0)
                taken.Remove(turn.Group);
        }
    }

    sealed class Turn(Turns turns, string group) : IDisposable
    {
        public SemaphoreSlim Gate { get; } = new(1, 1);

        public string Group => group;

        /// <summary>Who has the turn, and all who wait for it.</summary>
        public int Members { get; set; }

        public void Dispose()
        {
            Gate.Release();
            turns.Leave(this);
        }
    }
}
