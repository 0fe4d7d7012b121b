/*
 * Finds the data checks of an assembly by reflection and makes each a DataCheck with its paths and
 * a function. A type with DataInAttribute gets a function that binds its files through DataFile; a
 * method with DataCheckAttribute becomes the function itself. No data file is read until
 * FindProblems is called.
 */
using System.Reflection;

namespace Quorvane.Data;

/// <summary>A check that a type has registered for itself.</summary>
/// <param name="Paths">The data files that it reads, or their folders.</param>
/// <param name="FindProblems">Returns one line for each problem.</param>
public sealed record DataCheck(IReadOnlyList<string> Paths, Func<IEnumerable<string>> FindProblems)
{
    const BindingFlags Anywhere = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>All that carry <see cref="DataInAttribute"/> or <see cref="DataCheckAttribute"/>.</summary>
    public static IEnumerable<DataCheck> FindIn(Assembly assembly)
    {
        foreach (Type type in assembly.GetTypes())
        {
            if (type.GetCustomAttribute<DataInAttribute>() is { } place)
                yield return new DataCheck([place.Path], () => ProblemsIn(place.Path, place.ByName ? typeof(Dictionary<,>).MakeGenericType(typeof(string), type) : type));
            // Only static methods without parameters that return a sequence of strings fit;
            // CreateDelegate throws for another signature.
            foreach (MethodInfo method in type.GetMethods(Anywhere))
            {
                if (method.GetCustomAttribute<DataCheckAttribute>() is { } check)
                    yield return new DataCheck(check.Paths, method.CreateDelegate<Func<IEnumerable<string>>>());
            }
        }
    }

    /// <summary>
    /// The added slash keeps data/weapons from claiming data/weapons2/a.json.
    /// </summary>
    public bool Reads(string file) => Paths.Any(path => file == path || file.StartsWith($"{path}/", StringComparison.Ordinal));

    static IEnumerable<string> ProblemsIn(string path, Type type)
    {
        string place = AssetFolder.PathOf(path);
        if (File.Exists(place))
            return DataFile.ProblemsOf(path, type);
        // Only JSON files directly in the folder are read, in ordinal order, so that reports come
        // out alike everywhere.
        return Directory.Exists(place)
            ? Directory.EnumerateFiles(place, "*.json").Order(StringComparer.Ordinal).SelectMany(file => DataFile.ProblemsOf($"{path}/{Path.GetFileName(file)}", type))
            : [$"assets/{path} is missing; {type.Name} is read from there."];
    }
}
