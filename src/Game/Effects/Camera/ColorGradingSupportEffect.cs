using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>Base of what changes the colours of a camera's picture for a moment. A camera without grading keeps its own.</summary>
public abstract class ColorGradingSupportEffect : Component
{
    Routine? running;

    protected static ScreenEffectParams Parameters => Assets.Load<ScreenEffectParams>(ScreenEffectParams.Path);

    /// <summary>Begins anew if it is being shown.</summary>
    /// <param name="effect">What happens to the picture.</param>
    /// <param name="strength">From 0 to 1, of its colours and of its movement.</param>
    protected void Play(ScreenEffect effect, float strength = 1)
    {
        Stop();
        Owner.GetOrAdd<CameraAnimationController>().Play(effect.Movement, strength);
        running = StartRoutine(Fade(effect, strength));
    }

    /// <summary>Leaves no colour behind.</summary>
    public void Stop()
    {
        running?.Stop();
        running = null;
    }

    protected void SetGrading(Texture? lookup, float blend)
    {
        if (Owner.Get<Camera>()?.Grading is not { } grading)
            return;   // none is wanted, or the camera goes with its scene
        grading.Lookup = lookup;
        grading.Blend = blend;
    }

    IEnumerator<Wait> Fade(ScreenEffect effect, float strength)
    {
        var lookup = Assets.Load<Texture>(effect.Grading);
        try
        {
            for (float time = 0; time < effect.SecondsToFade; time += World.Clock.FrameTime)
            {
                SetGrading(lookup, strength * (1 - (time / effect.SecondsToFade)));
                yield return Wait.Frame;
            }
        }
        finally
        {
            SetGrading(null, 0);
        }
    }
}
