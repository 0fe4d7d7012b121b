using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Weapons;

/// <summary>The beeps get higher with each step. Those of the first step are silent: they are only seen.</summary>
sealed class PlantedBombBeepSound(SoundInstance sound)
{
    public Vector3? Position
    {
        set => sound.Position = value;
    }

    /// <summary>One beep.</summary>
    public void SetStep(int step)
    {
        if (step == 0)
            return;
        sound.Set(BombSoundParameters.ElementParameter, step);
        sound.Start();
    }

    public void Stop() => sound.Stop();

    public void Release() => sound.Release();
}
