/*
 * The numbers travel in DefuseKitSnapshot, so both ends must agree on them.
 */
namespace Quorvane.Zandrove.Weapons;

public enum DefuseKitState : byte
{
    None = 0,
    Defusing = 1,
}
