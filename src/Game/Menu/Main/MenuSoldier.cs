using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Menu;

/// <summary>Somebody who stands in the menu's world.</summary>
/// <param name="Model">A file of <c>assets/models/characters</c>.</param>
/// <param name="Clip">How they stand: a clip of <c>menu.glb</c>.</param>
/// <param name="Skin">The skin of the weapon; 0 for the plain one.</param>
/// <param name="Glass">How well a soldier of glass is seen, up to 1: somebody who isn't there yet. 0 for one of flesh and blood.</param>
public readonly record struct MenuSoldier(string Model, string Clip, WeaponId Weapon, int Skin = 0, float Glass = 0);
