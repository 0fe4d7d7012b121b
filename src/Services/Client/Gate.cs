namespace Quorvane.Vorn;

/// <summary>Lets one operation through at a time; the others are awaited and hold no thread. Not re-entrant.</summary>
sealed class Gate
{
    readonly SemaphoreSlim free = new(1);

    /// <summary>Waits for the turn, which ends when the result is disposed.</summary>
    public async ValueTask<Turn> Enter()
    {
        await free.WaitAsync();
        return new Turn(free);
    }

    public readonly struct Turn(SemaphoreSlim free) : IDisposable
    {
        public void Dispose() => free.Release();
    }
}
