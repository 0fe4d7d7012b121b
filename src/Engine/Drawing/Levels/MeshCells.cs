using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// Cuts level meshes into cells along a grid, so that the renderer can leave out what is out of sight, draw near things
/// first, and look for shadows only where some may fall.
/// </summary>
static class MeshCells
{
    public static IEnumerable<ModelMesh> Cut(ModelMesh mesh, float cellMetres)
    {
        var cells = new Dictionary<(int X, int Z), List<ushort>>();
        for (int i = 0; i < mesh.Indices.Length; i += 3)
        {
            Vector3 centre = (mesh.Positions[mesh.Indices[i]] + mesh.Positions[mesh.Indices[i + 1]] + mesh.Positions[mesh.Indices[i + 2]]) / 3;
            var cell = ((int)MathF.Floor(centre.X / cellMetres), (int)MathF.Floor(centre.Z / cellMetres));
            if (!cells.TryGetValue(cell, out List<ushort>? corners))
                cells.Add(cell, corners = []);
            corners.AddRange(mesh.Indices.AsSpan(i, 3));
        }

        return cells.Values.Select(corners => Part(mesh, corners));
    }

    /// <summary>A mesh of some triangles of another, with only the corners that they use.</summary>
    static ModelMesh Part(ModelMesh mesh, List<ushort> corners)
    {
        var numbers = new Dictionary<ushort, ushort>();
        var used = new List<int>();
        var indices = new ushort[corners.Count];
        for (int i = 0; i < indices.Length; i++)
        {
            if (!numbers.TryGetValue(corners[i], out ushort number))
            {
                number = (ushort)used.Count;
                numbers.Add(corners[i], number);
                used.Add(corners[i]);
            }

            indices[i] = number;
        }

        return new ModelMesh(mesh.Name, Pick(mesh.Positions, used)!, indices)
        {
            Material = mesh.Material,
            Normals = Pick(mesh.Normals, used),
            Colors = Pick(mesh.Colors, used),
            Coordinates = Pick(mesh.Coordinates, used),
        };
    }

    static T[]? Pick<T>(T[]? values, List<int> numbers) => values == null ? null : [.. numbers.Select(n => values[n])];
}
