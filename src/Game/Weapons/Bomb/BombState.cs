namespace Quorvane.Zandrove.Weapons;

/// <summary>What the bomb's carrier does with it.</summary>
public enum BombState : byte
{
    None = 0,
    Planting = 1,

    /// <summary>It is being taken out.</summary>
    Switching = 2,

    /// <summary>It has just been taken in hand.</summary>
    TryToSwitch = 3,
    Ready = 4,
}
