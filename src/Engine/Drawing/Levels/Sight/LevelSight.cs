using System.IO.Compression;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Security.Cryptography;

namespace Quorvane.Engine;

/// <summary>
/// What can be seen from where in a level, found out by <see cref="SightBaker"/>: for each cube of 2 m that eyes get into, the parts of the
/// level that any of them sees, and the other cubes. From all other places, everything counts as seen.
/// </summary>
sealed class LevelSight
{
    /// <summary>Metres between the eyes that looked.</summary>
    public const float EyesApart = 0.5f;

    /// <summary>Changes with the file's form.</summary>
    const int Version = 1;

    readonly Dictionary<(int X, int Y, int Z), int> numbers = [];
    readonly Cube[] cubes;

    /// <param name="cubes">In any order.</param>
    public LevelSight(Cube[] cubes)
    {
        this.cubes = cubes;
        for (int i = 0; i < cubes.Length; i++)
            numbers.Add(cubes[i].Place, i);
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
    public Cube? From(Vector3 eye)
    {
        var (place, number) = Locate(eye);
        return numbers.TryGetValue(place, out int cube) && (cubes[cube].Eyes >> number & 1) != 0 ? cubes[cube] : null;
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

    /// <summary>Reads a file that was made for these cells.</summary>
    /// <returns>Null if there is none, if it is damaged, or if the level was built anew since.</returns>
    public static LevelSight? Read(string file, ModelMesh[] cells)
    {
        if (!File.Exists(file))
            return null;
        using var packed = new BrotliStream(File.OpenRead(file), CompressionMode.Decompress);
        using var reader = new BinaryReader(packed);
        try
        {
            if (reader.ReadInt32() != Version || !reader.ReadBytes(SHA256.HashSizeInBytes).AsSpan().SequenceEqual(HashOf(cells)))
                return null;
            var cubes = new Cube[reader.ReadUInt16()];
            for (int i = 0; i < cubes.Length; i++)
            {
                cubes[i] = new Cube(
                    (reader.ReadInt16(), reader.ReadInt16(), reader.ReadInt16()),
                    reader.ReadUInt64(),
                    ReadRow(reader, RowLength(cells.Length * GpuLevel.Ways), i == 0 ? null : cubes[i - 1].SeenSides),
                    ReadRow(reader, RowLength(cubes.Length), i == 0 ? null : cubes[i - 1].SeenCubes));
            }

            return new LevelSight(cubes);
        }
        catch (Exception e) when (e is InvalidDataException or IOException or InvalidOperationException)   // the last is what unpacking says of damage
        {
            return null;
        }
    }

    public void Write(string file, ModelMesh[] cells)
    {
        using var packed = new BrotliStream(File.Create(file), CompressionLevel.SmallestSize);
        using var writer = new BinaryWriter(packed);
        writer.Write(Version);
        writer.Write(HashOf(cells));
        writer.Write(checked((ushort)cubes.Length));
        for (int i = 0; i < cubes.Length; i++)
        {
            writer.Write((short)cubes[i].Place.X);
            writer.Write((short)cubes[i].Place.Y);
            writer.Write((short)cubes[i].Place.Z);
            writer.Write(cubes[i].Eyes);
            WriteRow(writer, cubes[i].SeenSides, i == 0 ? null : cubes[i - 1].SeenSides);
            WriteRow(writer, cubes[i].SeenCubes, i == 0 ? null : cubes[i - 1].SeenCubes);
        }
    }

    public static bool IsSet(byte[] bits, int number) => (bits[number >> 3] >> (number & 7) & 1) != 0;

    /// <summary>The bytes that so many bits take.</summary>
    public static int RowLength(int bits) => (bits + 7) >> 3;

    /// <summary>Neighbours see much the same, so only what differs is written: zeros take no room.</summary>
    static void WriteRow(BinaryWriter writer, byte[] row, byte[]? before)
    {
        for (int i = 0; i < row.Length; i++)
            writer.Write((byte)(row[i] ^ (before?[i] ?? 0)));
    }

    static byte[] ReadRow(BinaryReader reader, int length, byte[]? before)
    {
        byte[] row = new byte[length];
        reader.BaseStream.ReadExactly(row);
        for (int i = 0; before != null && i < length; i++)
            row[i] ^= before[i];
        return row;
    }

    /// <summary>Changes with every corner that moves, and with the way in which meshes are cut.</summary>
    static byte[] HashOf(ModelMesh[] cells)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (ModelMesh cell in cells)
        {
            hash.AppendData(MemoryMarshal.AsBytes(cell.Positions.AsSpan()));
            hash.AppendData(MemoryMarshal.AsBytes(cell.Indices.AsSpan()));
        }

        return hash.GetHashAndReset();
    }

    /// <summary>What eyes in a cube see.</summary>
    /// <param name="Place">In steps of its size.</param>
    /// <param name="Eyes">A bit for each place in it to which eyes get.</param>
    /// <param name="SeenSides">A bit for each way that triangles of a cell face.</param>
    /// <param name="SeenCubes">A bit for each other cube.</param>
    public sealed record Cube((int X, int Y, int Z) Place, ulong Eyes, byte[] SeenSides, byte[] SeenCubes)
    {
        /// <summary>A bit for each way that triangles of a cell face.</summary>
        public int SidesOf(int cell)
        {
            int first = cell * GpuLevel.Ways, bits = SeenSides[first >> 3];
            if ((first & 7) > 2)
                bits |= SeenSides[(first >> 3) + 1] << 8;
            return bits >> (first & 7) & GpuLevel.AllSides;
        }
    }
}
