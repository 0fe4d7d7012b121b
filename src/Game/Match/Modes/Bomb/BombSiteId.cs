/*
 * Tells bomb sites apart; the HUD shows the member names as text.
 */
namespace Quorvane.Zandrove.Match;

public enum BombSiteId : byte
{
    A = 0,
    B = 1,
}
