using Quorvane.Data;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Inventory;

/// <summary>A medal that players wear beside their names.</summary>
/// <param name="Id">The item's number in the services' catalogue.</param>
/// <param name="Picture">A file of <c>assets/pictures/items</c>, without its ending.</param>
public sealed record BadgeDefinition([property: AtLeast(1)] int Id, [property: NotEmpty] string Picture)
{
    public Sprite Sprite => Assets.Load<PictureSprite>($"pictures/items/{Picture}.png");
}
