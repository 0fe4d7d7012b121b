namespace Quorvane.Zandrove.Weapons;

/// <summary>Plays the sounds of a weapon's clips, and shows and hides parts in them.</summary>
public sealed class WeaponAnimationEventController : Controller
{
    /// <summary>Copies of other players may go back a little between two frames. Share of a clip.</summary>
    const float Jitter = 0.1f;

    /// <summary>A clip that is seen for the first time no later than this has just begun. Seconds.</summary>
    const float JustBegun = 0.1f;

    WeaponSoundController sounds = null!;
    WeaponMap map = null!;
    WeaponAnimationClip? clip;
    float lastTime;

    public override void Setup(WeaponAssets assets)
    {
        base.Setup(assets);
        sounds = this.GetRequiredComponent<WeaponSoundController>();
        map = this.GetRequiredComponent<WeaponMap>();
    }

    /// <summary>Each frame while the clip runs. What lies after the last frame's time, up to this one's, sounds now.</summary>
    /// <param name="time">In turns of the clip.</param>
    /// <param name="deltaTime">Seconds since the frame before, which tell what a clip that has just begun includes.</param>
    public void ProcessClip(WeaponAnimationClip playing, float time, float deltaTime)
    {
        float from = lastTime;
        if (playing != clip || time < lastTime - Jitter)
        {
            // Whoever sees the clip only from its middle on hears only the rest of it.
            clip = playing;
            from = time * playing.Seconds <= Math.Max(deltaTime, JustBegun) ? -1 : time - (deltaTime / playing.Seconds);
        }

        lastTime = Math.Max(from, time);
        foreach (AnimationEventMarker marker in playing.Events)
        {
            if (marker.Time > from && marker.Time <= time)
                RaiseEvent(marker.EventType);
        }

        foreach (AnimationPartToggle toggle in playing.PartToggles)
            SetPart(toggle, time >= toggle.StartTime && time <= toggle.EndTime);
    }

    public void RaiseEvent(ReloadAnimationEvent happened) => sounds.PlayEvent(happened);

    /// <summary>Puts all parts back, however far the clip has come.</summary>
    public void EndClip()
    {
        if (clip == null)
            return;
        foreach (AnimationPartToggle toggle in clip.PartToggles)
            SetPart(toggle, false);
        clip = null;
        lastTime = 0;
    }

    void SetPart(in AnimationPartToggle toggle, bool isInside)
    {
        bool active = isInside == (toggle.Action == PartToggleAction.Enable);
        if (map.GetPart(toggle.Part) is { } part && part.Active != active)
            part.Active = active;
    }
}
