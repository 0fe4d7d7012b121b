namespace Quorvane.Engine;

/// <summary>
/// What bursts out of a place: one or more kinds of particles, as a data file tells, and perhaps a flash of light. Its name
/// is the file's.
/// </summary>
public sealed record ParticleEffect
{
    [NotEmpty]
    public required ParticleKind[] Kinds { get; init; }

    /// <summary>The light that it throws on everything around.</summary>
    public FlashLook? Light { get; init; }

    internal static ParticleEffect Read(string path)
    {
        ParticleEffect effect = DataFile.Read<ParticleEffect>(path);
        foreach (ParticleKind kind in effect.Kinds)
            kind.Prepare(path);
        effect.Light?.Prepare(path);
        return effect;
    }
}
