/*
 * Reads an array of hits, each at least HitboxHit.LeastBytes long.
 */
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove;

public static partial class NetSerializationExtensions
{
    public static HitboxHit[] HitboxHits(this ref NetReader reader) => reader.Array<HitboxHit>(HitboxHit.LeastBytes);
}
