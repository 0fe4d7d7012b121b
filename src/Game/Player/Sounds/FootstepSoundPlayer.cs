using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>Steps, jumps and landings of one player, as heard from inside or from outside.</summary>
sealed class FootstepSoundPlayer(Audio audio, FootstepSoundEvents events)
{
    const string Surface = "Surface";
    const string Enemy = "Enemy";

    readonly SoundInstance step = audio.Create(events.Step);
    readonly SoundInstance jump = audio.Create(events.Jump);
    readonly SoundInstance land = audio.Create(events.Land);

    /// <param name="surface">One of <see cref="SurfaceSoundValues"/>.</param>
    /// <param name="place">Null for the player's own ears.</param>
    /// <param name="isEnemy">Enemies are louder than friends.</param>
    public void Step(int surface, Vector3? place, bool isEnemy)
    {
        step.Set(Surface, surface);
        step.Set(Enemy, isEnemy ? 1 : 0);
        step.StartAt(place);
    }

    public void Jump(int surface, Vector3? place)
    {
        jump.Set(Surface, surface);
        jump.StartAt(place);
    }

    public void Land(int surface, Vector3? place)
    {
        land.Set(Surface, surface);
        land.StartAt(place);
    }

    public void Release()
    {
        step.Release();
        jump.Release();
        land.Release();
    }
}
