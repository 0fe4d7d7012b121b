namespace Quorvane.Zandrove.Weapons;

/// <summary>What a knife is busy with; the numbers are those of <see cref="GunState"/>.</summary>
public enum KnifeState
{
    None = 0,
    Switching = 2,
    TryToSwitch = 3,
    Ready = 4,
}
