using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Where a level stands, how large it is, and on which layer those of its parts are that name none.</summary>
readonly record struct LevelPlace(Vector3 Position, Quaternion Rotation, Vector3 Scale, int Layer);
