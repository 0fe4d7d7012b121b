namespace Quorvane.Engine;

public sealed partial class Picture
{
    /// <summary>The same picture at another size. Nothing flickers in small ones: every pixel of the old counts.</summary>
    public Picture Resized(int width, int height)
    {
        if (width == Width && height == Height)
            return new Picture(Width, Height, (byte[])Pixels.Clone());

        // Transparent pixels must not colour their neighbours, so colours are weighted by their alpha on the way.
        var colours = new float[Width * Height * 4];
        for (int i = 0; i < colours.Length; i += 4)
        {
            float alpha = Pixels[i + 3] / 255f;
            colours[i] = Pixels[i] * alpha;
            colours[i + 1] = Pixels[i + 1] * alpha;
            colours[i + 2] = Pixels[i + 2] * alpha;
            colours[i + 3] = alpha;
        }

        float[] narrow = Scale(colours, Width, width, Height, 4, Width * 4, 4, width * 4);
        float[] done = Scale(narrow, Height, height, width, width * 4, 4, width * 4, 4);

        var resized = new Picture(width, height);
        for (int i = 0; i < done.Length; i += 4)
        {
            float alpha = done[i + 3];
            float back = alpha > 0 ? 1 / alpha : 0;
            resized.Pixels[i] = ToByte(done[i] * back);
            resized.Pixels[i + 1] = ToByte(done[i + 1] * back);
            resized.Pixels[i + 2] = ToByte(done[i + 2] * back);
            resized.Pixels[i + 3] = ToByte(alpha * 255);
        }

        return resized;

        static byte ToByte(float value) => (byte)Math.Clamp((int)(value + 0.5f), 0, 255);
    }

    /// <summary>
    /// Scales rows or columns. Each new pixel takes the old ones around its middle, the nearer the more; the steps say how
    /// far pixels and lines lie apart in the old and the new array.
    /// </summary>
    static float[] Scale(float[] source, int oldLength, int newLength, int lines, int oldStep, int oldLineStep, int newStep, int newLineStep)
    {
        var result = new float[newLength * lines * 4];
        float ratio = oldLength / (float)newLength;
        float reach = Math.Max(ratio, 1);
        for (int i = 0; i < newLength; i++)
        {
            float middle = ((i + 0.5f) * ratio) - 0.5f;
            int first = Math.Max((int)MathF.Ceiling(middle - reach), 0);
            int last = Math.Min((int)MathF.Floor(middle + reach), oldLength - 1);
            float total = 0;
            for (int from = first; from <= last; from++)
                total += 1 - (MathF.Abs(from - middle) / reach);

            for (int from = first; from <= last; from++)
            {
                float weight = (1 - (MathF.Abs(from - middle) / reach)) / total;
                for (int line = 0; line < lines; line++)
                {
                    int to = (i * newStep) + (line * newLineStep);
                    int at = (from * oldStep) + (line * oldLineStep);
                    for (int channel = 0; channel < 4; channel++)
                        result[to + channel] += source[at + channel] * weight;
                }
            }
        }

        return result;
    }
}
