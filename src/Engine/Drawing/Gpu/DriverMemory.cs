using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>
/// Memory for the pictures that the driver takes in next, where the processor draws. The system hands out new memory page by page as it is
/// written to, which takes far longer than the writing: one picture of the whole screen made a frame of 50 to 140 ms. So another thread writes
/// to a block first. It is freed right before the driver asks for as much, and the C library hands it out again.
/// </summary>
/// <remarks>That needs the options which <see cref="GameWindow"/> gives to the C library.</remarks>
sealed unsafe partial class DriverMemory : IDisposable
{
    /// <summary>Bytes. Room for what covers a weapon, which nobody announces, or for a page of small pictures.</summary>
    public const int Usual = 6 << 20;

    const int PageBytes = 4096;

    byte* block;

    /// <summary>Bytes that were written to and that the driver hasn't taken: in the block, or free in the C library since it was handed over.</summary>
    int left;
    Task written = Task.CompletedTask;

    /// <summary>Begins to find so many bytes, or more, unless there are as many.</summary>
    /// <returns>Whether they are there: if not, ask again in the next frame.</returns>
    public bool Find(int bytes, Background background)
    {
        if (!written.IsCompleted)
            return false;
        if (left >= bytes)
            return true;
        Release();
        left = Math.Max(bytes, Usual);
        block = Allocate((nuint)left);
        if (block != null)
            written = BeginToWrite(block, left, background);
        return written.IsCompleted;
    }

    /// <summary>To be called right before the driver asks for so many bytes.</summary>
    public void HandOver(int bytes)
    {
        if (!written.IsCompleted)
            return;
        Release();
        left -= bytes;
    }

    public void Dispose()
    {
        written.Wait();
        Release();
    }

    void Release()
    {
        Free(block);
        block = null;
    }

    /// <summary>On its own, since the captured values would cost memory in every frame.</summary>
    static Task BeginToWrite(byte* block, int length, Background background) => background.Run(() => Write(block, length));

    static void Write(byte* block, int length)
    {
        for (int at = 0; at < length; at += PageBytes)
            block[at] = 0;
    }

    [LibraryImport("libc", EntryPoint = "malloc")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial byte* Allocate(nuint length);

    [LibraryImport("libc", EntryPoint = "free")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial void Free(byte* block);
}
