using Quorvane.Engine;

namespace Quorvane.Zandrove.Look;

/// <summary>
/// The interface's colours, taken from the world's: night blue and warm white from the helmets and walls, yellow from the
/// soldiers' markings, and a pair for each side. Panels are dark and a little transparent, so that they read over bright
/// streets.
/// </summary>
public static class Colors
{
    /// <summary>Behind whole screens.</summary>
    public static Color Night { get; } = Color.Hex(0x0D1722);

    /// <summary>Panels over the world; what lies behind shines through a little.</summary>
    public static Color Panel { get; } = Color.Hex(0x101D2A, 0.84f);

    /// <summary>Small panels while playing: enough for text, and an opponent behind one can still be seen.</summary>
    public static Color HudPanel { get; } = Color.Hex(0x101D2A, 0.74f);

    /// <summary>Dialogs and menus that lie over other panels.</summary>
    public static Color Dialog { get; } = Color.Hex(0x263B4E);

    /// <summary>Panels on panels, rows and fields.</summary>
    public static Color Raised { get; } = Color.Hex(0xCFE3F2, 0.09f);

    /// <summary>Raised things that are chosen.</summary>
    public static Color Chosen { get; } = Color.Hex(0xCFE3F2, 0.22f);

    /// <summary>What text fields and bars are cut into.</summary>
    public static Color Sunken { get; } = Color.Hex(0x050B11, 0.5f);

    public static Color Line { get; } = Color.Hex(0xCFE3F2, 0.16f);

    public static Color Text { get; } = Color.Hex(0xF5F2EA);

    /// <summary>Letters on <see cref="Text"/>: what is chosen among words is dark on it.</summary>
    public static Color OnText { get; } = Color.Hex(0x13202C);

    /// <summary>Sentences in dialogs, and tabs that aren't open.</summary>
    public static Color TextCalm { get; } = Color.Hex(0xD3DCE3);

    /// <summary>Labels and explanations.</summary>
    public static Color TextSoft { get; } = Color.Hex(0xB4C2CD);

    /// <summary>Hints, and what can't be used now.</summary>
    public static Color TextFaint { get; } = Color.Hex(0x7D8E9B);

    /// <summary>The one thing on a screen that the player most likely wants to do, and what was earned.</summary>
    public static Color Accent { get; } = Color.Hex(0xF6BE3B);

    /// <summary>Text on the accent colour.</summary>
    public static Color OnAccent { get; } = Color.Hex(0x1B1504);

    public static Color Good { get; } = Color.Hex(0x5FD68A);

    /// <summary>Grounds and marks. Text in it can hardly be read on a panel: take <see cref="DangerText"/>.</summary>
    public static Color Danger { get; } = Color.Hex(0xE24B3B);

    public static Color DangerText { get; } = Color.Hex(0xFF9184);

    public static Color Shadow { get; } = Color.Hex(0x04090E, 0.55f);

    /// <summary>What is always there while playing and grows out of an edge of the screen; also what must be read at once.</summary>
    public static Color Dock { get; } = Color.Hex(0x0D1722, 0.9f);

    /// <summary>Screens that open over a match: the fight behind them can still be guessed.</summary>
    public static Color Screen { get; } = Color.Hex(0x0D1722, 0.93f);

    /// <summary>The ground of what is the player's own; an outline in <see cref="Accent"/> belongs to it.</summary>
    public static Color Own { get; } = Color.Hex(0xF6BE3B, 0.16f);

    /// <summary>Cards that lie side by side, each with one thing on it.</summary>
    public static Color Card { get; } = Color.Hex(0x1B2A38);

    /// <summary>A card under the pointer.</summary>
    public static Color CardPointed { get; } = Color.Hex(0x2E4254);

    /// <summary>The open one among tabs.</summary>
    public static Color Tab { get; } = Color.Hex(0x3C5165);

    /// <summary>Columns of places and tabs that stand over the world all the time.</summary>
    public static Color Sidebar { get; } = Color.Hex(0x0D1722, 0.96f);

    /// <summary>
    /// Darkens the world for what is read over it: 72 % behind dialogs, 80 to 88 % behind grids. Take another opacity with
    /// <see cref="Color.WithAlpha"/>.
    /// </summary>
    public static Color Shade { get; } = Color.Hex(0x091018, 0.72f);

    /// <summary>Packs of gold and coins.</summary>
    public static Color Money { get; } = Color.Hex(0x6E5019);

    public static Color MoneyPointed { get; } = Color.Hex(0x9A6F1E);

    /// <summary>Behind a bar that isn't full.</summary>
    public static Color Gauge { get; } = Color.Hex(0xCFE3F2, 0.18f);

    public static SideColors Ct { get; } = new(Color.Hex(0x1D6C88), Color.Hex(0x58D0E2), Color.Hex(0x1A5F78));

    public static SideColors Tr { get; } = new(Color.Hex(0xB34C2A), Color.Hex(0xFF9062), Color.Hex(0xA34526));
}

/// <summary>A side's colours.</summary>
/// <param name="Deep">For areas, with light text on them.</param>
/// <param name="Light">For names and icons on dark ground.</param>
/// <param name="Wide">For large areas, under facets.</param>
public sealed record SideColors(Color Deep, Color Light, Color Wide);
