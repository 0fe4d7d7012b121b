namespace Quorvane.Zandrove.Player;

/// <summary>The looks that players of one side may have. One file of <c>assets/data/characters</c>.</summary>
[DataIn(Folder)]
public sealed record PlayerCharacters
{
    public const string Folder = "data/characters";

    /// <summary>The first part of the models' names.</summary>
    [NotEmpty]
    public required string Character { get; init; }

    /// <summary>The second part. It must not hold an underscore.</summary>
    [NotEmpty]
    public required string[] Skins { get; init; }

    /// <summary>A picture with the heads of all skins side by side, in the order of <see cref="Skins"/>.</summary>
    public string FacesPath => $"pictures/characters/{Character}.png";

    /// <summary>How many of each skin so many players need: they share them out, and one is left for who comes before another has gone.</summary>
    public int CountPerSkin(int players) => ((players + Skins.Length - 1) / Skins.Length) + 1;
}
