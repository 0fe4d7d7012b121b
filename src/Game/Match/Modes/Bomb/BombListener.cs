using Quorvane.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// Hears what happens to the bomb, in the moment in which it happens. Whoever joins later isn't told again: ask
/// <see cref="BombManager"/> how things stand.
/// </summary>
public interface BombListener
{
    /// <summary>This client's player carries the bomb from now on.</summary>
    void OnBombReceived();

    /// <summary>Somebody else has lost the bomb: it lies there for whoever takes it.</summary>
    void OnBombFallen()
    {
    }

    /// <param name="carrier">Somebody else, who has picked it up.</param>
    void OnBombTaken(RelayPlayer carrier)
    {
    }

    /// <summary>This client's player wants to plant where nobody can. Called in each frame.</summary>
    void OnPlantOutsideSite();

    /// <summary>This client's player has begun to plant.</summary>
    void OnPlantStarted();

    /// <param name="planter">Null for somebody who has just left.</param>
    /// <param name="detonationDuration">Seconds until the explosion.</param>
    void OnBombPlanted(RelayPlayer? planter, float detonationDuration);

    void OnBombBeep();

    /// <param name="planter">Null for somebody who has left.</param>
    void OnBombExploded(RelayPlayer? planter);

    /// <summary>This client's player has begun to defuse.</summary>
    void OnDefuseStarted();

    /// <param name="defuser">Null for somebody who has just left.</param>
    /// <param name="time">Seconds that were left until the explosion.</param>
    void OnBombDefused(RelayPlayer? defuser, float time);
}
