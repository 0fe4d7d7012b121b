using System.IO.Compression;
using System.Text;

namespace Quorvane.Zandrove.Websocket;

/// <summary>Takes texts apart and packs them.</summary>
public static class AcrobatUtility
{
    /// <summary>Cuts a text into so many parts. Where it doesn't come out even, the first ones are longer by one.</summary>
    public static string[] SplitEven(string text, int parts)
    {
        string[] cut = new string[parts];
        int start = 0;
        for (int i = 0; i < parts; i++)
        {
            int length = (text.Length / parts) + (i < text.Length % parts ? 1 : 0);
            cut[i] = text.Substring(start, length);
            start += length;
        }

        return cut;
    }

    public static string Pack(byte[] bytes)
    {
        using var packed = new MemoryStream();
        using (var packer = new GZipStream(packed, CompressionLevel.Optimal))
            packer.Write(bytes);
        return Convert.ToBase64String(packed.ToArray());
    }

    public static string Unpack(string text)
    {
        using var unpacker = new GZipStream(new MemoryStream(Convert.FromBase64String(text)), CompressionMode.Decompress);
        using var reader = new StreamReader(unpacker, Encoding.UTF8);
        return reader.ReadToEnd();
    }
}
