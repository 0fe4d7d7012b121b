using System.Text;

namespace Quorvane.Zandrove.Websocket;

/// <summary>
/// Scrambles what travels after the log-in, so that nobody reads it in passing. It is no encryption: that is the line's. The two directions
/// differ. Behind each message stand blanks, as long as the key; where they come out as something else, the key was another one.
/// </summary>
public static class Fudge
{
    /// <summary>Everything that the server sends stands between these two.</summary>
    public const string FrameStart = "<";
    public const string FrameEnd = ">";

    /// <summary>From the game to the server.</summary>
    public static string Scramble(FoxieMessage message, ScramblingKey key)
    {
        string digits = Convert.ToHexString(message.ToJson()) + key.HexBlanks;
        return SwapHalves(Reverse(Mix(digits, key.Candidates[0])));
    }

    /// <summary>What the server sent. Null when it makes no sense.</summary>
    public static FoxieMessage? Get(ReadOnlySpan<byte> received, ScramblingKey key)
    {
        string packed = SwapHalves(string.Concat(Encoding.ASCII.GetString(received).Where(letter => !char.IsControl(letter))));
        byte[] bytes = new byte[packed.Length];
        if (!Convert.TryFromBase64String(packed, bytes, out int length))
            return null;
        string mixed = Reverse(Encoding.UTF8.GetString(bytes, 0, length));
        return Unmix(mixed, key, key.Blanks) is { } json ? FoxieMessage.FromJson(Encoding.UTF8.GetBytes(json)) : null;
    }

    /// <summary>From the server to the game.</summary>
    /// <param name="json">A whole message in ASCII.</param>
    /// <param name="key">The player's.</param>
    public static string ScrambleForGame(byte[] json, ScramblingKey key)
    {
        string mixed = Reverse(Mix(Encoding.ASCII.GetString(json) + key.Blanks, key.Candidates[0]));
        return SwapHalves(Convert.ToBase64String(Encoding.ASCII.GetBytes(mixed)));
    }

    /// <summary>What a game sent. Null when it makes no sense.</summary>
    public static FoxieMessage? GetFromGame(string text, ScramblingKey key)
    {
        // Whatever a game scrambles has an even length.
        if (text.Length % 2 != 0 || Unmix(Reverse(SwapHalves(text)), key, key.HexBlanks) is not { } digits)
            return null;
        byte[] json = new byte[digits.Length / 2];
        return Convert.FromHexString(digits, json, out _, out _) == System.Buffers.OperationStatus.Done ? FoxieMessage.FromJson(json) : null;
    }

    /// <summary>Tries the keys of this moment until the blanks come out.</summary>
    static string? Unmix(string mixed, ScramblingKey key, string blanks)
    {
        foreach (string letters in key.Candidates)
        {
            string text = Mix(mixed, letters);
            if (text.EndsWith(blanks, StringComparison.Ordinal))
                return text;
        }

        return null;
    }

    /// <summary>Done twice, it changes nothing.</summary>
    static string Mix(string text, string letters) => string.Create(text.Length, (text, letters), static (mixed, source) =>
    {
        int next = 0;
        for (int i = 0; i < mixed.Length; i++)
        {
            mixed[i] = (char)(source.text[i] ^ source.letters[next]);
            next = next + 1 == source.letters.Length ? 0 : next + 1;
        }
    });

    static string Reverse(string text) => string.Create(text.Length, text, static (reversed, source) =>
    {
        source.CopyTo(reversed);
        reversed.Reverse();
    });

    static string SwapHalves(string text)
    {
        string[] halves = AcrobatUtility.SplitEven(text, 2);
        return halves[1] + halves[0];
    }
}
