using System.Numerics;
using Raylib_cs;

namespace Quorvane.Engine;

/// <summary>
/// Lines around things. Each thing is first drawn a little larger, in one colour and without depth, and then itself over that: what is left is a
/// line of constant width around the whole of it, also where it covers itself.
/// </summary>
sealed partial class WorldRenderer
{
    /// <summary>Rows of a picture in whose pixels the width of lines is given.</summary>
    const float UsualRows = 720;

    /// <param name="rows">Of the picture.</param>
    void DrawOutlines(CameraView view, int rows)
    {
        float pixel = 2 / (view.Camera.Projection(1).M22 * Math.Min(rows, UsualRows));   // metres, one metre away
        Rlgl.DisableDepthMask();
        DrawOutlines(view, pixel, areSkinned: true);
        DrawOutlines(view, pixel, areSkinned: false);
        Rlgl.EnableDepthMask();
    }

    void DrawOutlines(CameraView view, float pixel, bool areSkinned)
    {
        ShaderProgram? program = null;
        foreach (VisibleMesh item in view.Outlined)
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
            program.Set("tint", new Vector4(line.Color.R, line.Color.G, line.Color.B, line.Color.A) / 255);
            program.Set("width", line.Width * pixel);
            graphics.UploadShape(item.Skinned?.FarMesh ?? item.Mesh).Draw();
        }
    }
}
