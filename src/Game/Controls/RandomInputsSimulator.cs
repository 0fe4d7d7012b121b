/*
 * Update draws random targets for view and walk at intervals and lets the current values glide
 * towards them. ReadSimulatedInput turns that state into a player's input without changing it, so
 * reading twice between updates gives the same turn twice.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Controls;

/// <summary>Plays by chance: wanders, looks about and fires now and then.</summary>
public sealed class RandomInputsSimulator : Component, IInputSimulator
{
    const float AimRate = 10;
    const float MoveRate = 5;

    float lastAimChange;
    float lastMoveChange;
    Vector2 targetAim;
    Vector2 currentAim;
    Vector2 previousAim;
    Vector2 targetMove;
    Vector2 currentMove;
    bool isFiring;

    /// <summary>Seconds for which it looks one way.</summary>
    public float AimChangeDuration { get; init; } = 1.5f;

    /// <summary>Seconds for which it walks one way.</summary>
    public float MoveChangeDuration { get; init; } = 2;

    float Now => (float)World.Clock.Time;

    /// <summary>
    /// Both targets are zero at first, so it stands still until the first interval has passed.
    /// </summary>
    public override void Start() => lastAimChange = lastMoveChange = Now;

    public override void Update(float seconds)
    {
        // Kept before the step, because the turn handed out is the difference between both.
        previousAim = currentAim;
        // At 0.02 s it covers a fifth of the way; from 0.1 s on the limit of 1 keeps it from
        // overshooting.
        currentAim += (targetAim - currentAim) * Math.Min(1, AimRate * seconds);
        if (Now - lastAimChange > AimChangeDuration)
        {
            lastAimChange = Now;
            targetAim = new Vector2(World.Random.Range(-30, 30), World.Random.Range(0, 360));
        }

        currentMove += (targetMove - currentMove) * Math.Min(1, MoveRate * seconds);
        if (Now - lastMoveChange > MoveChangeDuration)
        {
            lastMoveChange = Now;
            targetMove = new Vector2(World.Random.Range(-1, 2), World.Random.Range(-1, 2));
        }

        // Drawn anew in each update, so shots come in short bursts.
        isFiring = World.Random.Range(0, 100) > 80;
    }

    /// <summary>What it wants in this frame.</summary>
    public PlayerInput ReadSimulatedInput()
    {
        // Normalizing zero would give NaN. Any other value gets length 1: (0.1, 0) becomes (1, 0).
        Vector2 move = currentMove == default ? default : Vector2.Normalize(currentMove);
        return new PlayerInput
        {
            MoveX = move.X,
            MoveY = move.Y,
            Fire = isFiring,
            LookDelta = currentAim - previousAim,
        };
    }
}
