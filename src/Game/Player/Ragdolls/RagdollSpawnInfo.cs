using System.Numerics;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>Who falls, and in which pose.</summary>
/// <param name="PlayerId">Actor number.</param>
/// <param name="BipedMap">The character, in the pose in which the body begins to fall.</param>
/// <param name="IsOwnVictim">This client's player has killed them.</param>
/// <param name="Gun">What they hold.</param>
public readonly record struct RagdollSpawnInfo(
    int PlayerId, Team Team, string CharacterKey, BipedMap BipedMap, Vector3 Velocity, bool IsOwnVictim = false, WeaponController? Gun = null);
