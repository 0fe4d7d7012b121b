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
        Dictionary<Vector2, Vector3> lenders = FindLenders(mesh);
        var cells = new Dictionary<(int X, int Z), List<ushort>>();
        for (int i = 0; i < mesh.Indices.Length; i += 3)
        {
            Vector3 centre = (mesh.Positions[mesh.Indices[i]] + mesh.Positions[mesh.Indices[i + 1]] + mesh.Positions[mesh.Indices[i + 2]]) / 3;
            var cell = ((int)MathF.Floor(centre.X / cellMetres), (int)MathF.Floor(centre.Z / cellMetres));
            if (!cells.TryGetValue(cell, out List<ushort>? corners))
                cells.Add(cell, corners = []);
            corners.AddRange(mesh.Indices.AsSpan(i, 3));
        }

        return cells.Values.Select(corners => Part(mesh, corners, lenders));
    }

    /// <summary>
    /// Edges of boards and frames are too narrow for a place of their own in the lightmap: they borrow one along the side of the wide face next to
    /// them. How the sun meets that face tells what its light means, so they borrow its normal, too.
    /// </summary>
    /// <returns>Normals by places in the lightmap.</returns>
    static Dictionary<Vector2, Vector3> FindLenders(ModelMesh mesh)
    {
        var lenders = new Dictionary<Vector2, Vector3>();
        if (mesh.Coordinates is not { } places)
            return lenders;
        for (int i = 0; i < mesh.Indices.Length; i += 3)
        {
            ReadOnlySpan<ushort> triangle = mesh.Indices.AsSpan(i, 3);
            if (!Borrows(places, triangle))
                continue;
            foreach (ushort corner in triangle)
                lenders[places[corner]] = default;
        }

        for (int i = 0; i < mesh.Indices.Length; i += 3)
        {
            ReadOnlySpan<ushort> triangle = mesh.Indices.AsSpan(i, 3);
            if (Borrows(places, triangle))
                continue;
            foreach (ushort corner in triangle)
            {
                if (lenders.ContainsKey(places[corner]))
                    lenders[places[corner]] = NormalOf(mesh, triangle);
            }
        }

        return lenders;
    }

    static bool Borrows(Vector2[] places, ReadOnlySpan<ushort> triangle)
    {
        Vector2 a = places[triangle[0]], b = places[triangle[1]], c = places[triangle[2]];
        return a == b || b == c || c == a;
    }

    static Vector3 NormalOf(ModelMesh mesh, ReadOnlySpan<ushort> triangle)
    {
        Vector3 a = mesh.Positions[triangle[0]];
        return Vector3.Normalize(Vector3.Cross(mesh.Positions[triangle[1]] - a, mesh.Positions[triangle[2]] - a));
    }

    /// <summary>
    /// A mesh of some triangles of another, with only the corners that they use. The last corner of each triangle faces as the
    /// triangle does: flat shading asks no other.
    /// </summary>
    static ModelMesh Part(ModelMesh mesh, List<ushort> corners, Dictionary<Vector2, Vector3> lenders)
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
        Vector2[]? places = Pick(mesh.Coordinates, used);
        if (lenders.Count > 0)
            Lend(places!);
        return new ModelMesh(mesh.Name, Pick(mesh.Positions, used)!, indices)
        {
            Material = mesh.Material,
            Normals = [.. normals],
            Colors = Pick(mesh.Colors, used),
            Coordinates = places,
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

        // The order of corners stays as it is: what is seen from where is known by it.
        void Lend(Vector2[] places)
        {
            var kept = new HashSet<ushort>();   // last corners of wide faces
            for (int i = 0; i < indices.Length; i += 3)
            {
                if (!Borrows(places, indices.AsSpan(i, 3)))
                    kept.Add(indices[i + 2]);
            }

            for (int i = 0; i < indices.Length; i += 3)
            {
                ushort last = indices[i + 2];
                if (Borrows(places, indices.AsSpan(i, 3)) && !kept.Contains(last) && lenders[places[last]] is var lent && lent != default)
                    normals[last] = lent;
            }
        }
    }

    static T[]? Pick<T>(T[]? values, List<int> numbers) => values == null ? null : [.. numbers.Select(n => values[n])];
}
