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
        BeginLevelProgram(level, view, isInFog: false, isInShadow: false, isInFlash: false);
        foreach (ModelMesh cell in level.Cells)
            graphics.Upload(cell).Draw();

        GpuMesh any = graphics.Upload(level.Cells[0]);
        foreach (bool isInShadow in (ReadOnlySpan<bool>)[false, true])
        {
            BeginLevelProgram(level, view, isInFog: true, isInShadow, isInFlash: false);
            any.Draw();
            BeginLevelProgram(level, view, isInFog: false, isInShadow, isInFlash: false);
            any.Draw();
            BeginLevelProgram(level, view, isInFog: false, isInShadow, isInFlash: true);
            any.Draw();
        }

        foreach (ShaderProgram program in (ReadOnlySpan<ShaderProgram>)[shaders.Lit, shaders.LitSkinned, shaders.LitInFlash, shaders.LitInFlashSkinned])
        {
            Begin(program, view);
            any.Draw();
        }
    }
}
