using Quorvane.Engine;

namespace Quorvane.Zandrove.Controls;

/// <summary>Follows the fingers on the screen, and hands each to the zone on which it came down.</summary>
/// <param name="area">Covers the screen.</param>
public sealed class TouchHandler(Rectangle area)
{
    readonly List<InteractableZone> zones = [];
    readonly List<TrackedTouch> touches = [];
    readonly List<TrackedTouch> newTouches = [];
    int nextId;

    public void AddZone(InteractableZone zone)
    {
        int index = zones.FindIndex(other => other.Priority < zone.Priority);
        zones.Insert(index < 0 ? zones.Count : index, zone);
    }

    /// <summary>Reads this frame's touches. One that begins is always a new one, also when its finger was there a frame ago.</summary>
    public void UpdateTouches()
    {
        newTouches.Clear();
        touches.RemoveAll(static touch => !touch.IsDown);
        foreach (TrackedTouch known in touches)
            known.Phase = TouchPhase.Canceled;   // unless it is still reported
        foreach (Touch touch in area.World.Input.Touches)
        {
            TrackedTouch? tracked = touch.Phase == TouchPhase.Began ? null : Find(touch.Finger);
            if (tracked == null)
            {
                // Buttons and screens get the fingers that come down on them.
                if (touch.Phase != TouchPhase.Began || area.World.Canvases.Find(touch.Position) != null)
                    continue;
                tracked = new TrackedTouch(nextId++, touch.Finger, area, (float)area.World.Clock.Time);
                touches.Add(tracked);
                newTouches.Add(tracked);
            }

            tracked.Position = touch.Position;
            tracked.Phase = touch.Phase;
        }
    }

    /// <summary>Tells the zones of the fingers that they have, then offers them the new ones.</summary>
    public void RouteTouches()
    {
        foreach (InteractableZone zone in zones)
            zone.UpdateHeldTouch();
        foreach (InteractableZone zone in zones)
        {
            if (!zone.IsRunning || zone.IsHeld)
                continue;
            foreach (TrackedTouch touch in newTouches)
            {
                if (touch.IsClaimed || !zone.Accepts(touch))
                    continue;
                zone.Claim(touch);
                break;
            }
        }
    }

    TrackedTouch? Find(int finger)
    {
        for (int i = touches.Count - 1; i >= 0; i--)
        {
            if (touches[i].FingerId == finger)
                return touches[i];
        }

        return null;
    }
}
