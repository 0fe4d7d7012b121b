namespace Quorvane.Data;

/// <summary>Where the game's models, pictures, sounds and data files are: beside the program, or above it in the repository.</summary>
public static class AssetFolder
{
    /// <summary>The folder's full path.</summary>
    public static string Path { get; } = Find();

    /// <summary>The full path of a file in the folder, by its path in it: <c>data/weapons.json</c>.</summary>
    public static string PathOf(string file) => System.IO.Path.Combine(Path, file);

    static string Find()
    {
        for (DirectoryInfo? folder = new(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
        {
            string assets = System.IO.Path.Combine(folder.FullName, "assets");
            if (Directory.Exists(System.IO.Path.Combine(assets, "data")))
                return assets;
        }

        throw new DirectoryNotFoundException(
            $"There is no folder \"assets\" beside {AppContext.BaseDirectory} or above it. Install the game again, or start it from its repository.");
    }
}
