using System.Numerics;

namespace Quorvane.Zandrove.Match.Spawning;

/// <summary>Where a life begins.</summary>
public readonly record struct SpawnPoint(Vector3 Position, Quaternion Rotation);
