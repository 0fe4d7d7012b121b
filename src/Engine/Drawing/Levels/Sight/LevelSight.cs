using System.Buffers;
using System.IO.Compression;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Security.Cryptography;

namespace Quorvane.Engine;

/// <summary>
/// What can be seen from where in a level, found out by <see cref="SightBaker"/>: for each cube of 2 m that eyes get into, the triangles of
/// the level that any of them sees, and the other cubes. From all other places, everything counts as seen.
/// </summary>
sealed class LevelSight
{
    /// <summary>Metres between the eyes that looked.</summary>
    public const float EyesApart = 0.5f;

    /// <summary>Changes with the file's form.</summary>
    const byte Version = 2;

    /// <summary>Cubes that are packed together: neighbours see much the same.</summary>
    const int GroupSize = 16;

    readonly int triangles;
    readonly Dictionary<(int X, int Y, int Z), int> numbers = [];
    readonly ulong[] eyes;

    /// <summary>What is seen from each cube takes tens of megabytes, but packed less than one: it is unpacked when an eye gets there.</summary>
    readonly byte[][] groups;

    /// <param name="triangles">How many the level has.</param>
    /// <param name="cubes">In any order.</param>
    public LevelSight(int triangles, Cube[] cubes)
        : this(triangles, [.. cubes.Select(c => c.Place)], [.. cubes.Select(c => c.Eyes)], new byte[(cubes.Length + GroupSize - 1) / GroupSize][]) =>
        Parallel.For(0, groups.Length, i => groups[i] = Pack(cubes.AsSpan(i * GroupSize, Math.Min(GroupSize, cubes.Length - (i * GroupSize)))));

    LevelSight(int triangles, (int X, int Y, int Z)[] places, ulong[] eyes, byte[][] groups)
    {
        this.triangles = triangles;
        this.eyes = eyes;
        this.groups = groups;
        for (int i = 0; i < places.Length; i++)
            numbers.Add(places[i], i);
    }

    /// <summary>The file beside a level's level.json.</summary>
    public static string PathOf(string level) => Path.Combine(Path.GetDirectoryName(level)!, "sight.bin");

    /// <summary>The cube in which an eye is, and which of its eyes is nearest.</summary>
    public static ((int X, int Y, int Z) Cube, int Eye) Locate(Vector3 point)
    {
        int x = (int)MathF.Floor(point.X / EyesApart), y = (int)MathF.Floor(point.Y / EyesApart), z = (int)MathF.Floor(point.Z / EyesApart);
        return ((x >> 2, y >> 2, z >> 2), (x & 3) | ((y & 3) << 2) | ((z & 3) << 4));
    }

    /// <summary>Null for a place to which no eye gets.</summary>
    /// <param name="known">
    /// What this method gave the same eye before; another cube takes over its memory. All worlds of a process share the level: bots unpacked another
    /// one in each of their frames, and whoever runs gets to a new one twice a second.
    /// </param>
    public Cube? From(Vector3 eye, Cube? known = null)
    {
        var (place, number) = Locate(eye);
        if (!numbers.TryGetValue(place, out int cube) || (eyes[cube] >> number & 1) == 0)
            return null;
        return known?.Place == place ? known : Unpack(place, cube, known);
    }

    /// <summary>False only if nothing in a box is seen from a cube. What reaches into walls or the ground isn't seen there.</summary>
    public bool MayShow(Cube from, in Bounds box)
    {
        var (least, greatest) = (Locate(box.Least).Cube, Locate(box.Greatest).Cube);
        bool isKnown = false;
        for (int x = least.X; x <= greatest.X; x++)
        {
            for (int y = least.Y; y <= greatest.Y; y++)
            {
                for (int z = least.Z; z <= greatest.Z; z++)
                {
                    if (!numbers.TryGetValue((x, y, z), out int cube))
                        continue;
                    isKnown = true;
                    if (IsSet(from.SeenCubes, cube))
                        return true;
                }
            }
        }

        return !isKnown;
    }

    /// <summary>Reads a file that was made for these triangles.</summary>
    /// <returns>Null if there is none, if it is damaged, or if the level was built anew since.</returns>
    public static LevelSight? Read(string file, LevelTriangles triangles)
    {
        const int hash = SHA256.HashSizeInBytes;
        if (!File.Exists(file))
            return null;
        byte[] all = File.ReadAllBytes(file);
        if (all.Length < 2 * hash || !all.AsSpan(0, hash).SequenceEqual(HashOf(triangles)) || !all.AsSpan(hash, hash).SequenceEqual(SHA256.HashData(all.AsSpan(2 * hash))))
            return null;

        using var reader = new BinaryReader(new MemoryStream(all, 2 * hash, all.Length - (2 * hash)));
        var places = new (int X, int Y, int Z)[reader.ReadUInt16()];
        ulong[] eyes = new ulong[places.Length];
        for (int i = 0; i < places.Length; i++)
            (places[i], eyes[i]) = ((reader.ReadInt16(), reader.ReadInt16(), reader.ReadInt16()), reader.ReadUInt64());
        byte[][] groups = new byte[(places.Length + GroupSize - 1) / GroupSize][];
        for (int i = 0; i < groups.Length; i++)
            groups[i] = reader.ReadBytes(reader.ReadInt32());
        return new LevelSight(triangles.Count, places, eyes, groups);
    }

    public void Write(string file, LevelTriangles level)
    {
        using var content = new MemoryStream();
        using var writer = new BinaryWriter(content);
        writer.Write(checked((ushort)eyes.Length));
        foreach (var (place, number) in numbers.OrderBy(n => n.Value))
        {
            writer.Write((short)place.X);
            writer.Write((short)place.Y);
            writer.Write((short)place.Z);
            writer.Write(eyes[number]);
        }

        foreach (byte[] group in groups)
        {
            writer.Write(group.Length);
            writer.Write(group);
        }

        byte[] all = content.ToArray();
        File.WriteAllBytes(file, [.. HashOf(level), .. SHA256.HashData(all), .. all]);
    }

    public static bool IsSet(byte[] bits, int number) => (bits[number >> 3] >> (number & 7) & 1) != 0;

    /// <summary>The bytes that so many bits take.</summary>
    public static int RowLength(int bits) => (bits + 7) >> 3;

    /// <summary>Of each cube, only what differs from the one before: zeros take no room.</summary>
    static byte[] Pack(ReadOnlySpan<Cube> cubes)
    {
        using var packed = new MemoryStream();
        using (var packer = new BrotliStream(packed, CompressionLevel.SmallestSize))
        {
            byte[] before = [];
            foreach (Cube cube in cubes)
            {
                byte[] row = [.. cube.Triangles.Bytes, .. cube.SeenCubes], changes = [.. row];
                Change(changes, before);
                packer.Write(changes);
                before = row;
            }
        }

        return packed.ToArray();
    }

    Cube Unpack((int X, int Y, int Z) place, int number, Cube? old)
    {
        var cube = new Cube(place, eyes[number], old == null ? new SeenTriangles(triangles) : new SeenTriangles(old.Triangles), old?.SeenCubes ?? new byte[RowLength(eyes.Length)]);
        Array.Clear(cube.SeenCubes);
        Span<byte> seenTriangles = cube.Triangles.Bytes;
        int rowLength = seenTriangles.Length + cube.SeenCubes.Length;
        byte[] rows = ArrayPool<byte>.Shared.Rent(rowLength * GroupSize);
        if (!BrotliDecoder.TryDecompress(groups[number / GroupSize], rows, out _))
            throw new InvalidDataException("What can be seen in the level can't be unpacked.");
        for (int i = 0; i <= number % GroupSize; i++)
        {
            Span<byte> row = rows.AsSpan(i * rowLength, rowLength);
            Change(seenTriangles, row[..seenTriangles.Length]);
            Change(cube.SeenCubes, row[seenTriangles.Length..]);
        }

        ArrayPool<byte>.Shared.Return(rows);
        return cube;
    }

    /// <summary>Turns the bits of a row over that are set in the other. An empty one changes nothing.</summary>
    static void Change(Span<byte> row, ReadOnlySpan<byte> by)
    {
        for (int i = 0; i < by.Length; i++)
            row[i] ^= by[i];
    }

    /// <summary>Changes with every corner that moves, and with the order of the triangles.</summary>
    static byte[] HashOf(LevelTriangles triangles)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData([Version]);
        hash.AppendData(MemoryMarshal.AsBytes(triangles.Positions.AsSpan()));
        hash.AppendData(MemoryMarshal.AsBytes(triangles.Corners.AsSpan()));
        return hash.GetHashAndReset();
    }

    /// <summary>What eyes in a cube see.</summary>
    /// <param name="Place">In steps of its size.</param>
    /// <param name="Eyes">A bit for each place in it to which eyes get.</param>
    /// <param name="Triangles">Those of the level.</param>
    /// <param name="SeenCubes">A bit for each other cube.</param>
    public sealed record Cube((int X, int Y, int Z) Place, ulong Eyes, SeenTriangles Triangles, byte[] SeenCubes);
}
