/*
 * Lists the weapons with the most kills, knives left out. Add makes a fixed number of rows, 12 in
 * two columns or 5 in one, and Refresh sorts, binds the best to them and hides rows without a
 * weapon.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Profile;

/// <summary>The weapons that the player has done most with.</summary>
public sealed class WeaponsStatsView : View
{
    const float RowHeight = 56;
    const float Gap = 6;

    WeaponStatsView[] rows = [];

    public static WeaponsStatsView Add(SceneObject parent, bool isNarrow)
    {
        const float columnGap = 12;
        int columns = isNarrow ? 1 : 2, count = isNarrow ? 5 : 12;
        SceneObject item = parent.AddElement("Weapons", Rectangle.Fill(new Edges(0, 0, 0, isNarrow ? 374 : 304)));
        var rows = new WeaponStatsView[count];
        for (int i = 0; i < count; i++)
        {
            float top = i / columns * (RowHeight + Gap), half = columnGap / 2;
            Rectangle place = columns == 1 ? Rectangle.Along(Side.Top, RowHeight, top)
                : Rectangle.Between(new(i % 2 / 2f, 1), new((i % 2 / 2f) + 0.5f, 1), new Edges(i % 2 * half, -top - RowHeight, (1 - (i % 2)) * half, top));
            rows[i] = WeaponStatsView.Add(item, place);
        }

        return item.Add(new WeaponsStatsView { rows = rows });
    }

    /// <summary>Weapons with the same number stay in the order of the shop.</summary>
    public void Refresh()
    {
        WeaponId[] best = [.. WeaponResources.AllWeaponIds.Where(static weapon => !weapon.IsKnife()).OrderByDescending(PlayerStats.WeaponKills).Take(rows.Length)];
        // At least 1, so that a player without kills gets empty bars and no division by zero. With
        // 40 kills at the top, 10 fill a quarter.
        float most = Math.Max(1, PlayerStats.WeaponKills(best[0]));
        for (int i = 0; i < rows.Length; i++)
        {
            rows[i].SetVisible(i < best.Length);
            if (i < best.Length)
                rows[i].Bind(i, best[i], PlayerStats.WeaponKills(best[i]) / most);
        }
    }
}
