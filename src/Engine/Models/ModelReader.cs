/*
 * Turns a glTF scene into a Model in one pass, starting at Read. ParentsFirst fixes the order of
 * the nodes, and each node becomes a part at the same index, so a part's parent number is its
 * parent's place in that list. A part with a single mesh and a far counterpart also gets a
 * simplified mesh, made from the already mirrored one. Skeleton and clips are read separately and
 * refer to nodes by name, while the joint numbers in the meshes count along the skeleton's bones.
 * The Mirror overloads must be applied to positions, rotations and matrices alike, or meshes,
 * bones and clips would no longer fit together.
 */
using System.Numerics;
using SharpGLTF.Schema2;
using SharpGLTF.Validation;

namespace Quorvane.Engine;

/// <summary>
/// Reads binary glTF files. They are right-handed; this is the one place that mirrors them, with everything in them:
/// x becomes −x, rotations (x, −y, −z, w), and triangles turn round.
/// </summary>
static class ModelReader
{
    /// <summary>Metres. Two pixels of a soldier who stands six metres away.</summary>
    const float MiddleError = 0.02f;

    /// <summary>
    /// An IOException reaches the caller unchanged; other failures, those of the simplifier
    /// included, become an AssetException that names the asset.
    /// </summary>
    public static Model Read(string path)
    {
        string file = AssetFolder.PathOf(path);
        try
        {
            ModelRoot root = ModelRoot.Load(file, new ReadSettings { Validation = ValidationMode.Skip });
            List<Node> nodes = ParentsFirst(root);
            return new Model(path, [.. nodes.Select(n => AddMiddleMesh(ReadPart(n, nodes), nodes))], ReadSkeleton(root), ReadClips(root));
        }
        catch (Exception e) when (e is not IOException)
        {
            throw new AssetException($"assets/{path} can't be used as a model: {e.Message}");
        }
    }

    /// <summary>
    /// Goes depth first from each root, so a parent is listed before its children.
    /// ModelObjects.Place relies on this: it looks up a part's parent among the objects it has
    /// already made.
    /// </summary>
    static List<Node> ParentsFirst(ModelRoot root)
    {
        var nodes = new List<Node>();
        void Add(Node node)
        {
            nodes.Add(node);
            foreach (Node child in node.VisualChildren)
                Add(child);
        }

        foreach (Node node in root.LogicalNodes.Where(n => n.VisualParent == null))
            Add(node);
        return nodes;
    }

    static ModelPart ReadPart(Node node, List<Node> nodes)
    {
        // The scale stays as it is, because mirroring along an axis changes its sign twice.
        Matrix4x4.Decompose(node.LocalMatrix, out Vector3 scale, out Quaternion rotation, out Vector3 position);
        return new ModelPart(
            node.Name ?? "",
            node.VisualParent == null ? -1 : nodes.IndexOf(node.VisualParent),
            Mirror(position),
            Mirror(rotation),
            scale,
            node.Mesh == null ? [] : [.. node.Mesh.Primitives.Select(p => ReadMesh(node.Name ?? "", p))],
            node.Skin != null,
            node.Extras?["surface"]?.GetValue<string>())
        {
            // Without extras, or without this key, the comparison with true gives false, and the
            // layer below stays null.
            IsBox = node.Extras?["box"]?.GetValue<bool>() == true,
            Layer = node.Extras?["layer"]?.GetValue<int>(),
        };
    }

    /// <summary>To what is also there for the distance.</summary>
    static ModelPart AddMiddleMesh(ModelPart part, List<Node> nodes) =>
        part.Meshes.Length == 1 && nodes.Exists(n => n.Name == part.Name + ModelObjects.FarSuffix)
            ? part with { MiddleMesh = MeshSimplifier.Simplify(part.Meshes[0], MiddleError) }
            : part;

    static ModelMesh ReadMesh(string name, MeshPrimitive primitive)
    {
        Vector3[] positions = Mirror(primitive.GetVertexAccessor("POSITION").AsVector3Array());
        var indices = primitive.GetIndices();
        // Must come before the casts to ushort below, which would silently wrap larger corner
        // numbers.
        if (positions.Length > ModelMesh.MostVertices)
            throw new InvalidDataException($"\"{name}\" has {positions.Length} corners; split it below {ModelMesh.MostVertices + 1}.");
        var triangles = new ushort[indices.Count];
        for (int i = 0; i + 2 < triangles.Length; i += 3)
        {
            // Mirroring reverses the winding, so the second and third corners change places: 0, 1,
            // 2 becomes 0, 2, 1.
            triangles[i] = (ushort)indices[i];
            triangles[i + 1] = (ushort)indices[i + 2];
            triangles[i + 2] = (ushort)indices[i + 1];
        }

        var normals = primitive.GetVertexAccessor("NORMAL")?.AsVector3Array();
        var coordinates = primitive.GetVertexAccessor("TEXCOORD_0")?.AsVector2Array();
        var (joints, weights) = ReadWeights(primitive);
        return new ModelMesh(name, positions, triangles)
        {
            Material = primitive.Material?.Name ?? "",
            Normals = normals == null ? null : Mirror(normals),
            Colors = ReadColors(primitive.GetVertexAccessor("COLOR_0")),
            Coordinates = coordinates == null ? null : [.. coordinates],
            Joints = joints,
            Weights = weights,
        };
    }

    static uint[]? ReadColors(Accessor? accessor)
    {
        if (accessor == null)
            return null;
        var colors = accessor.AsColorArray();
        var packed = new uint[colors.Count];
        for (int i = 0; i < packed.Length; i++)
        {
            // Adding a half before the cast rounds to the nearest: 0.5 gives 127.5 + 0.5 = 128.
            // The clamp keeps each part within a byte, as 1 gives 255.5, which is cut to 255.
            Vector4 bytes = (Vector4.Clamp(colors[i], Vector4.Zero, Vector4.One) * 255) + new Vector4(0.5f);
            packed[i] = (uint)bytes.X | ((uint)bytes.Y << 8) | ((uint)bytes.Z << 16) | ((uint)bytes.W << 24);
        }

        return packed;
    }

    /// <summary>
    /// Packs two bones per corner, the stronger in the lowest byte. Both arrays are null for a mesh
    /// without joints.
    /// </summary>
    static (uint[]? Joints, uint[]? Weights) ReadWeights(MeshPrimitive primitive)
    {
        if (primitive.GetVertexAccessor("JOINTS_0") is not { } jointAccessor)
            return (null, null);
        var fileJoints = jointAccessor.AsVector4Array();
        var fileWeights = primitive.GetVertexAccessor("WEIGHTS_0").AsVector4Array();
        var joints = new uint[fileJoints.Count];
        var weights = new uint[fileJoints.Count];
        Span<(int Joint, int Weight)> four = stackalloc (int, int)[4];
        for (int i = 0; i < joints.Length; i++)
        {
            Vector4 joint = fileJoints[i];
            // Divided by their sum, so that shares which don't add up to 1 in the file do so here.
            Vector4 weight = fileWeights[i] / Vector4.Dot(fileWeights[i], Vector4.One);
            // What rounding leaves of 255; it may be negative. Shares of 0.5, 0.25, 0.125 and
            // 0.125 become 128, 64, 32 and 32, which is 256, so the rest is −1.
            int rest = 255;
            for (int k = 0; k < 4; k++)
            {
                four[k] = ((int)joint[k], (int)((weight[k] * 255) + 0.5f));
                rest -= four[k].Weight;
            }

            // The strongest two count: to bend a corner with four bones would take the graphics card twice as long. Their shares must
            // still add up to the whole.
            four.Sort(static (a, b) => b.Weight.CompareTo(a.Weight));
            // The strongest takes the rest and the two dropped shares: 128 − 1 + 32 + 32 = 191,
            // and with the second's 64 that makes 255.
            four[0].Weight += rest + four[2].Weight + four[3].Weight;
            for (int k = 0; k < 2; k++)
            {
                joints[i] |= (uint)four[k].Joint << (8 * k);
                weights[i] |= (uint)four[k].Weight << (8 * k);
            }
        }

        return (joints, weights);
    }

    /// <summary>
    /// Takes the first skin only. Bones keep the skin's joint order, because the joint numbers in
    /// the meshes are indices into it.
    /// </summary>
    static Skeleton? ReadSkeleton(ModelRoot root)
    {
        if (root.LogicalSkins.Count == 0)
            return null;
        Skin skin = root.LogicalSkins[0];
        var joints = Enumerable.Range(0, skin.JointsCount).Select(i => skin.GetJoint(i)).ToArray();
        return new Skeleton([.. joints.Select(j => j.Joint.Name)], [.. joints.Select(j => Mirror(j.InverseBindMatrix))]);
    }

    /// <summary>
    /// Of several animations with one name, the last stays.
    /// </summary>
    static Dictionary<string, AnimationClip> ReadClips(ModelRoot root)
    {
        var clips = new Dictionary<string, AnimationClip>();
        foreach (Animation animation in root.LogicalAnimations)
            clips[animation.Name] = ReadClip(animation);
        return clips;
    }

    static AnimationClip ReadClip(Animation animation)
    {
        // One more frame than intervals, since both ends count. At least two, or the division
        // below would be by zero for a very short clip.
        int frames = Math.Max(2, (int)MathF.Round(animation.Duration * AnimationClip.FramesPerSecond) + 1);
        // Stretched a little where the duration isn't a whole number of frames, so that the last
        // frame falls on the end of the clip.
        float frameTime = animation.Duration / (frames - 1);
        var tracks = new List<BoneTrack>();
        // All channels of one node go into one track; a kind of movement that it lacks stays null.
        foreach (var channels in animation.Channels.GroupBy(c => c.TargetNode))
        {
            Quaternion[]? rotations = null;
            Vector3[]? positions = null;
            foreach (AnimationChannel channel in channels)
            {
                if (channel.GetRotationSampler() is { } rotation)
                {
                    rotations = Sample(rotation.GetLinearKeys(), frames, frameTime, static (a, b, part) => Quaternion.Lerp(a, b, part));
                    for (int i = 0; i < frames; i++)
                    {
                        rotations[i] = Mirror(rotations[i]);
                        // q and −q are the same rotation. Each is compared with its predecessor
                        // after that one's own change of sign, so the choice carries on through
                        // the whole track.
                        if (i > 0 && Quaternion.Dot(rotations[i - 1], rotations[i]) < 0)
                            rotations[i] = -rotations[i];   // neighbours on one side, so that the player may blend them plainly
                    }
                }
                else if (channel.GetTranslationSampler() is { } translation)
                {
                    positions = Sample(translation.GetLinearKeys(), frames, frameTime, Vector3.Lerp);
                    for (int i = 0; i < frames; i++)
                        positions[i] = Mirror(positions[i]);
                }
            }

            // A channel without a target node has nothing to move and is left out.
            if (channels.Key != null)
                tracks.Add(new BoneTrack(channels.Key.Name, rotations, positions));
        }

        return new AnimationClip(animation.Name, animation.Duration, frames, [.. tracks]) { Notes = animation.Extras?.ToJsonString() };
    }

    /// <summary>Values at even times from keys that lie anywhere.</summary>
    static T[] Sample<T>(IEnumerable<(float Time, T Value)> keys, int frames, float frameTime, Func<T, T, float, T> blend)
    {
        var values = new T[frames];
        int frame = 0;
        (float Time, T Value)? before = null;
        foreach (var key in keys)
        {
            // Each key fills the frames up to its own time, and `frame` carries on from there, so
            // keys must come in order of time. With keys 0 at 0 s and 10 at 1 s and frames 0.5 s
            // apart, the first fills frame 0 and the second gives 5 and 10. The small tolerance
            // keeps a frame with its key despite rounding.
            for (; frame < frames && frame * frameTime <= key.Time + 1e-5f; frame++)
            {
                // Frames before the first key take its value. Two keys at the same time aren't
                // blended, which would divide by zero.
                values[frame] = before is { } last && key.Time > last.Time
                    ? blend(last.Value, key.Value, Math.Clamp(((frame * frameTime) - last.Time) / (key.Time - last.Time), 0, 1))
                    : key.Value;
            }

            before = key;
        }

        // After the last key its value holds. Without any keys the values stay at their default.
        for (; frame < frames && before is { } end; frame++)
            values[frame] = end.Value;
        return values;
    }

    static Vector3 Mirror(Vector3 v) => new(-v.X, v.Y, v.Z);

    /// <summary>
    /// Turns about x stay the same, while those about y and z go the other way.
    /// </summary>
    static Quaternion Mirror(Quaternion q) => new(q.X, -q.Y, -q.Z, q.W);

    static Matrix4x4 Mirror(Matrix4x4 m)
    {
        // Changes the sign where exactly one of row and column belongs to x, as if mirrored before
        // and after the transform. M11 would change twice and so stays; M41 is the shift along x.
        m.M12 = -m.M12;
        m.M13 = -m.M13;
        m.M21 = -m.M21;
        m.M31 = -m.M31;
        m.M41 = -m.M41;
        return m;
    }

    static Vector3[] Mirror(IList<Vector3> values)
    {
        var mirrored = new Vector3[values.Count];
        for (int i = 0; i < mirrored.Length; i++)
            mirrored[i] = Mirror(values[i]);
        return mirrored;
    }
}
