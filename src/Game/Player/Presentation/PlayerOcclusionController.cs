using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;

namespace Quorvane.Zandrove.Player;

/// <summary>Whether anything of an object can be seen from the main camera.</summary>
public enum OcclusionState
{
    None = 0,
    Invisible = 1,
    Visible = 2,
}

/// <summary>Tells the other controllers whether anybody could see the player: what is hidden need not be animated.</summary>
public sealed class PlayerOcclusionController : ObjectOccludee
{
    /// <summary>False while the object lies in its pool.</summary>
    public bool IsInitialized => State != OcclusionState.None;

    public override Bounds GetBounds() => throw new NotImplementedException();

    public override ReadOnlySpan<Vector3> GetTestPoints(Vector3 cameraPosition) => throw new NotImplementedException();
}
