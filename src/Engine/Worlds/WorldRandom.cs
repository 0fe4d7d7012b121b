using System.Buffers.Binary;
using System.Numerics;

namespace Quorvane.Engine;

/// <summary>A world's random numbers (xoshiro256**): fast, without allocation, the same for the same seed everywhere.</summary>
public sealed class WorldRandom
{
    ulong a, b, c, d;

    public WorldRandom(ulong seed)
    {
        a = Spread(ref seed);
        b = Spread(ref seed);
        c = Spread(ref seed);
        d = Spread(ref seed);
    }

    /// <summary>From 0 to 1, both included.</summary>
    public float Value => (NextBits() >> 40) / (float)((1 << 24) - 1);

    /// <summary>From the least to the greatest value, both included.</summary>
    public float Range(float least, float greatest) => least + ((greatest - least) * Value);

    /// <summary>From the first value up to, but without, the end.</summary>
    public int Range(int first, int end)
    {
        if (end <= first)
            return first;
        return first + (int)(((NextBits() >> 32) * (ulong)((long)end - first)) >> 32);
    }

    public bool Chance(float probability) => Value < probability;

    /// <summary>A direction, all equally likely.</summary>
    public Vector3 Direction()
    {
        float z = Range(-1f, 1f);
        float angle = Range(0, MathF.Tau);
        float radius = MathF.Sqrt(Math.Max(0, 1 - (z * z)));
        return new Vector3(radius * MathF.Cos(angle), radius * MathF.Sin(angle), z);
    }

    /// <summary>A point in the unit sphere, all equally likely.</summary>
    public Vector3 InSphere() => Direction() * MathF.Cbrt(Value);

    /// <summary>An id that no other world with another seed has, of the kind that is made by chance (version 4). Not a secret.</summary>
    public Guid NewId()
    {
        Span<byte> bytes = stackalloc byte[16];
        BinaryPrimitives.WriteUInt64LittleEndian(bytes, NextBits());
        BinaryPrimitives.WriteUInt64LittleEndian(bytes[8..], NextBits());
        bytes[7] = (byte)((bytes[7] & 0x0F) | 0x40);   // the version
        bytes[8] = (byte)((bytes[8] & 0x3F) | 0x80);   // the variant
        return new Guid(bytes);
    }

    public ulong NextBits()
    {
        ulong result = BitOperations.RotateLeft(b * 5, 7) * 9;
        ulong t = b << 17;
        c ^= a;
        d ^= b;
        b ^= c;
        a ^= d;
        c ^= t;
        d = BitOperations.RotateLeft(d, 45);
        return result;
    }

    static ulong Spread(ref ulong seed)
    {
        seed += 0x9E3779B97F4A7C15;
        ulong z = seed;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
        return z ^ (z >> 31);
    }
}
