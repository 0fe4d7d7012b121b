using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>Windows keeps the key, and opens nothing for other users or on other machines.</summary>
sealed unsafe partial class WindowsSeal : Seal
{
    /// <summary>Fail instead of asking the player something.</summary>
    const int WithoutQuestions = 1;

    public override string Key => "the Windows account that sealed them";

    protected override byte[] Encrypt(byte[] content, byte[] name) =>
        Run(&Protect, content, name) ?? throw new IOException($"Windows can't protect it: {Marshal.GetPInvokeErrorMessage(Marshal.GetLastPInvokeError())}");

    protected override byte[]? Decrypt(byte[] bytes, byte[] name) => Run(&Unprotect, bytes, name);

    static byte[]? Run(delegate*<Blob*, Blob*, Blob*, int> work, byte[] input, byte[] name)
    {
        // An empty text is welcome, but only with a place in memory.
        fixed (byte* inputStart = input.Length > 0 ? input : [0], nameStart = name)
        {
            Blob given = new(input.Length, inputStart), purpose = new(name.Length, nameStart), result = default;
            if (work(&given, &purpose, &result) == 0)
                return null;
            byte[] output = new ReadOnlySpan<byte>(result.Start, result.Length).ToArray();
            LocalFree(result.Start);
            return output;
        }
    }

    static int Protect(Blob* input, Blob* purpose, Blob* result) => CryptProtectData(input, null, purpose, null, null, WithoutQuestions, result);

    static int Unprotect(Blob* input, Blob* purpose, Blob* result) => CryptUnprotectData(input, null, purpose, null, null, WithoutQuestions, result);

    [LibraryImport("crypt32.dll", SetLastError = true)]
    private static partial int CryptProtectData(Blob* input, char* description, Blob* entropy, void* reserved, void* prompt, int flags, Blob* result);

    [LibraryImport("crypt32.dll", SetLastError = true)]
    private static partial int CryptUnprotectData(Blob* input, char** description, Blob* entropy, void* reserved, void* prompt, int flags, Blob* result);

    [LibraryImport("kernel32.dll")]
    private static partial void* LocalFree(void* memory);

    readonly struct Blob(int length, byte* start)
    {
        public readonly int Length = length;
        public readonly byte* Start = start;
    }
}
