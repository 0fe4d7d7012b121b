namespace Quorvane.Zandrove.Weapons;

/// <summary>A knife has no sounds but those of taking and handling it.</summary>
public sealed class KnifeSoundController : WeaponSoundController;
