using System.Numerics;
using System.Runtime.InteropServices;
using System.Text.Json;

namespace Quorvane.Engine;

/// <summary>
/// A level as it is seen: meshes in cells, a lightmap, and the light for what moves in it. It never changes and may be
/// loaded on any thread. Its folder's level.json holds more, which the game reads for itself.
/// </summary>
public sealed class BakedLevel
{
    /// <summary>The material of meshes around the level that nobody reaches.</summary>
    const string BackdropMaterial = "Unlit";

    readonly Area[] areas;

    BakedLevel(ModelMesh[] cells, Area[] areas, ModelMesh[] backdrop, Texture lightmap, Atmosphere atmosphere, ProbeGrid probes)
    {
        Cells = cells;
        this.areas = areas;
        Backdrop = backdrop;
        Lightmap = lightmap;
        Atmosphere = atmosphere;
        Probes = probes;
    }

    public Atmosphere Atmosphere { get; }

    public ProbeGrid Probes { get; }

    internal ModelMesh[] Cells { get; }

    internal ModelMesh[] Backdrop { get; }

    internal Texture Lightmap { get; }

    /// <summary>Reads a level's folder. An error names the file that is wrong.</summary>
    public static BakedLevel Load(string folder)
    {
        string file = Path.Combine(folder, "level.json");
        LevelFile data;
        try
        {
            data = JsonSerializer.Deserialize<LevelFile>(File.ReadAllText(file), JsonSerializerOptions.Web)!;
        }
        catch (JsonException e)
        {
            throw new InvalidDataException($"{file}: {e.Message}", e);
        }

        Task<Picture> light = Task.Run(() => Picture.Read(Path.Combine(folder, data.Lightmap)));
        Model model = Model.Load(Path.Combine(folder, data.Meshes));
        ProbeGrid probes = ReadProbes(folder, data.Probes);

        var meshes = model.Parts.SelectMany(p => p.Meshes).ToLookup(m => m.Material == BackdropMaterial);
        ModelMesh[] cells = [.. meshes[false]];
        return new BakedLevel(
            cells,
            ReadAreas(file, data.Areas, cells),
            [.. meshes[true]],
            new Texture(light.GetAwaiter().GetResult()) { IsScenery = true },
            AtmosphereOf(data),
            probes);
    }

    /// <summary>The cells of which something shows from a place. The level's file lists them for each of its areas.</summary>
    internal ModelMesh[] CellsSeenFrom(Vector3 eye)
    {
        foreach (Area area in areas)
        {
            if (area.Bounds.Contains(eye))
                return area.Cells;
        }

        return Cells;
    }

    static Area[] ReadAreas(string file, AreaEntry[] entries, ModelMesh[] cells)
    {
        var named = cells.ToDictionary(c => c.Name);
        return [.. from area in entries
                   let seen = area.Meshes.Select(name => named.TryGetValue(name, out ModelMesh? cell)
                       ? cell
                       : throw new InvalidDataException($"{file}: the area \"{area.Name}\" shows \"{name}\", which the level's meshes lack.")).ToArray()
                   from box in area.Boxes
                   select new Area(Bounds.FromCentre(ToVector(box.Centre), ToVector(box.Size)), seen)];
    }

    static ProbeGrid ReadProbes(string folder, ProbesEntry entry)
    {
        byte[] bytes = File.ReadAllBytes(Path.Combine(folder, entry.File));
        return new ProbeGrid(
            new Vector2(entry.Corner[0], entry.Corner[1]), entry.Spacing, entry.Columns, entry.Rows, entry.Heights, MemoryMarshal.Cast<byte, Vector2>(bytes).ToArray());
    }

    static Atmosphere AtmosphereOf(LevelFile data) => new()
    {
        TowardsSun = Vector3.Normalize(ToVector(data.Light.TowardsSun)),
        Sun = ToVector(data.Light.Sun),
        Ambient = ToVector(data.Light.AmbientTint) * data.Light.LightmapScale,
        CharacterSky = ToVector(data.Light.CharacterSky),
        CharacterGround = ToVector(data.Light.CharacterGround),
        Fog = ToVector(data.Fog.Colour),
        FogStartMetres = data.Fog.Start,
        FogDensity = data.Fog.Density,
        BackdropHaze = data.Fog.BackdropHaze,
        SkyMiddle = ToVector(data.Sky.Middle),
        SkyTop = ToVector(data.Sky.Top),
        SunGlow = ToVector(data.Sky.SunGlow),
    };

    static Vector3 ToVector(float[] values) => new(values);

    sealed record LevelFile
    {
        public required string Meshes { get; init; }

        public required string Lightmap { get; init; }

        public required LightEntry Light { get; init; }

        public required FogEntry Fog { get; init; }

        public required SkyEntry Sky { get; init; }

        public required ProbesEntry Probes { get; init; }

        public AreaEntry[] Areas { get; init; } = [];
    }

    sealed record Area(Bounds Bounds, ModelMesh[] Cells);

    sealed record AreaEntry(string Name, BoxEntry[] Boxes, string[] Meshes);

    sealed record BoxEntry(float[] Centre, float[] Size);

    sealed record LightEntry(float[] TowardsSun, float[] Sun, float[] AmbientTint, float LightmapScale, float[] CharacterSky, float[] CharacterGround);

    sealed record FogEntry(float[] Colour, float Start, float Density, float BackdropHaze);

    sealed record SkyEntry(float[] Middle, float[] Top, float[] SunGlow);

    sealed record ProbesEntry(string File, float[] Corner, float Spacing, int Columns, int Rows, float[] Heights);
}
