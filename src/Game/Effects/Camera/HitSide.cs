namespace Quorvane.Zandrove.Effects;

/// <summary>Where a shot came from, as the player who was hit looks.</summary>
public enum HitSide
{
    Front = 0,
    Right = 1,
    Back = 2,
    Left = 3,
}
