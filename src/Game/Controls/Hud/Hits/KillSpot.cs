using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// Where somebody has just fallen to the player's shot. Names and marks of others rest there for a moment: one read them as the name of the victim.
/// </summary>
sealed class KillSpot : Component, HitListener
{
    const float SecondsOfRest = 0.5f;

    /// <summary>Of whoever fell, above their feet, in metres; and half of what belongs to them in the picture, in canvas units: the mark of a kill has room there.</summary>
    const float Middle = 1, HalfWidth = 130, HalfHeight = 150;

    Vector3 place;
    double restsUntil;

    public override void OnCreated() => HitManager.Instance.AddListener(this);

    public override void OnDestroyed()
    {
        if (HitManager.IsCreated)
            HitManager.Instance.RemoveListener(this);
    }

    public void OnHitEvent(HitEventArgs hit)
    {
        if (!hit.Victim.IsDead() || hit.Shooter.ActorNumber != PlayerControls.Instance?.Player?.OwnerId || RagdollManager.Instance.GetActive(hit.Victim.ActorNumber) is not { } fallen)
            return;
        place = fallen.Transform.Position + new Vector3(0, Middle, 0);
        restsUntil = World.Clock.Time + SecondsOfRest;
    }

    /// <param name="seen">In parts of the picture from its lower left corner.</param>
    /// <param name="picture">Its size in canvas units.</param>
    public bool Covers(Vector2 seen, Vector2 picture)
    {
        if (World.Clock.Time >= restsUntil || !InPicture.TryFind(place, out Vector2 middle, out _))
            return false;
        Vector2 beside = (seen - middle) * picture;
        return MathF.Abs(beside.X) < HalfWidth && MathF.Abs(beside.Y) < HalfHeight;
    }
}
