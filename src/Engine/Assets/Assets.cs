using System.Collections.Concurrent;

namespace Quorvane.Engine;

/// <summary>
/// Everything that was made before the game runs: data records, pictures, models, sounds. An asset is named by its path in
/// the assets folder, for example <c>data/weapons/rifle.json</c>, is read once, and never changes: all worlds share it. A
/// <see cref="PictureSprite"/> is the exception: its pixels are read beside the game while somebody looks at it.
/// </summary>
public static class Assets
{
    /// <summary>Pixels from which on a picture is worth being read again.</summary>
    const int LargePicture = 1 << 18;

    [SharedByWorlds("Filled at start-up.")]
    static readonly ConcurrentDictionary<Type, Func<string, object>> Readers = new()
    {
        [typeof(Picture)] = static path => Picture.Read(AssetFolder.PathOf(path)),
        [typeof(SoundClip)] = SoundClip.Read,
        [typeof(LevelSolids)] = static path => LevelSolids.From(ModelReader.Read(path)),
        [typeof(Texture)] = static path => new Texture(Picture.Read(AssetFolder.PathOf(path)), () => Picture.Read(AssetFolder.PathOf(path))),
        [typeof(PictureSprite)] = static path => new PictureSprite(Texture.OnDemand(path)),
        [typeof(Model)] = ModelReader.Read,
        [typeof(AnimatorAsset)] = AnimatorAsset.Read,
        [typeof(BakedLevel)] = BakedLevel.Read,
        [typeof(ParticleEffect)] = ParticleEffect.Read,
    };

    [SharedByWorlds("Assets never change once they are read.")]
    static readonly ConcurrentDictionary<(Type, string), Lazy<object>> Loaded = new();

    /// <summary>
    /// Tells how to read assets of a type that doesn't come from JSON. The reader gets the asset's path in the folder and
    /// throws an <see cref="AssetException"/> if the file is wrong.
    /// </summary>
    public static void Register<T>(Func<string, T> read)
        where T : class => Readers[typeof(T)] = read;

    /// <summary>
    /// The asset at a path. A missing or wrong one throws an <see cref="AssetException"/>. Types without a reader of their
    /// own are data records; see <see cref="DataFile"/>.
    /// </summary>
    public static T Load<T>(string path)
        where T : class
    {
        Lazy<object> asset = Loaded.GetOrAdd((typeof(T), path), static key => new Lazy<object>(() => Read<T>(key.Item2)));
        try
        {
            return (T)asset.Value;
        }
        catch
        {
            // Whoever mends the file need not start again.
            Loaded.TryRemove(KeyValuePair.Create((typeof(T), path), asset));
            throw;
        }
    }

    /// <summary>The same, or null if there is no such file. A wrong file still throws.</summary>
    public static T? LoadIfExists<T>(string path)
        where T : class => Exists(path) ? Load<T>(path) : null;

    /// <summary>It leaves memory with the last who holds it. Whoever needs it again reads it again.</summary>
    public static void Forget<T>(string path)
        where T : class => Loaded.TryRemove((typeof(T), path), out _);

    /// <summary>
    /// Levels and large pictures leave memory with the last who holds them; whoever needs one again reads it again. An evening would end with all
    /// levels and the skins of everybody who was met.
    /// </summary>
    public static void ForgetLarge()
    {
        foreach (var asset in Loaded)
        {
            if (asset.Value.IsValueCreated && IsLarge(asset.Value.Value))
                Loaded.TryRemove(asset);
        }
    }

    public static bool Exists(string path) => File.Exists(AssetFolder.PathOf(path));

    /// <summary>The paths of all files of a kind in a folder and below it, in alphabetical order: <c>Files("data/weapons", ".json")</c>.</summary>
    public static IEnumerable<string> Files(string folder, string ending)
    {
        string place = AssetFolder.PathOf(folder);
        return Directory.Exists(place)
            ? Directory.EnumerateFiles(place, $"*{ending}", SearchOption.AllDirectories)
                .Select(file => Path.GetRelativePath(AssetFolder.Path, file).Replace('\\', '/'))
                .Order(StringComparer.Ordinal)
            : [];
    }

    static bool IsLarge(object asset) => asset switch
    {
        BakedLevel or LevelSolids => true,
        Picture picture => picture.Width * picture.Height >= LargePicture,
        _ => false,
    };

    static object Read<T>(string path)
        where T : class
    {
        if (!Exists(path))
            throw new AssetException($"assets/{path} is missing. Correct the path, or bring the file back with content/build.");
        return Readers.TryGetValue(typeof(T), out Func<string, object>? read) ? read(path) : DataFile.Read<T>(path);
    }
}
