using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>The bomb on the ground: attackers always know where it lies, defenders when one of them sees it.</summary>
sealed class DefuseBombDrawer : IRadarItemDrawer
{
    public WeaponId DrawnWeapon => WeaponId.Bomb;

    public bool ShouldDraw(PlayerController viewer, bool spotted) => viewer.Team == Team.Tr || spotted;

    public Sprite GetSprite(PlayerController viewer, bool spotted) => RadarMarks.Bomb;

    public Color GetColor(PlayerController viewer, bool spotted) => viewer.Team.Colors().Light;
}
