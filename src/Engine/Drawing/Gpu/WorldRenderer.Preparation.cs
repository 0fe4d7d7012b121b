using System.Numerics;
using Raylib_cs;

namespace Quorvane.Engine;

sealed partial class WorldRenderer
{
    BakedLevel? prepared;
    Texture? preparedMarks;

    /// <summary>
    /// Graphics drivers take a program in when it first draws, and a mesh or a texture when it is first drawn: the first look over an
    /// open place and the first shot would each cost a long frame. So everything is drawn once, into a single pixel, in the frame that
    /// shows a level first. Players still look at the loading picture then.
    /// </summary>
    /// <returns>False when that was done before.</returns>
    bool Prepare(BakedLevel level, Texture? marks, CameraView view)
    {
        if (level.Cells.Length == 0 || (prepared == level && preparedMarks == marks))
            return false;
        Rlgl.Viewport(0, 0, 1, 1);
        if (prepared != level)
            PrepareSolid(level, view);
        PrepareSprites(marks, view);
        (prepared, preparedMarks) = (level, marks);
        return true;
    }

    void PrepareSolid(BakedLevel level, CameraView view)
    {
        GpuLevel all = graphics.Upload(level);
        for (int i = 0; i < 4; i++)
        {
            for (int cell = 0; cell < level.Cells.Length; cell++)
                all.Add(cell, GpuLevel.AllSides, eye: null);
            BeginLevelProgram(level, view, isInShadow: (i & 1) != 0, isInFlash: (i & 2) != 0);
            all.Draw(Functions);
        }

        GpuMesh any = graphics.Upload(level.Cells[0]);
        for (int i = 0; i < 8; i++)
        {
            Begin(shaders.Lit(isSkinned: (i & 1) != 0, hasPicture: (i & 2) != 0, isInFlash: (i & 4) != 0), view);
            any.Draw();
        }
    }

    void PrepareSprites(Texture? marks, CameraView view)
    {
        sprites.Clear();
        sprites.Begin(spot, SpriteBlend.Cover);
        AddPoint();
        sprites.Begin(spot, SpriteBlend.Glow);
        AddPoint();
        sprites.BeginFacets(areOpaque: true);
        AddPoint();
        sprites.BeginFacets(areOpaque: false);
        AddPoint();
        if (marks != null)
        {
            sprites.Begin(marks, SpriteBlend.Stain, lift: 0.1f);
            AddPoint();
        }

        sprites.End();
        UploadSprites();
        DrawSpriteRuns(view);
        Rlgl.DisableColorBlend();
        Rlgl.EnableDepthMask();

        void AddPoint() => sprites.Quad(view.Eye, Vector3.UnitX, Vector3.UnitY, SpritePart.Whole, 0);
    }
}
