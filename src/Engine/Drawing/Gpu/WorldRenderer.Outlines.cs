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

    /// <summary>
    /// Around the line of whatever lies before another thing with a line there is a dark one, so many pixels wide: where both were red, nobody could count
    /// the people in a doorway.
    /// </summary>
    const float Between = 1.4f;

    internal static readonly Color BetweenColor = Color.Hex(0x24040C);

    readonly List<OutlineGroup> groups = [];
    readonly List<VisibleMesh> together = [];

    /// <param name="rows">Of the picture.</param>
    void DrawOutlined(CameraView view, int rows)
    {
        float pixel = PixelOf(view, rows);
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
            if (first > 0)
                DrawOutlines(view, pixel, isBetween: true);
            DrawOutlines(view, pixel);
            if (together.Exists(static item => item.Renderer.Outline is { IsThroughWalls: true }))
                DrawThroughWalls(view, pixel);
            Rlgl.EnableDepthMask();
            DrawItems(view, together);
        }
    }

    /// <summary>In metres, one metre away.</summary>
    static float PixelOf(CameraView view, int rows) => 2 / (view.Camera.Projection(1).M22 * Math.Min(rows, UsualRows));

    /// <summary>
    /// Around what lets light through, nothing may be drawn below it. So its shape is kept free first, as if it stood right before the eye: with its own
    /// depth, pockets and chins had lines, too. Simple shapes are open in places, so both sides count.
    /// </summary>
    void DrawLinesOfGlass(CameraView view, int rows)
    {
        if (view.OutlinedGlass.Count == 0)
            return;
        together.Clear();
        together.AddRange(view.OutlinedGlass);
        Matrix4x4 toClip = view.ToClip;
        view.ToClip = AtDepth(toClip, NearestDepth(0, views.Count));
        Rlgl.DisableBackfaceCulling();
        BeginGlassDepth();
        DrawOutlines(view, 0);
        EndGlassDepth();
        view.ToClip = toClip;
        DrawOutlines(view, PixelOf(view, rows));
        Rlgl.EnableBackfaceCulling();
    }

    static Matrix4x4 AtDepth(Matrix4x4 toClip, float depth) =>
        toClip with { M13 = toClip.M14 * depth, M23 = toClip.M24 * depth, M33 = toClip.M34 * depth, M43 = toClip.M44 * depth };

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

    /// <param name="opacityOf">Which opacity to leave in the picture for what is seen through walls. Null to draw all lines.</param>
    /// <param name="isBetween">Draws the dark around the lines in their place.</param>
    void DrawOutlines(CameraView view, float pixel, Func<Outline, float>? opacityOf = null, bool isBetween = false)
    {
        DrawOutlines(view, pixel, opacityOf, isBetween, areSkinned: true);
        DrawOutlines(view, pixel, opacityOf, isBetween, areSkinned: false);
    }

    void DrawOutlines(CameraView view, float pixel, Func<Outline, float>? opacityOf, bool isBetween, bool areSkinned)
    {
        ShaderProgram? program = null;
        foreach (VisibleMesh item in together)
        {
            if (item.Skinned != null != areSkinned || item.Renderer.Outline is not { } line || (opacityOf != null && !line.IsThroughWalls))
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
            Color color = isBetween ? BetweenColor : line.Color;
            program.Set("tint", new Vector4(color.R, color.G, color.B, opacityOf?.Invoke(line) * 255 ?? color.A) / 255);
            program.Set("width", (line.Width + (isBetween ? Between : 0)) * pixel);
            graphics.UploadShape(item.Skinned?.FarMesh ?? item.Mesh).Draw();
        }
    }

    /// <summary>
    /// The whole line over whatever hides it, and within it no more than a shade: a filled shape seemed to stand before the wall. The picture's opacity,
    /// which nobody reads, remembers how much of the colour belongs to each place, and is used up there by the first piece that is drawn.
    /// </summary>
    void DrawThroughWalls(CameraView view, float pixel)
    {
        BeginLinePlaces();
        DrawOutlines(view, pixel, static _ => 1);
        DrawOutlines(view, 0, static line => line.Shade);
        BeginLinesInPlaces();
        DrawOutlines(view, pixel, static _ => 1);
        EndLinesInPlaces();
    }

    static void BeginLinePlaces()
    {
        Rlgl.DisableDepthTest();
        Rlgl.ColorMask(false, false, false, true);
    }

    static void BeginLinesInPlaces()
    {
        Rlgl.ColorMask(true, true, true, true);
        Rlgl.SetBlendFactorsSeparate(GlNames.DestinationOpacity, GlNames.OneMinusDestinationOpacity, GlNames.Zero, GlNames.Zero, GlNames.AddBlend, GlNames.AddBlend);
        Rlgl.SetBlendMode(BlendMode.CustomSeparate);
        Rlgl.EnableColorBlend();
    }

    static void EndLinesInPlaces()
    {
        Rlgl.DisableColorBlend();
        Rlgl.ColorMask(true, true, true, true);
        Rlgl.EnableDepthTest();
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
