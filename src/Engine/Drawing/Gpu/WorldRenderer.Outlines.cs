using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Quorvane.Engine;

/// <summary>
/// Lines around things. Each thing is first drawn a little larger, in one colour and without depth, and then itself over that: what is left is a
/// line of constant width around the whole of it, also where it covers itself. All lines come before all things, for that changes programs least;
/// but who stands behind somebody would cover their line, and both would be one clump. So what lies before others in the picture is drawn after them.
/// </summary>
sealed partial class WorldRenderer
{
    /// <summary>Rows of a picture in whose pixels the width of lines is given.</summary>
    const float UsualRows = 720;

    /// <summary>What a wall hides is so much darker than its line.</summary>
    const float HiddenShade = 0.45f;

    readonly List<OutlineGroup> groups = [];
    readonly List<VisibleMesh> together = [];

    /// <param name="rows">Of the picture.</param>
    void DrawOutlined(CameraView view, int rows)
    {
        float pixel = 2 / (view.Camera.Projection(1).M22 * Math.Min(rows, UsualRows));   // metres, one metre away
        FindGroups(view);
        for (int first = 0, next = 0; first < groups.Count; first = next)
        {
            together.Clear();
            for (; next < groups.Count && !LiesOnAny(first, next); next++)
            {
                foreach (VisibleMesh item in view.Outlined)
                {
                    if (item.Renderer.Outline?.Group == groups[next].Number)
                        together.Add(item);
                }
            }

            Rlgl.DisableDepthMask();
            DrawOutlines(view, pixel, areSkinned: true);
            DrawOutlines(view, pixel, areSkinned: false);
            Rlgl.EnableDepthMask();
            DrawItems(view, together);
        }
    }

    /// <summary>The farthest first.</summary>
    void FindGroups(CameraView view)
    {
        groups.Clear();
        Matrix4x4 toEye = view.Camera.View;
        foreach (VisibleMesh item in view.Outlined)
        {
            int number = item.Renderer.Outline!.Value.Group;
            Bounds box = item.Renderer.Bounds.Transformed(toEye);
            int i = 0;
            while (i < groups.Count && groups[i].Number != number)
                i++;
            if (i == groups.Count)
                groups.Add(new OutlineGroup(number, box));
            else
                groups[i] = new OutlineGroup(number, new Bounds(Vector3.Min(groups[i].Box.Least, box.Least), Vector3.Max(groups[i].Box.Greatest, box.Greatest)));
        }

        StableSort.Sort(CollectionsMarshal.AsSpan(groups), static (a, b) => b.Depth.CompareTo(a.Depth));
    }

    /// <summary>Whether it may cover one of those from the first one on that come before it.</summary>
    bool LiesOnAny(int first, int number)
    {
        for (int i = first; i < number; i++)
        {
            if (groups[i].InPicture.Touches(groups[number].InPicture))
                return true;
        }

        return false;
    }

    void DrawOutlines(CameraView view, float pixel, bool areSkinned)
    {
        ShaderProgram? program = null;
        foreach (VisibleMesh item in together)
        {
            if (item.Skinned != null != areSkinned || item.Renderer.Outline is not { } line)
                continue;
            if (program == null)
            {
                program = areSkinned ? shaders.OutlineSkinned : shaders.Outline;
                Begin(program, view);
            }

            if (item.Skinned != null)
                program.Set("bones", item.Skinned.UpdatePalette());
            else
                program.Set("toWorld", item.Renderer.Transform.Matrix);
            var tint = new Vector4(line.Color.R, line.Color.G, line.Color.B, line.Color.A) / 255;
            GpuMesh shape = graphics.UploadShape(item.Skinned?.FarMesh ?? item.Mesh);
            program.Set("tint", tint);
            program.Set("width", line.Width * pixel);
            if (line.IsThroughWalls)
                DrawThroughWalls(program, shape, tint);
            else
                shape.Draw();
        }
    }

    /// <summary>The whole line, and within it what is hidden; the rest of the thing is drawn over that.</summary>
    void DrawThroughWalls(ShaderProgram program, GpuMesh shape, Vector4 tint)
    {
        Rlgl.DisableDepthTest();
        shape.Draw();
        Rlgl.EnableDepthTest();
        program.Set("tint", (tint * HiddenShade) with { W = tint.W });
        program.Set("width", 0f);
        Functions.DrawWhatIsHidden(true);
        shape.Draw();
        Functions.DrawWhatIsHidden(false);
    }

    /// <summary>What has one line around all of it.</summary>
    /// <param name="Box">As the eye sees it: to the right, up and forward.</param>
    readonly record struct OutlineGroup(int Number, Bounds Box)
    {
        public float Depth => Box.Centre.Z;

        /// <summary>On a pane one metre before the eye.</summary>
        public Bounds InPicture => new(OnPane(Box.Least), OnPane(Box.Greatest));

        Vector3 OnPane(Vector3 corner) => new Vector3(corner.X, corner.Y, 0) / Math.Max(Depth, 0.1f);
    }
}
