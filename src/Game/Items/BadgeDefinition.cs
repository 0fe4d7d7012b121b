using Quorvane.Engine;

namespace Quorvane.Zandrove.Inventory;

/// <summary>A medal that players wear beside their names.</summary>
public sealed record BadgeDefinition
{
    /// <summary>The item's number in the services' catalogue.</summary>
    [AtLeast(1)]
    public required int Id { get; init; }

    /// <summary>A file of <c>assets/pictures/items</c>, without its ending.</summary>
    [NotEmpty]
    public required string Picture { get; init; }

    public Sprite Sprite => Assets.Load<PictureSprite>($"pictures/items/{Picture}.png");
}
