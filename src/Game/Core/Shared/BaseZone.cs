using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>
/// A box of the level: its object's place and scale at creation. Spawn zones, buy zones and bomb sites are made of it.
/// </summary>
public abstract class BaseZone : Component
{
    public Bounds ZoneBounds { get; private set; }

    /// <summary>True inside and on the surface.</summary>
    public bool Contains(Vector3 point) => ZoneBounds.Contains(point);

    public override void OnCreated() => ZoneBounds = Bounds.FromCentre(Transform.Position, Transform.LocalScale);
}
