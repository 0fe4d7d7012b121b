/*
 * Splits a model into its body, its separate parts and one mesh that joins the body with parts
 * that can be drawn along with it. Of finds the body by name and picks the parts; Merge then bakes
 * them in where PlaceOf puts them. Merged parts stay in PartMeshes too, and MergedParts tells
 * which ones MergedMesh already holds.
 */
using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Weapons;

/// <summary>A weapon's meshes for one kind of view.</summary>
/// <param name="MainMesh">The body without the parts.</param>
/// <param name="PartMeshes">By the names of the parts.</param>
/// <param name="MergedMesh">The body with the parts that are always there and look like it, as they rest.</param>
/// <param name="MergedParts">Which those are.</param>
public sealed record WeaponLodMeshes(
    ModelMesh MainMesh, IReadOnlyDictionary<string, ModelMesh> PartMeshes, ModelMesh MergedMesh, IReadOnlySet<string> MergedParts)
{
    public static WeaponLodMeshes Of(Model model)
    {
        ArgumentNullException.ThrowIfNull(model);
        const string body = nameof(WeaponPart.Weapon);
        ModelMesh main = model.Find(body)?.Meshes.FirstOrDefault()
            ?? throw new AssetException($"assets/{model.Name} has no mesh \"{body}\". Give its body that name.");
        ModelPart[] parts = [.. model.Parts.Where(p => p.Name != body && p.Meshes.Length > 0)];
        // The merged mesh has a single material, the body's, so a part with another one must stay
        // separate.
        ModelPart[] merged = [.. parts.Where(p => p.Meshes[0].Material == main.Material && !WeaponMap.IsHiddenAtRest(p.Name))];
        return new WeaponLodMeshes(main, parts.ToDictionary(p => p.Name, p => p.Meshes[0]), Merge(main, merged), merged.Select(p => p.Name).ToHashSet());
    }

    static ModelMesh Merge(ModelMesh main, ModelPart[] parts)
    {
        (ModelMesh Mesh, Matrix4x4 Place)[] pieces = [(main, Matrix4x4.Identity), .. parts.Select(p => (p.Meshes[0], PlaceOf(p)))];
        var indices = new List<ushort>();
        int first = 0;
        foreach (var (mesh, _) in pieces)
        {
            // Indices count from their own mesh's start, so they move up by the vertices before
            // it: after a body of 100, a part's index 3 becomes 103. The sum must fit a ushort.
            indices.AddRange(mesh.Indices.Select(i => (ushort)(first + i)));
            first += mesh.Positions.Length;
        }

        // Positions, normals, colours and coordinates must all follow the order of pieces, on
        // which the shifted indices rely.
        return new ModelMesh(main.Name, [.. pieces.SelectMany(p => p.Mesh.Positions.Select(v => Vector3.Transform(v, p.Place)))], [.. indices])
        {
            Material = main.Material,
            Normals = [.. pieces.SelectMany(p => p.Mesh.Normals!.Select(n => Vector3.TransformNormal(n, p.Place)))],
            Colors = [.. pieces.SelectMany(p => p.Mesh.Colors!)],
            Coordinates = [.. pieces.SelectMany(p => p.Mesh.Coordinates!)],
        };
    }

    /// <summary>
    /// Scale, then turn, then move: with scale 2 and offset 3, x = 1 lands at 5; moving first would
    /// give 8.
    /// </summary>
    static Matrix4x4 PlaceOf(ModelPart part) =>
        Matrix4x4.CreateScale(part.Scale) * Matrix4x4.CreateFromQuaternion(part.Rotation) * Matrix4x4.CreateTranslation(part.Position);
}
