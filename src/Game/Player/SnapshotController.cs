namespace Quorvane.Zandrove.Player;

/// <summary>A controller whose state travels in the player's stream.</summary>
/// <typeparam name="TInput">What the owner's controls want of it in one frame.</typeparam>
/// <typeparam name="TSnapshot">Its block of the stream.</typeparam>
public interface SnapshotController<TInput, TSnapshot>
    where TInput : struct
    where TSnapshot : Snapshot
{
    /// <summary>On the others' clients, in every frame: shows what was played back.</summary>
    void SetSnapshot(TSnapshot snapshot);

    /// <summary>On the owner's client, when the state leaves. The result is used before the next call.</summary>
    TSnapshot GetSnapshot();

    /// <summary>On the owner's client, in every frame.</summary>
    /// <param name="input">What the player wants.</param>
    /// <param name="deltaTime">Seconds of the frame.</param>
    /// <param name="time">The player's own clock, <see cref="PlayerController.SimulationTime"/>.</param>
    void Tick(in TInput input, float deltaTime, float time);
}
