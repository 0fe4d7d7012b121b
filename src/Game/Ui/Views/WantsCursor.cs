using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>
/// On every screen and dialog that is used with the pointer: while one of them is shown, the mouse is free and no player obeys the
/// keys.
/// </summary>
public sealed class WantsCursor : Component
{
    static readonly Slot<HashSet<WantsCursor>> Shown = new(static () => []);

    public static bool IsAnyShown => Shown.Value!.Count > 0;

    public override void OnEnabled() => Shown.Value!.Add(this);

    public override void OnDisabled() => Shown.Value!.Remove(this);
}
