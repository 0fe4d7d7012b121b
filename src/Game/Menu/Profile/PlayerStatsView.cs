using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Profile;

/// <summary>What the player has done: all in all, and with each weapon.</summary>
public sealed class PlayerStatsView : View
{
    public required PlayerGeneralStatsView GeneralStatsView { get; init; }

    public required WeaponsStatsView WeaponsStatsView { get; init; }

    /// <param name="isNarrow">Everything stands in one column.</param>
    public static PlayerStatsView Add(SceneObject parent, Rectangle place, bool isNarrow)
    {
        SceneObject item = parent.AddElement("Statistics", place);
        return item.Add(new PlayerStatsView
        {
            GeneralStatsView = PlayerGeneralStatsView.Add(item, isNarrow),
            WeaponsStatsView = WeaponsStatsView.Add(item, isNarrow),
        });
    }

    public void Refresh()
    {
        GeneralStatsView.Refresh();
        WeaponsStatsView.Refresh();
    }
}
