using System.Reflection.Metadata;
using System.Reflection.PortableExecutable;

namespace Quorvane.Engine;

/// <summary>
/// The faces of Inter. Its package holds them in a resource blob, which is read without loading the assembly. Chinese, Japanese and
/// Korean letters come from another font, read when somebody with such a name appears.
/// </summary>
static class InterFont
{
    [SharedByWorlds("A face never changes once it was read.")]
    static readonly Lazy<FontFace> Fallback = new(() => new FontFace(File.ReadAllBytes(AssetFolder.PathOf("fonts/fallback.ttf"))));

    [SharedByWorlds("A face never changes once it was read.")]
    static readonly Lazy<FontFace>[] Faces =
        [.. Enum.GetValues<FontWeight>().Select(weight => new Lazy<FontFace>(() => new FontFace(ReadFile($"Inter-{weight}.ttf"), Fallback)))];

    public static FontFace Face(FontWeight weight) => Faces[(int)weight].Value;

    static byte[] ReadFile(string name)
    {
        using Stream stream = typeof(InterFont).Assembly.GetManifestResourceStream("inter.dll")
            ?? throw new InvalidOperationException("The font's resource is missing from this build.");
        using var file = new PEReader(stream);
        MetadataReader metadata = file.GetMetadataReader();
        foreach (ManifestResourceHandle handle in metadata.ManifestResources)
        {
            ManifestResource resource = metadata.GetManifestResource(handle);
            if (metadata.GetString(resource.Name) != "!AvaloniaResources")
                continue;
            PEMemoryBlock section = file.GetSectionData(file.PEHeaders.CorHeader!.ResourcesDirectory.RelativeVirtualAddress);
            BlobReader start = section.GetReader((int)resource.Offset, section.Length - (int)resource.Offset);
            return Find(start.ReadBytes(start.ReadInt32()), name);
        }

        throw new InvalidDataException("The font's package has no resources.");
    }

    /// <summary>The blob begins with an index of its files: length, version, count, then a path, offset and size for each.</summary>
    static byte[] Find(byte[] blob, string name)
    {
        using var index = new BinaryReader(new MemoryStream(blob));
        int indexLength = index.ReadInt32();
        int version = index.ReadInt32();
        if (version != 2)
            throw new InvalidDataException($"The font's resource index has version {version}; this reads version 2.");
        for (int left = index.ReadInt32(); left > 0; left--)
        {
            string path = index.ReadString();
            int offset = index.ReadInt32();
            int size = index.ReadInt32();
            if (Path.GetFileName(path) == name)
                return blob.AsSpan(4 + indexLength + offset, size).ToArray();
        }

        throw new InvalidDataException($"The font's package has no {name}.");
    }
}
