namespace Quorvane.Engine;

/// <summary>Lets the player choose a file of the machine.</summary>
public interface IFilePicker
{
    /// <summary>False where nothing can ask the player for a file.</summary>
    bool IsAvailable { get; }

    /// <summary>The chosen file's path, or null if the player chose none.</summary>
    /// <param name="title">Above the choice.</param>
    /// <param name="endings">The kinds of file to offer, for example <c>.png</c>.</param>
    Task<string?> PickAsync(string title, IReadOnlyList<string> endings);
}
