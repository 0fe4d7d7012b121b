using Quorvane.Engine;

namespace Quorvane.Zandrove.Weapons;

/// <summary>Plays the sounds of a weapon's clips, shows and hides parts in them, and lets empty magazines fall.</summary>
public sealed class WeaponAnimationEventController : Controller
{
    readonly ClipProgress progress = new();
    WeaponSoundController sounds = null!;
    WeaponMap map = null!;
    WeaponAnimationClip? clip;
    MagazineController? magazine;

    public override void Setup(WeaponAssets assets)
    {
        base.Setup(assets);
        sounds = this.GetRequiredComponent<WeaponSoundController>();
        map = this.GetRequiredComponent<WeaponMap>();
    }

    /// <summary>Each frame while the clip runs.</summary>
    /// <param name="time">In turns of the clip.</param>
    /// <param name="deltaTime">Seconds since the frame before.</param>
    public void ProcessClip(WeaponAnimationClip playing, float time, float deltaTime)
    {
        ArgumentNullException.ThrowIfNull(playing);
        if (clip != playing)
        {
            EndClip();
            clip = playing;
        }

        float from = progress.Advance(time, deltaTime / playing.Seconds);
        foreach (AnimationEventMarker marker in playing.Events)
        {
            if (marker.Time > from && marker.Time <= time)
                RaiseEvent(marker.EventType);
        }

        foreach (AnimationPartToggle toggle in playing.PartToggles)
            SetPart(toggle, time >= toggle.StartTime && time <= toggle.EndTime);
    }

    public void RaiseEvent(ReloadAnimationEvent happened)
    {
        sounds.PlayEvent(happened);
        if (happened == ReloadAnimationEvent.MagazineOut && map.GetPart(WeaponPart.Magazine1) is { ActiveInHierarchy: true } part && part.Get<MeshRenderer>() is { Enabled: true })
        {
            magazine = MagazineController.Take(part, IsFirstPerson ? Layers.FirstPerson : Layers.Default);
        }
        else if (happened == ReloadAnimationEvent.MagazineThrow)
        {
            magazine?.Throw();
            magazine = null;
        }
    }

    /// <summary>Puts all parts back, however far the clip has come.</summary>
    public void EndClip()
    {
        if (magazine.Exists())
            World.Destroy(magazine.Owner);   // the reload ended before it was let go
        magazine = null;
        if (clip == null)
            return;
        foreach (AnimationPartToggle toggle in clip.PartToggles)
            SetPart(toggle, false);
        clip = null;
        progress.Reset();
    }

    void SetPart(in AnimationPartToggle toggle, bool isInside)
    {
        bool active = isInside == (toggle.Action == PartToggleAction.Enable);
        if (map.GetPart(toggle.Part) is { } part && part.Active != active)
            part.Active = active;
    }
}
