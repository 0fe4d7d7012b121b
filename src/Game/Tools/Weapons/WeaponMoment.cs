using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>A weapon in somebody's hands, in the middle of something.</summary>
public sealed record WeaponMoment
{
    /// <summary>The states of the hands' animator begin so; the weapon's name follows.</summary>
    public static readonly System.Collections.Immutable.ImmutableArray<string> Actions =
        ["Idle", "Take", "Shoot", "Reload", "Action", "Finish", "Aim", "Inspect"];

    public required WeaponId Weapon { get; init; }

    /// <summary>0 for the plain weapon.</summary>
    public int SkinId { get; init; }

    public ViewMode View { get; init; } = ViewMode.FPS;

    public Team Side { get; init; } = Team.Ct;

    public string Action { get; init; } = "Idle";

    /// <summary>Share of the action.</summary>
    public float Time { get; init; }

    public override string ToString() => $"{(SkinId == 0 ? Weapon : SkinFile.Load().ById[SkinId].DisplayName)}  {Action} {Time:0.00}";
}
