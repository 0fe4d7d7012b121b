/*
 * Pins the byte layout that NetWriter and NetReader share and that NetRecord uses for whole
 * records. Expected bytes are written as hex, so a change of field order, width or byte order
 * fails here even if writing and reading still agree with each other. The later tests feed damaged
 * or oversized input and expect a refusal instead of a half-filled record.
 */
using System.Numerics;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Core;

public class RecordEncodingTests
{
    /// <summary>
    /// The first byte chooses the form. Up to 240 it is the value itself; F1 to F8 give 240 + 256 *
    /// (first - 241) + second, so F13C is 240 + 60 = 300. F9 adds two bytes, high one first, to
    /// 2288: 0A98 is 2712, which makes 5000. FA and FB are followed by three and four plain bytes,
    /// low one first. A negative number is treated as unsigned and so takes the longest form.
    /// </summary>
    [Theory]
    [InlineData(0, "00")]
    [InlineData(240, "F0")]
    [InlineData(241, "F101")]
    [InlineData(300, "F13C")]
    [InlineData(2287, "F8FF")]
    [InlineData(2288, "F90000")]
    [InlineData(5000, "F90A98")]
    [InlineData(67823, "F9FFFF")]
    [InlineData(67824, "FAF00801")]
    [InlineData(16777215, "FAFFFFFF")]
    [InlineData(16777216, "FB00000001")]
    [InlineData(-1, "FBFFFFFFFF")]
    public void Packed_numbers_take_the_bytes_that_others_expect(int value, string hex)
    {
        var writer = new NetWriter();
        writer.Packed(value);
        Assert.Equal(hex, Convert.ToHexString(writer.Written));
        var reader = new NetReader(writer.Written);
        Assert.Equal((value, 0, false), (reader.Packed(), reader.Remaining, reader.Failed));
    }

    [Fact]
    public void A_record_is_its_fields_one_after_the_other()
    {
        var bullet = new BulletRecord
        {
            StartPoint = new Vector3(1, 0, 0),
            EndPoint = new Vector3(0, -2, 0),
            SurfaceHits = [new SurfaceHit(new Vector3(0, 0, 0.5f), Vector3.UnitY, SurfaceType.Concrete)],
            Recoil = new RecoilSample(new Vector2(1, 0), 0.5f, 3, 0),
        };
        byte[] bytes = NetRecord.ToBytes(bullet);
        // Floats take four bytes, low one first. The array starts with its count in two bytes,
        // 0100 for one hit, and the surface type is a four-byte number.
        Assert.Equal(
            "0000803F" + "00000000" + "00000000" +
            "00000000" + "000000C0" + "00000000" +
            "0100" + "00000000" + "00000000" + "0000003F" + "00000000" + "0000803F" + "00000000" + "08000000" +
            "0000803F" + "00000000" + "0000003F" + "00004040" + "00000000",
            Convert.ToHexString(bytes));
        Assert.True(NetRecord.TryRead(bytes, out BulletRecord? copy));
        Assert.Equal((bullet.EndPoint, bullet.SurfaceHits[0], bullet.Recoil), (copy.EndPoint, copy.SurfaceHits[0], copy.Recoil));

        var hit = new HitboxHit(Vector3.One, Vector3.UnitX, 2, 300, 50, BoneId.Spine1, true);
        byte[] hitBytes = NetRecord.ToBytes(hit);
        Assert.Equal("0000803F000000000000000000000040F13C000048420200000001", Convert.ToHexString(hitBytes));
        Assert.True(NetRecord.TryRead(hitBytes, out HitboxHit copiedHit));
        // Origin is not among the bytes, so the copy comes back with a default one.
        Assert.Equal(hit with { Origin = default }, copiedHit);

        // The length in front of a text counts UTF-8 bytes, not characters: this single letter
        // takes two.
        Assert.Equal("0200D0B60000803F00000000", Convert.ToHexString(NetRecord.ToBytes(new AnimatorTransition("ж", 1, 0))));
        Assert.Equal("0100010001", Convert.ToHexString(NetRecord.ToBytes(new WeaponInput(true, false, true, false, true))));
        Assert.Equal(24, NetRecord.ToBytes(new PoseRecord()).Length);
        Assert.Equal(36, NetRecord.ToBytes(new TransformRecord()).Length);
    }

    /// <summary>
    /// 0000C07F is the float NaN, and 63 in hex is 99, which is no SurfaceType.
    /// </summary>
    [Theory]
    [InlineData("cut short", "0000803F0000")]
    [InlineData("not a number", "0000C07F00000000000000000000000000000000000000000000000008000000")]
    [InlineData("unknown surface", "00000000000000000000000000000000000000000000000063000000")]
    public void Wrong_bytes_give_no_record(string fault, string hex) =>
        Assert.False(NetRecord.TryRead(Convert.FromHexString(hex), out SurfaceHit _), fault);

    /// <summary>Guns of others point at what the first one met.</summary>
    [Fact]
    public void A_shot_without_a_bullet_is_none() => Assert.False(NetRecord.TryRead(NetRecord.ToBytes(new GunShotRecord { Time = 1 }), out GunShotRecord? _));

    /// <summary>257 is 1 with a second byte.</summary>
    [Theory]
    [InlineData(1, false)]
    [InlineData(257, true)]
    [InlineData(-1, true)]
    public void A_number_stands_for_a_value_only_as_a_whole(int number, bool fails)
    {
        // A reader that looked at the lowest byte alone would take 257 for 1 and return Planting.
        var reader = new NetReader(BitConverter.GetBytes(number));
        BombState state = reader.Enum<BombState>();
        Assert.Equal((fails, fails ? BombState.None : BombState.Planting), (reader.Failed, state));
    }

    [Fact]
    public void A_count_that_cannot_fit_is_refused_before_room_is_made()
    {
        byte[] bytes = new byte[60];
        // Bytes 24 and 25 follow the two vectors and hold the count of surface hits, here 65535.
        // At 28 bytes a hit that would need about 1.8 MB, far above the limit asserted below.
        bytes[24] = bytes[25] = 0xFF;
        long before = GC.GetAllocatedBytesForCurrentThread();
        Assert.False(NetRecord.TryRead(bytes, out BulletRecord? _));
        Assert.True(GC.GetAllocatedBytesForCurrentThread() - before < 10_000);

        var writer = new NetWriter();
        // 65,535 is the highest count that two bytes can hold.
        Assert.Throws<ArgumentException>(() => writer.Array(new WeaponInput[65_536]));
        Assert.Throws<ArgumentException>(() => writer.Text(new string('x', 32_768)));
    }
}
