using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Settings;

/// <summary>The rows of a settings tab, below each other. Beside them the player's soldier, or the match, stays in sight.</summary>
static class SettingsColumn
{
    /// <summary>Of a row where many have to find room.</summary>
    public const float LowRow = 56;

    public static SceneObject Add(SceneObject tab, float spacing = 6)
    {
        SceneObject column = tab.AddElement("Rows", Rectangle.At(Corner.TopLeft, Space.MenuLeft, Space.MenuTop, Space.MenuColumn, 0));
        column.Get<Rectangle>()!.FitHeight = true;
        column.Add(new VerticalLayout { Spacing = spacing });
        return column;
    }

    public static Toggle AddSwitch(this SceneObject column, string name, Func<string> caption, float height = 64) =>
        column.AddSetting(name, caption, 64, height).AddToggle("Field", Rectangle.Fill());
}
