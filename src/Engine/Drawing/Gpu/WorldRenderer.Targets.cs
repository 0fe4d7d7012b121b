using Raylib_cs;

namespace Quorvane.Engine;

/// <summary>
/// The pictures between the world and the window. Without smooth edges, scaling and grading there are none: the world goes
/// straight into the window, which saves a copy of the whole picture.
/// </summary>
sealed partial class WorldRenderer
{
    RenderTarget? smooth;
    RenderTarget? plain;

    public GlFunctions Functions => field ??= new GlFunctions();

    /// <summary>Binds what the world is drawn into, or returns null for the window itself.</summary>
    RenderTarget? BeginTarget(DrawingQuality quality, ColorGrading? grading)
    {
        int width = Math.Max(1, (int)(graphics.Width * quality.ResolutionScale));
        int height = Math.Max(1, (int)(graphics.Height * quality.ResolutionScale));
        bool needsCopy = width != graphics.Width || height != graphics.Height || grading is { IsVisible: true };
        plain = Fit(plain, needsCopy, width, height, 1);
        int samples = quality.Antialiasing ?? (Functions.IsSoftware ? 0 : 4);
        smooth = Fit(smooth, samples > 1, width, height, samples);
        RenderTarget? target = smooth ?? plain;
        if (target != null)
            Rlgl.EnableFramebuffer(target.Framebuffer);
        return target;
    }

    void ShowTarget(RenderTarget target, ColorGrading? grading)
    {
        if (target == smooth)
            Functions.Copy(smooth.Framebuffer, plain?.Framebuffer ?? 0, target.Width, target.Height);

        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, graphics.Width, graphics.Height);
        if (plain == null)
            return;

        bool isGraded = grading is { IsVisible: true };
        ShaderProgram program = isGraded ? shaders.GradedScreen : shaders.Screen;
        program.Use();
        program.SetSlot("picture", 0);
        if (isGraded)
        {
            program.SetSlot("lookup", 1);
            program.Set("blend", Math.Clamp(grading!.Blend, 0, 1));
            Rlgl.ActiveTextureSlot(1);
            Rlgl.EnableTexture(graphics.Upload(grading.Lookup!));
        }

        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(plain.Texture);
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableColorBlend();
        fullScreen.Draw();
        Rlgl.EnableColorBlend();
        Rlgl.EnableBackfaceCulling();
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.DisableTexture();
    }

    RenderTarget? Fit(RenderTarget? target, bool isNeeded, int width, int height, int samples)
    {
        if (isNeeded && target != null && target.Width == width && target.Height == height && target.Samples == samples)
            return target;
        target?.Dispose();
        return isNeeded ? new RenderTarget(width, height, samples, Functions) : null;
    }

    void DisposeTargets()
    {
        smooth?.Dispose();
        plain?.Dispose();
    }
}
