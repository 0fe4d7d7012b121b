namespace Quorvane.Vorn;

/// <summary>What the flags of an owned item say: one of these, never two at once.</summary>
public static class ItemStateFlags
{
    public const int None = 0;

    /// <summary>The player wears it.</summary>
    public const int Equipped = 1;

    /// <summary>The player hasn't looked at it yet.</summary>
    public const int New = 2;

    public static bool IsEquipped(int flags) => flags == Equipped;

    public static bool IsNew(int flags) => flags == New;
}
