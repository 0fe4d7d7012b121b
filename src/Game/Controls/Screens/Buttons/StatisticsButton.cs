/*
 * Binds Tab to the press and release handling of HudButton; a screen that opens ends the key's
 * hold, not a finger's.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>Shows the scoreboard while it is held.</summary>
public sealed class StatisticsButton : HudButton
{
    protected override Key? Key => Engine.Key.Tab;

    protected override bool YieldsToScreens => true;

    public static StatisticsButton Add(SceneObject parent) => AddPlace(parent, "Scoreboard", Icons.Table, 1).Add(new StatisticsButton());
}
