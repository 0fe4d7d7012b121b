using System.Text;

namespace Quorvane.Engine;

/// <summary>
/// Turns texts into ones that only this user of this machine can read. Players copy their data folder, or send it to somebody who helps them.
/// </summary>
abstract class Seal
{
    const string Mark = "sealed:";

    /// <summary>What it takes to open a text, in the words of the log.</summary>
    public abstract string Key { get; }

    /// <param name="lastResort">Where a key may lie if <paramref name="keyFolder"/> takes none.</param>
    public static Seal OfUser(string keyFolder, string lastResort, Action<string> warn) =>
        OperatingSystem.IsWindows() ? new WindowsSeal() : new KeySeal(keyFolder, lastResort, warn);

    /// <summary>Earlier versions wrote texts as they are.</summary>
    public static bool IsSealed(string text) => Decode(text) != null;

    /// <param name="name">What the text is for. Under another name it can't be opened.</param>
    public string Close(string name, string text) =>
        $"{Mark}{Convert.ToBase64String(Encrypt(Encoding.UTF8.GetBytes(text), Encoding.UTF8.GetBytes(name)))}";

    /// <returns>Null if the text is damaged, or was sealed by somebody else.</returns>
    public string? Open(string name, string text) =>
        Decode(text) is not { } bytes ? text : Decrypt(bytes, Encoding.UTF8.GetBytes(name)) is { } content ? Encoding.UTF8.GetString(content) : null;

    protected abstract byte[] Encrypt(byte[] content, byte[] name);

    protected abstract byte[]? Decrypt(byte[] bytes, byte[] name);

    static byte[]? Decode(string text)
    {
        if (!text.StartsWith(Mark, StringComparison.Ordinal))
            return null;
        byte[] bytes = new byte[text.Length];
        return Convert.TryFromBase64String(text[Mark.Length..], bytes, out int length) ? bytes[..length] : null;
    }
}
