using System.Globalization;
using System.Runtime.InteropServices;
using Xunit;

namespace Quorvane.Engine.Tests.Drawing;

[Collection("Window")]
public class DriverMemoryTests
{
    const int PictureBytes = 8 << 20;

    /// <summary>The system hands out each page when it is written to first: two thousand of them made a long frame.</summary>
    [Fact]
    public unsafe void A_large_picture_finds_memory_that_has_been_written_to()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Other systems draw with a graphics card.");
        using var window = new GameWindow("test", 64, 64, visible: false);   // tells the C library how to keep memory
        using var test = new TestWorld(new WorldOptions { RealTime = TimeProvider.System });
        using var memory = new DriverMemory();
        Assert.True(Patience.Until(() => memory.Find(PictureBytes, test.World.Background)));
        memory.HandOver(PictureBytes);

        void* taken = NativeMemory.AlignedAlloc(PictureBytes, 64);
        int before = PagesHandedOut();
        new Span<byte>(taken, PictureBytes).Fill(1);
        int found = PagesHandedOut() - before;
        NativeMemory.AlignedFree(taken);
        Assert.InRange(found, 0, PictureBytes / 4096 / 20);
    }

    /// <summary>To this thread, since it began.</summary>
    static int PagesHandedOut()
    {
        string about = File.ReadAllText("/proc/thread-self/stat");
        return int.Parse(about[(about.LastIndexOf(')') + 2)..].Split(' ')[7], CultureInfo.InvariantCulture);
    }
}
