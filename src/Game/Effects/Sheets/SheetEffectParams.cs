using System.Numerics;

namespace Quorvane.Zandrove.Effects;

/// <summary>Effects that are sheets of pictures. All sheets lie in one atlas and have as many rows and columns.</summary>
[DataIn("data/emitters/sheets.json")]
public sealed record SheetEffectParams
{
    [NotEmpty]
    public required string Atlas { get; init; }

    /// <summary>Sheets beside each other, and one above the other.</summary>
    [Between(1, 8)]
    public required int AtlasSize { get; init; }

    [Between(1, 32)]
    public required int Rows { get; init; }

    [Between(1, 32)]
    public required int Columns { get; init; }

    public required Dictionary<string, SheetPart[]> Effects { get; init; }
}

/// <summary>One upright rectangle of an effect, which turns to whoever looks.</summary>
public sealed record SheetPart
{
    /// <summary>Counted in the atlas row by row, from the upper left.</summary>
    public required int Sheet { get; init; }

    /// <summary>Seconds for all pictures.</summary>
    [Between(0.1, 60)]
    public required float Duration { get; init; }

    /// <summary>Metres.</summary>
    public required Vector2 Size { get; init; }

    /// <summary>Of the lower edge, in metres above the effect's place.</summary>
    public float Height { get; init; }
}
