namespace Quorvane.Data;

/// <summary>
/// Reads records that somebody tunes by hand out of JSON files. A record declares what a file must hold: a
/// <c>required</c> property must be there, others keep their default, and rules such as <see cref="AboveAttribute"/> bound
/// the numbers. Property names begin with a small letter in the file. Comments and trailing commas are allowed.
/// </summary>
public static class DataFile
{
    /// <summary>Reads a file of the assets folder. The first problem throws, as one line with file, line, field and remedy.</summary>
    public static T Read<T>(string path)
        where T : class => Parse<T>(File.ReadAllBytes(AssetFolder.PathOf(path)), $"assets/{path}");

    /// <summary>Reads a text that need not be an asset. The name stands in its messages.</summary>
    public static T Parse<T>(ReadOnlySpan<byte> json, string fileName)
        where T : class
    {
        var binder = new DataBinder(fileName);
        object? record = binder.Read(json, typeof(T));
        return binder.Problems.Count == 0 ? (T)record! : throw new AssetException(binder.Problems[0]);
    }

    /// <summary>All problems of a file, for a check that shows everything at once.</summary>
    public static IReadOnlyList<string> ProblemsOf<T>(string path)
        where T : class => ProblemsOf(path, typeof(T));

    internal static IReadOnlyList<string> ProblemsOf(string path, Type type)
    {
        var binder = new DataBinder($"assets/{path}");
        binder.Read(File.ReadAllBytes(AssetFolder.PathOf(path)), type);
        return binder.Problems;
    }
}
