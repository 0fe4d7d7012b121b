using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>Looks for what players stand on.</summary>
public static class Raycaster
{
    /// <summary>Parts of players are not ground, nor is what carries only loose things.</summary>
    const int GroundLayers =
        ~((1 << Layers.PlayerHitbox) | (1 << Layers.PlayerBody) | (1 << Layers.HeadProbe) | (1 << Layers.FirstPerson) | (1 << Layers.LooseGround));

    public static bool Raycast(Vector3 origin, Vector3 direction, float maxDistance, out RayHit hit) =>
        World.Current.Physics.CastRay(origin, direction, maxDistance, out hit, GroundLayers);
}
