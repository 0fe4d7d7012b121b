namespace Quorvane.Zandrove.Weapons;

/// <summary>What a gun is busy with.</summary>
public enum GunState : byte
{
    Reloading = 0,

    /// <summary>A reload waits until the last shot is far enough back.</summary>
    PreReload = 1,

    /// <summary>It is being taken out.</summary>
    Switching = 2,

    /// <summary>It has just been taken in hand.</summary>
    TryToSwitch = 3,
    Ready = 4,
}
