namespace Quorvane.Zandrove;

public static class Tags
{
    /// <summary>Name and tag of the capsule around a player that a bullet's ray meets before the hitboxes.</summary>
    public const string HitTrigger = "HitTrigger";
}
