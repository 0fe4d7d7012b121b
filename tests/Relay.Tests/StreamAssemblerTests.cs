using Xunit;

namespace Quorvane.Relay.Tests;

public class StreamAssemblerTests
{
    /// <summary>Each life brings new objects, which take over what the ones before have left.</summary>
    [Fact]
    public void The_next_object_hears_nothing_of_the_one_before()
    {
        var assembler = new StreamAssembler();
        Assert.False(assembler.Add(9, StreamAssembler.Header(0, 2), new byte[StreamAssembler.PartBytes], out _));
        assembler.Clear();
        Assert.False(assembler.Add(9, StreamAssembler.Header(1, 2), [1], out _));   // the first part was of the other
        Assert.True(assembler.Add(10, StreamAssembler.Header(0, 1), [2, 3], out ReadOnlySpan<byte> whole));
        Assert.Equal<byte>([2, 3], whole.ToArray());
    }
}
