namespace Quorvane.Data;

/// <summary>
/// Says where records of a type are: in one file of the assets folder, or in every JSON file of a folder. <c>./run check</c> reads them all.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class DataInAttribute(string path) : Attribute
{
    public string Path => path;

    /// <summary>The file holds many of them, each under a name.</summary>
    public bool ByName { get; init; }
}
