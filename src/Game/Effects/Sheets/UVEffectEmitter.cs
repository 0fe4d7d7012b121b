using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>A fixed number of copies of one effect, which play wherever they are wanted. All of them are one draw call.</summary>
public sealed class UVEffectEmitter : Component
{
    UVEffect[] effects = [];
    QuadMesh mesh = null!;

    int VerticesPerEffect => effects[0].Animators.Length * QuadMesh.Corners;

    /// <param name="effect">The template. It stays as it is.</param>
    public static UVEffectEmitter Create(UVEffect effect, int count)
    {
        ArgumentNullException.ThrowIfNull(effect);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(count);
        UVEffectEmitter emitter = new SceneObject($"{effect.Owner.Name} emitter").Add(new UVEffectEmitter());
        emitter.Setup(effect, count);
        return emitter;
    }

    /// <summary>Plays a copy from its beginning, wherever it was.</summary>
    /// <param name="index">Which copy.</param>
    /// <param name="flags">See <see cref="UVEffect.Play"/>.</param>
    public void Emit(int index, Vector3 position, Quaternion rotation, ReadOnlySpan<bool> flags = default)
    {
        UVEffect copy = effects[index];
        copy.Transform.SetPose(position, rotation);
        copy.Owner.Active = true;
        copy.CopyWorldVertices(mesh.Vertices.AsSpan(index * VerticesPerEffect));
        copy.Play(flags);
    }

    /// <summary>Turns a copy on its place while it plays.</summary>
    public void Turn(int index, Quaternion rotation)
    {
        effects[index].Transform.Rotation = rotation;
        effects[index].CopyWorldVertices(mesh.Vertices.AsSpan(index * VerticesPerEffect));
    }

    public bool IsPlaying(int index) => effects[index].IsAnyPlaying();

    public override void Update(float seconds)
    {
        for (int i = 0; i < effects.Length; i++)
        {
            if (!effects[i].Owner.Active)
                continue;
            if (effects[i].IsAnyPlaying())
                effects[i].WriteFrameUVs(mesh.Coordinates.AsSpan(i * VerticesPerEffect));
            else
                effects[i].Owner.Active = false;
        }
    }

    void Setup(UVEffect template, int count)
    {
        effects = new UVEffect[count];
        for (int i = 0; i < count; i++)
        {
            effects[i] = template.Owner.Clone(Owner, active: true).Require<UVEffect>();
            effects[i].SetBatched();
            effects[i].Owner.Active = false;
        }

        mesh = Owner.Add(new QuadMesh { Texture = effects[0].Animators[0].Texture });
        mesh.SetCount(count * effects[0].Animators.Length);
    }
}
