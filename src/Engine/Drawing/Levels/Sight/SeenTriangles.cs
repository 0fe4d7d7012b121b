using System.Numerics;
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>A bit for each of a level's triangles, in the order of <see cref="LevelTriangles"/>: those that are seen from somewhere.</summary>
sealed class SeenTriangles
{
    readonly ulong[] words;

    public SeenTriangles(int count) => words = new ulong[(count + 63) >> 6];

    /// <summary>Takes over the memory of triangles that nobody looks at any more.</summary>
    public SeenTriangles(SeenTriangles old)
    {
        words = old.words;
        Array.Clear(words);
    }

    /// <summary>As they are kept in a file.</summary>
    public Span<byte> Bytes => MemoryMarshal.AsBytes(words.AsSpan());

    public bool Has(int triangle) => (words[triangle >> 6] >> triangle & 1) != 0;

    public void Add(int triangle) => words[triangle >> 6] |= 1UL << triangle;

    /// <summary>The next triangle that is seen, or the end.</summary>
    public int Next(int from, int end)
    {
        if (from >= end)
            return end;
        int word = from >> 6;
        ulong bits = words[word] & (ulong.MaxValue << from);
        while (bits == 0)
        {
            if (++word << 6 >= end)
                return end;
            bits = words[word];
        }

        return Math.Min((word << 6) + BitOperations.TrailingZeroCount(bits), end);
    }
}
