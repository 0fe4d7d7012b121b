using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>All animators on an object and below it, as one effect.</summary>
public sealed class UVEffect : Component
{
    [NotCloned]
    public UVTextureAnimator[] Animators
    {
        get => field ??= [.. Owner.GetAllBelow<UVTextureAnimator>(includeInactive: true)];
        set;
    }

    /// <param name="flags">False leaves an animator out; those that have none play.</param>
    public void Play(ReadOnlySpan<bool> flags = default)
    {
        for (int i = 0; i < Animators.Length; i++)
        {
            if (i < flags.Length && !flags[i])
                Animators[i].PlaySkipped();
            else
                Animators[i].Play();
        }
    }

    public bool IsAnyPlaying()
    {
        foreach (UVTextureAnimator animator in Animators)
        {
            if (animator.IsPlaying)
                return true;
        }

        return false;
    }

    public void SetBatched()
    {
        foreach (UVTextureAnimator animator in Animators)
            animator.SetBatched();
    }

    /// <param name="vertices">Four for each animator.</param>
    public void CopyWorldVertices(Span<Vector3> vertices)
    {
        for (int i = 0; i < Animators.Length; i++)
            Animators[i].CopyWorldVertices(vertices[(i * QuadMesh.Corners)..]);
    }

    /// <param name="uvs">Four for each animator.</param>
    public void WriteFrameUVs(Span<Vector2> uvs)
    {
        for (int i = 0; i < Animators.Length; i++)
            Animators[i].WriteFrameUVs(uvs[(i * QuadMesh.Corners)..]);
    }
}
