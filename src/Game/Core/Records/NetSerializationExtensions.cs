/*
 * Pairs each record type with the byte count that NetReader.Array multiplies by the announced
 * length, to refuse an array that can't fit. Readers are taken by ref, so position and Failed
 * carry over to the caller.
 */
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove;

/// <summary>Reads arrays of the records that travel inside other records.</summary>
public static class NetSerializationExtensions
{
    public static BulletRecord[] BulletRecords(this ref NetReader reader) => reader.Array<BulletRecord>(BulletRecord.LeastBytes);

    public static SurfaceHit[] SurfaceHits(this ref NetReader reader) => reader.Array<SurfaceHit>(SurfaceHit.Bytes);

    public static HitboxHit[] HitboxHits(this ref NetReader reader) => reader.Array<HitboxHit>(HitboxHit.LeastBytes);

    public static AnimatorTransition[] AnimatorTransitions(this ref NetReader reader) =>
        reader.Array<AnimatorTransition>(AnimatorTransition.LeastBytes);
}
