using System.Numerics;
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>
/// A level as it is seen: meshes in cells, a lightmap, and the light for what moves in it. It never changes and may be
/// loaded on any thread. Its folder's level.json holds more, which the game reads too; see <see cref="LevelFile"/>.
/// </summary>
public sealed class BakedLevel
{
    /// <summary>The material of meshes around the level that nobody reaches.</summary>
    const string BackdropMaterial = "Unlit";

    /// <summary>Small enough to leave most of the level out, large enough for few draw calls.</summary>
    const float CellMetres = 4;

    /// <summary>What nobody reaches lies all around, and most of it behind the eye.</summary>
    const float BackdropCellMetres = 120;

    readonly SeenSurface surface;

    BakedLevel(ModelMesh[] cells, LevelTriangles triangles, LevelSide[] sides, SeenSurface surface, Bounds[] occluders,
        LevelSight? sight, ModelMesh[] backdrop, Texture lightmap, Atmosphere atmosphere, ProbeGrid probes, LargeFace[] largeFaces)
    {
        Cells = cells;
        Triangles = triangles;
        LargeFaces = largeFaces;
        Sides = sides;
        Occluders = occluders;
        Sight = sight;
        Backdrop = backdrop;
        Lightmap = lightmap;
        Atmosphere = atmosphere;
        Probes = probes;
        this.surface = surface;
    }

    public Atmosphere Atmosphere { get; }

    public ProbeGrid Probes { get; }

    /// <summary>Whether it is known what can be seen from where. If not, everything before the eye is drawn.</summary>
    public bool KnowsSight => Sight != null;

    internal ModelMesh[] Cells { get; }

    /// <summary>Those of the cells.</summary>
    internal LevelTriangles Triangles { get; }

    internal LevelSide[] Sides { get; }

    internal LargeFace[] LargeFaces { get; }

    /// <summary>Boxes inside of houses and rocks. Nothing is seen through them.</summary>
    internal Bounds[] Occluders { get; }

    /// <summary>What is seen from where; null if that isn't known of this mesh.</summary>
    internal LevelSight? Sight { get; }

    internal ModelMesh[] Backdrop { get; }

    internal Texture Lightmap { get; }

    /// <summary>Reads a level by the path of its level.json; the other files lie beside it.</summary>
    internal static BakedLevel Read(string path)
    {
        string folder = Path.GetDirectoryName(path)!;
        LevelFile data = Assets.Load<LevelFile>(path);

        Picture ReadLight()
        {
            Picture light = Picture.Read(AssetFolder.PathOf(Path.Combine(folder, data.Lightmap)));
            Brushwork.PaintOver(light);
            return light;
        }

        Task<Picture> light = Task.Run(ReadLight);
        Model model = ModelReader.Read(Path.Combine(folder, data.Meshes));
        ProbeGrid probes = ReadProbes(AssetFolder.PathOf(Path.Combine(folder, data.Probes.File)), data.Probes);

        var meshes = model.Parts.SelectMany(p => p.Meshes).ToLookup(m => m.Material == BackdropMaterial);
        ModelMesh[] cells = [.. meshes[false].SelectMany(m => MeshCells.Cut(m, CellMetres))];
        var triangles = new LevelTriangles(cells);
        Task<LargeFace[]> largeFaces = Task.Run(() => LargeFace.Find(triangles));
        Atmosphere atmosphere = AtmosphereOf(data);
        return new BakedLevel(
            cells,
            triangles,
            LevelSide.Find(cells, triangles, atmosphere.TowardsSun),
            new SeenSurface(cells),
            [.. data.Occluders.Select(o => o.Box)],
            LevelSight.Read(AssetFolder.PathOf(LevelSight.PathOf(path)), triangles),
            [.. meshes[true].SelectMany(m => MeshCells.Cut(m, BackdropCellMetres))],
            new Texture(light.GetAwaiter().GetResult(), ReadLight) { IsScenery = true },
            atmosphere,
            probes,
            largeFaces.GetAwaiter().GetResult());
    }

    /// <summary>Where a look meets the level first, and the colour that shows there: what bullets hit is coarser.</summary>
    public bool TrySee(Vector3 from, Vector3 way, float reach, out Vector3 place, out Color color)
    {
        bool isSeen = surface.TrySee(from, way, ref reach, out color);
        place = from + (way * reach);
        return isSeen;
    }

    /// <summary>Whether the level stands in the way of a look.</summary>
    internal bool Hides(Vector3 from, Vector3 way, float reach) => surface.Hides(from, way, reach);

    static ProbeGrid ReadProbes(string file, LevelProbes entry)
    {
        byte[] bytes = File.ReadAllBytes(file);
        return new ProbeGrid(
            entry.Corner, entry.Spacing, entry.Columns, entry.Rows, entry.Heights, MemoryMarshal.Cast<byte, Vector2>(bytes).ToArray());
    }

    static Atmosphere AtmosphereOf(LevelFile data) => new()
    {
        TowardsSun = Vector3.Normalize(data.Light.TowardsSun),
        Sun = data.Light.Sun,
        Ambient = data.Light.AmbientTint * data.Light.LightmapScale,
        CharacterSky = data.Light.CharacterSky,
        CharacterGround = data.Light.CharacterGround,
        Fog = data.Fog.Colour,
        FogStartMetres = data.Fog.Start,
        FogDensity = data.Fog.Density,
        BackdropHaze = data.Fog.BackdropHaze,
        SkyMiddle = data.Sky.Middle,
        SkyTop = data.Sky.Top,
        SunGlow = data.Sky.SunGlow,
    };
}
