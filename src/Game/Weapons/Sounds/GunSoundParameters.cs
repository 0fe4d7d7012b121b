namespace Quorvane.Zandrove.Weapons;

/// <summary>The sounds that only guns have.</summary>
public sealed record GunSoundParameters : WeaponSoundParameters
{
    /// <summary>Usually <c>weapons/{id}/shot</c>, as the next one.</summary>
    public string? FpsShotEvent { get; init; }

    public string? TpsShotEvent { get; init; }

    /// <summary>Cases that fall; only the shooter hears them.</summary>
    public string ShellsEvent { get; init; } = "weapons/shell";

    /// <summary>The trigger of an empty gun; only its carrier hears it.</summary>
    public string EmptyEvent { get; init; } = "handling/empty";

    public string ScopeInEvent { get; init; } = "handling/scope_in";

    public string ScopeOutEvent { get; init; } = "handling/scope_out";
}
