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

    /// <summary>
    /// A mesh of some triangles of another, with only the corners that they use. The last corner of each triangle faces as the
    /// triangle does: flat shading asks no other.
    /// </summary>
    static ModelMesh Part(ModelMesh mesh, List<ushort> corners)
    {
        var numbers = new Dictionary<ushort, ushort>();
        var used = new List<int>();
        var normals = new List<Vector3>();
        var indices = new ushort[corners.Count];
        for (int i = 0; i < indices.Length; i++)
        {
            if (!numbers.TryGetValue(corners[i], out ushort number))
                numbers.Add(corners[i], number = Add(corners[i]));
            indices[i] = number;
        }

        for (int i = 0; i < indices.Length; i += 3)
            Face(indices.AsSpan(i, 3));
        return new ModelMesh(mesh.Name, Pick(mesh.Positions, used)!, indices)
        {
            Material = mesh.Material,
            Normals = [.. normals],
            Colors = Pick(mesh.Colors, used),
            Coordinates = Pick(mesh.Coordinates, used),
        };

        ushort Add(int corner)
        {
            used.Add(corner);
            normals.Add(default);
            return (ushort)(used.Count - 1);
        }

        void Face(Span<ushort> triangle)
        {
            Vector3 a = mesh.Positions[used[triangle[0]]];
            Vector3 normal = Vector3.Normalize(Vector3.Cross(mesh.Positions[used[triangle[1]]] - a, mesh.Positions[used[triangle[2]]] - a));
            for (int turn = 0; turn < 3; turn++)
            {
                Vector3 taken = normals[triangle[2]];
                if (taken == default || Vector3.Dot(taken, normal) > 0.999f)
                {
                    normals[triangle[2]] = normal;
                    return;
                }

                (triangle[0], triangle[1], triangle[2]) = (triangle[1], triangle[2], triangle[0]);
            }

            triangle[2] = Add(used[triangle[2]]);
            normals[^1] = normal;
        }
    }

    static T[]? Pick<T>(T[]? values, List<int> numbers) => values == null ? null : [.. numbers.Select(n => values[n])];
}
