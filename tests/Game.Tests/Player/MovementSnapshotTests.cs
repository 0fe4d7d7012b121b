/*
 * Pins the byte layout of a movement snapshot, the refusal of damaged blocks and the blending of
 * two snapshots. The tests share `Jumping`, whose jump begins at 10 between the times 9.9 and
 * 10.1, and must not change it.
 */
using System.Numerics;
using Quorvane.Zandrove.Player;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player;

public sealed class MovementSnapshotTests
{
    /// <summary>
    /// Three vectors of 12 bytes each come before the state; four more bytes separate it from the
    /// event count.
    /// </summary>
    const int StateOffset = 36;
    const int CountOffset = 41;

    static readonly MovementSnapshot Jumping = new()
    {
        Time = 10.1f,
        Position = new Vector3(1, 2, 3),
        EulerAngles = new Vector3(0, 10, 0),
        Velocity = new Vector3(4, 5, 6),
        StateType = MovementStateType.Jump,
        StateEnterTime = 10,
        Samples = [new(MovementEventKind.Jumped, 10, 0), new(MovementEventKind.Landed, 10.05f, 0.3f)],
    };

    [Fact]
    public void A_block_has_few_bytes_in_a_fixed_order()
    {
        byte[] bytes = NetRecord.ToBytes(Jumping);
        // 42 bytes up to and including the count, then 9 for each of the two samples: 60.
        Assert.Equal(42 + (2 * 9), bytes.Length);
        Assert.Equal((1f, 10f, 4f), (BitConverter.ToSingle(bytes, 0), BitConverter.ToSingle(bytes, 16), BitConverter.ToSingle(bytes, 24)));
        Assert.Equal((1, 2), (bytes[StateOffset], bytes[CountOffset]));

        Assert.True(NetRecord.TryRead(bytes, out MovementSnapshot? read));
        Assert.Equal(bytes, NetRecord.ToBytes(read));
    }

    [Theory]
    [InlineData(StateOffset, 0)]      // no such state
    [InlineData(StateOffset, 5)]
    [InlineData(CountOffset, 3)]      // more events than there are bytes
    [InlineData(CountOffset, 255)]
    [InlineData(3, 0x7F)]             // a position that is no number
    public void A_damaged_block_is_refused(int place, byte value)
    {
        byte[] bytes = NetRecord.ToBytes(Jumping);
        bytes[place] = value;
        // The first float is 1, whose top bytes are 0x3F and 0x80. Changing just the top one to
        // 0x7F would give infinity; 0xC0 below it makes NaN.
        if (place == 3)
            bytes[2] = 0xC0;
        Assert.False(NetRecord.TryRead<MovementSnapshot>(bytes, out _));
    }

    [Theory]
    [InlineData(0.25f, MovementStateType.Walk, 355)]
    [InlineData(0.75f, MovementStateType.Jump, 365)]
    public void A_copy_jumps_when_its_owner_did(float progress, MovementStateType state, float yaw)
    {
        var walking = new MovementSnapshot { Time = 9.9f, EulerAngles = new Vector3(0, 350, 0) };
        // Progress 0.25 means time 9.95, before the jump at 10; 0.75 means 10.05, after it. The
        // yaw takes the short way of 20 degrees from 350 to 10 and is not wrapped, hence 355 and
        // 365.
        MovementSnapshot between = new MovementInterpolator().Interpolate(walking, Jumping, progress);
        Assert.Equal(state, between.StateType);
        Assert.Equal(yaw, between.EulerAngles.Y, 0.01f);
        Assert.Same(Jumping.Samples, between.Samples);
    }
}
