using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>The red dot of a sight, and a little darkness around the view while the eye is close to it.</summary>
sealed class CollimatorOverlay : View
{
    const float Darkness = 0.3f;

    Image surround = null!;
    Image point = null!;

    public static CollimatorOverlay Add(SceneObject parent)
    {
        SceneObject root = parent.AddElement("Collimator", Rectangle.Fill());
        root.Active = false;
        return root.Add(new CollimatorOverlay
        {
            surround = root.AddImage("Surround", Rectangle.Fill(), Shades.Vignette),
            point = root.AddImage("Point", Rectangle.At(Corner.Center, 0, 0, 24, 24), HudPictures.SightPoint),
        });
    }

    /// <param name="progress">From 0 to 1: how near the sight is to the eye.</param>
    public void ShowSight(AimState state, float progress)
    {
        if (state == AimState.AimingReload)
            return;   // the hands are down for a moment, and everything stays as it was
        float part = state == AimState.Aiming ? 1 : Motion.Move(progress);
        surround.Color = Color.Black.WithAlpha(part * Darkness);
        point.Color = Colors.Danger.WithAlpha(part);
    }
}
