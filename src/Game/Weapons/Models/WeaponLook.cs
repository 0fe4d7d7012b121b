using Quorvane.Engine;

namespace Quorvane.Zandrove.Weapons;

/// <summary>A weapon in one piece, with what it is covered with. Null is its own colours.</summary>
public readonly record struct WeaponLook(ModelMesh Mesh, Material? Material);
