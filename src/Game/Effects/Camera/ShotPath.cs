using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Effects;

/// <summary>
/// Shows in the picture of a death from where the shot came: a ring lies where the killer stood, who runs on meanwhile, and arrows on the
/// ground lead from there to the player.
/// </summary>
public sealed class ShotPath : Component
{
    const int MostArrows = 14;

    /// <summary>In metres. Long ways have fewer arrows, not smaller ones.</summary>
    const float BetweenArrows = 1.1f, ArrowWidth = 0.5f, ArrowLength = 0.34f, RingRadius = 0.62f, RingWidth = 0.1f, AboveGround = 0.03f;

    /// <summary>Neither ring nor body lies on an arrow. Metres.</summary>
    const float FromKiller = 1.2f, ToPlayer = 1;

    /// <summary>From the height of a chest: so deep the ground may lie, in metres.</summary>
    const float Chest = 1.2f, Deepest = 6;

    const int RingCorners = 20;

    readonly Material material = new() { Name = "Shot's way", Shading = Shading.Unlit, Tint = Colors.Danger };
    readonly MeshRenderer[] arrows = new MeshRenderer[MostArrows];
    MeshRenderer ring = null!;

    public override void OnCreated()
    {
        ring = AddMark(MakeRing());
        ModelMesh arrow = MakeArrow();
        for (int i = 0; i < MostArrows; i++)
            arrows[i] = AddMark(arrow);
    }

    /// <param name="from">Where the killer stood.</param>
    /// <param name="to">Where the player stood.</param>
    public void Show(Vector3 from, Vector3 to)
    {
        Place(ring, from, Quaternion.Identity);
        Vector3 way = to - from;
        float length = way.Length() - FromKiller - ToPlayer;
        int count = Math.Clamp((int)(length / BetweenArrows) + 1, 0, MostArrows);
        Vector3 direction = way == default ? default : Vector3.Normalize(way);
        Quaternion look = Rotations.Look(direction with { Y = 0 }, Vector3.UnitY);
        for (int i = 0; i < MostArrows; i++)
        {
            arrows[i].Enabled = i < count && length > 0;
            if (arrows[i].Enabled)
                Place(arrows[i], from + (direction * (FromKiller + (length * i / Math.Max(1, count - 1)))), look);
        }
    }

    public void Hide()
    {
        ring.Enabled = false;
        foreach (MeshRenderer arrow in arrows)
            arrow.Enabled = false;
    }

    MeshRenderer AddMark(ModelMesh mesh) => new SceneObject(mesh.Name).Add(new MeshRenderer { Mesh = mesh, Material = material, CastsShadow = false, Enabled = false });

    /// <summary>On the ground below a place: there may be stairs on the way.</summary>
    void Place(MeshRenderer mark, Vector3 feet, Quaternion look)
    {
        Vector3 chest = feet + new Vector3(0, Chest, 0);
        mark.Enabled = World.Physics.CastRay(chest, -Vector3.UnitY, Deepest, out RayHit ground, (int)Layers.BulletMask);
        if (mark.Enabled)
            mark.Transform.SetPose(ground.Point + new Vector3(0, AboveGround, 0), look);
    }

    /// <summary>Without a shaft, pointing ahead.</summary>
    static ModelMesh MakeArrow()
    {
        const float half = ArrowWidth / 2, thick = ArrowLength / 2;
        return new ModelMesh("Arrow of the shot's way", [new(-half, 0, 0), new(-half, 0, thick), new(0, 0, ArrowLength), new(0, 0, ArrowLength + thick), new(half, 0, 0), new(half, 0, thick)], [0, 1, 2, 1, 3, 2, 2, 3, 5, 2, 5, 4]);
    }

    static ModelMesh MakeRing()
    {
        var positions = new Vector3[RingCorners * 2];
        var indices = new ushort[RingCorners * 6];
        for (int i = 0; i < RingCorners; i++)
        {
            var (x, z) = MathF.SinCos(MathF.Tau * i / RingCorners);
            positions[i * 2] = new Vector3(x, 0, z) * RingRadius;
            positions[(i * 2) + 1] = new Vector3(x, 0, z) * (RingRadius + RingWidth);
            int next = (i + 1) % RingCorners * 2;
            ReadOnlySpan<int> corners = [i * 2, (i * 2) + 1, next, next, (i * 2) + 1, next + 1];
            for (int corner = 0; corner < corners.Length; corner++)
                indices[(i * corners.Length) + corner] = (ushort)corners[corner];
        }

        return new ModelMesh("Killer's place", positions, indices);
    }
}
