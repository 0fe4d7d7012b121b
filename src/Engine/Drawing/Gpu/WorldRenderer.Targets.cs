using System.Numerics;
using Raylib_cs;

namespace Quorvane.Engine;

/// <summary>
/// The pictures between the world and the window. Without smooth edges, scaling and grading none is used: the world goes
/// straight into the window, which saves a copy of the whole picture. A renderer without a graphics card makes all programs anew for the
/// pixels of another target: there the window's own picture is graded, or each player's first death would cost a long frame.
/// </summary>
sealed partial class WorldRenderer
{
    RenderTarget? smooth;
    RenderTarget? plain;
    bool isCopied;

    /// <summary>Of the lookup that was seen last.</summary>
    Vector4[]? formula;
    Texture? formulaOf;

    public GlFunctions Functions => field ??= new GlFunctions();

    /// <summary>Binds what the world is drawn into, or returns null for the window itself.</summary>
    RenderTarget? BeginTarget(DrawingQuality quality, ColorGrading? grading)
    {
        int width = Math.Max(1, (int)(graphics.Width * quality.ResolutionScale));
        int height = Math.Max(1, (int)(graphics.Height * quality.ResolutionScale));
        int samples = quality.Antialiasing ?? (Functions.IsSoftware ? 0 : 4);
        isCopied = width != graphics.Width || height != graphics.Height || (grading is { IsVisible: true } && (samples > 1 || !Functions.IsSoftware));

        // What may be graded will be when a player dies: to make the picture only then would cost a long frame. It stays while another
        // camera shows the killer, or each new life would begin with such a frame.
        plain = Fit(plain, isCopied || grading != null || plain != null, width, height, 1);
        if (grading is { IsVisible: true } && !TakeFormula(grading.Lookup!))
            graphics.Upload(grading.Lookup!);
        smooth = Fit(smooth, samples > 1, width, height, samples);
        RenderTarget? target = smooth ?? (isCopied ? plain : null);
        if (target != null)
            Rlgl.EnableFramebuffer(target.Framebuffer);
        return target;
    }

    void ShowTarget(RenderTarget target, ColorGrading? grading)
    {
        Functions.HoldWork();
        if (target == smooth)
            Functions.Copy(smooth.Framebuffer, isCopied ? plain!.Framebuffer : 0, target.Width, target.Height);

        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, graphics.Width, graphics.Height);
        if (isCopied)
            DrawScreen(plain!, grading is { IsVisible: true } ? grading.Lookup : null, grading?.Blend ?? 0, grading?.Spared ?? default);
    }

    /// <summary>Changes the colours of what was drawn into the window itself.</summary>
    void GradeWindow(ColorGrading grading)
    {
        Functions.Copy(0, plain!.Framebuffer, graphics.Width, graphics.Height);
        Rlgl.Viewport(0, 0, graphics.Width, graphics.Height);
        DrawScreen(plain, grading.Lookup, grading.Blend, grading.Spared);
    }

    /// <returns>Whether there is a formula in place of a lookup, and it saves time.</returns>
    bool TakeFormula(Texture lookup)
    {
        if (Functions.IsSoftware && formulaOf != lookup)
            (formula, formulaOf) = (ColorFormula.Find(lookup.Picture), lookup);
        return formula != null;
    }

    void DrawScreen(RenderTarget picture, Texture? lookup, float blend, Vector3 spared = default)
    {
        bool hasFormula = lookup != null && TakeFormula(lookup);
        ShaderProgram program = hasFormula ? shaders.GradedScreenByFormula : lookup != null ? shaders.GradedScreen : shaders.Screen;
        program.Use();
        program.SetSlot("picture", 0);
        if (lookup != null)
        {
            program.Set("blend", Math.Clamp(blend, 0, 1));
            float radii = 1 / Math.Max(spared.Z, 0.0001f);
            program.Set("spared", new Vector4(spared.X, spared.Y, radii * picture.Width / picture.Height, radii));
        }

        if (hasFormula)
        {
            program.Set("formula", formula);
        }
        else if (lookup != null)
        {
            program.SetSlot("lookup", 1);
            Rlgl.ActiveTextureSlot(1);
            Rlgl.EnableTexture(graphics.Upload(lookup));
        }

        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(picture.Texture);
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
        kept?.Dispose();
    }
}
