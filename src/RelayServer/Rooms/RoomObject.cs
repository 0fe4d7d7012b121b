namespace Quorvane.RelayServer;

/// <summary>A living object of a room.</summary>
/// <param name="Character">Its template if it stands for its player, or null.</param>
/// <param name="Creation">The message that created it, without its running number, for those who join later.</param>
sealed record RoomObject(Member Creator, int ViewId, string? Character, byte[] Creation)
{
    /// <summary>Stamp of its newest state update. Older ones are late.</summary>
    public double LastStreamTime { get; set; }
}
