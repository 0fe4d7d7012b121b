using Raylib_cs;

namespace Quorvane.Engine;

sealed partial class WorldRenderer
{
    BakedLevel? prepared;

    /// <summary>
    /// Graphics drivers take a program in when it first draws, and a mesh when it is first drawn: the first look over an open place
    /// and the first shot would each cost a long frame. So everything is drawn once, into a single pixel, in the frame that shows a
    /// level first. Players still look at the loading picture then.
    /// </summary>
    void Prepare(BakedLevel level, CameraView view)
    {
        if (prepared == level || level.Cells.Length == 0)
            return;
        prepared = level;
        Rlgl.Viewport(0, 0, 1, 1);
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
}
