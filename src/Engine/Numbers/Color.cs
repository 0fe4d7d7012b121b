using System.Globalization;

namespace Quorvane.Engine;

/// <summary>A display colour with transparency: 255 is full, alpha 0 can't be seen.</summary>
public readonly record struct Color(byte R, byte G, byte B, byte A = 255)
{
    public static Color White => new(255, 255, 255);

    public static Color Black => new(0, 0, 0);

    public static Color Clear => new(255, 255, 255, 0);

    /// <summary>From a number as it is written in style guides: 0xRRGGBB.</summary>
    public static Color Hex(int rgb, float alpha = 1) => new((byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb, ToByte(alpha));

    /// <summary>Reads "#RRGGBB" and "#RRGGBBAA".</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        color = White;
        if (text.Length is not (7 or 9) || text[0] != '#' ||
            !uint.TryParse(text[1..], NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint value))
        {
            return false;
        }

        if (text.Length == 7)
            value = (value << 8) | 0xFF;
        color = new Color((byte)(value >> 24), (byte)(value >> 16), (byte)(value >> 8), (byte)value);
        return true;
    }

    /// <summary>The blend is clamped to 0…1.</summary>
    public static Color Blend(Color from, Color to, float blend)
    {
        blend = Math.Clamp(blend, 0, 1);
        return new Color(Mix(from.R, to.R, blend), Mix(from.G, to.G, blend), Mix(from.B, to.B, blend), Mix(from.A, to.A, blend));
    }

    /// <summary>Tints one colour with another, channel by channel.</summary>
    public static Color operator *(Color a, Color b) => new(Times(a.R, b.R), Times(a.G, b.G), Times(a.B, b.B), Times(a.A, b.A));

    /// <summary>The same colour with its transparency replaced; 1 is opaque.</summary>
    public Color WithAlpha(float alpha) => this with { A = ToByte(alpha) };

    /// <summary>The same colour, more transparent.</summary>
    public Color Faded(float by) => this with { A = ToByte(A / 255f * by) };

    /// <summary>Red in the lowest byte, as the graphics card reads it.</summary>
    internal uint Packed() => R | ((uint)G << 8) | ((uint)B << 16) | ((uint)A << 24);

    internal static Color Unpack(uint packed) => new((byte)packed, (byte)(packed >> 8), (byte)(packed >> 16), (byte)(packed >> 24));

    public override string ToString() => $"#{R:X2}{G:X2}{B:X2}{A:X2}";

    static byte ToByte(float part) => (byte)((Math.Clamp(part, 0, 1) * 255) + 0.5f);

    static byte Mix(byte a, byte b, float blend) => (byte)(a + ((b - a) * blend) + 0.5f);

    static byte Times(byte a, byte b) => (byte)(((a * b) + 127) / 255);
}
