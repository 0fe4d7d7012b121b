using Quorvane.Engine;
using Quorvane.Zandrove.Effects;

namespace Quorvane.Zandrove.Inventory;

/// <summary>A kit of music for the moments of a round.</summary>
public sealed record SoundDefinition
{
    /// <summary>The item's number in the services' catalogue.</summary>
    [AtLeast(1)]
    public required int Id { get; init; }

    /// <summary>A folder of <c>assets/sounds/music</c>.</summary>
    [NotEmpty]
    public required string Name { get; init; }

    [NotEmpty]
    public required string Author { get; init; }

    public Sprite PreviewImage => Assets.Load<PictureSprite>(PicturePath);

    internal string PicturePath => $"pictures/items/Sound{Name}.png";

    /// <summary>The name of the clip, or null for a moment that no kit has music for.</summary>
    public string? ClipOf(RoundMusicKind kind) => kind switch
    {
        RoundMusicKind.WinCT => $"music/{Name}/win_ct",
        RoundMusicKind.WinTR => $"music/{Name}/win_tr",
        RoundMusicKind.BombPlantedCt => $"music/{Name}/planted_ct",
        RoundMusicKind.BombPlantedTr => $"music/{Name}/planted_tr",
        _ => null,
    };
}
