namespace Quorvane.Zandrove;

/// <summary>Something that the game can't do without is not among its assets.</summary>
public sealed class ResourceNotFoundException(string resource) : Exception($"The assets have no {resource}.");
