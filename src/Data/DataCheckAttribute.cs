namespace Quorvane.Data;

/// <summary>
/// Marks a static method that <c>./run check</c> calls. It looks at one kind of data or asset and returns one line for each problem: which
/// file, what is wrong, what to do. For a record that only has to be read, <see cref="DataInAttribute"/> is enough.
/// </summary>
/// <param name="paths">Files, and folders of files, that the check reads whole.</param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class DataCheckAttribute(params string[] paths) : Attribute
{
    public IReadOnlyList<string> Paths => paths;
}
