using System.Numerics;
using Raylib_cs;

namespace Quorvane.Engine;

/// <summary>
/// The pictures between the world and the window. Without smooth edges, scaling and grading none is used: the world goes
/// straight into the window, which saves a copy of the whole picture. A renderer without a graphics card grades no picture: the world is
/// drawn in other colours, or each death would have frames half as long again.
/// </summary>
sealed partial class WorldRenderer
{
    RenderTarget? smooth;
    RenderTarget? plain;
    bool isCopied;

    /// <summary>Of the lookup that was seen last.</summary>
    ColorFormula formula;
    Texture? formulaOf;

    /// <summary>In which colours the world is drawn, and which part of the picture keeps its own; see <see cref="ColorGrading.Spared"/>.</summary>
    ColorFormula grade = ColorFormula.OwnColors;
    Vector3 sparedCircle;

    public GlFunctions Functions => field ??= new GlFunctions();

    /// <summary>Binds what the world is drawn into, or returns null for the window itself.</summary>
    RenderTarget? BeginTarget(DrawingQuality quality, ColorGrading? grading)
    {
        int width = Math.Max(1, (int)(graphics.Width * quality.ResolutionScale));
        int height = Math.Max(1, (int)(graphics.Height * quality.ResolutionScale));
        int samples = quality.Antialiasing ?? (Functions.IsSoftware ? 0 : 4);
        isCopied = width != graphics.Width || height != graphics.Height || (grading is { IsVisible: true } && !Functions.IsSoftware);

        // What may be graded will be when a player dies: to make the picture only then would cost a long frame. It stays while another
        // camera shows the killer, or each new life would begin with such a frame.
        plain = Fit(plain, isCopied || (!Functions.IsSoftware && (grading != null || plain != null)), width, height, 1);
        if (isCopied && grading is { IsVisible: true })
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
            DrawScreen(plain!, !Functions.IsSoftware && grading is { IsVisible: true } ? grading.Lookup : null, grading?.Blend ?? 0, grading?.Spared ?? default);
    }

    /// <summary>Finds the colours in which the world is drawn where no picture is graded.</summary>
    void ChooseColors(ColorGrading? grading)
    {
        (grade, sparedCircle) = (ColorFormula.OwnColors, default);
        if (!Functions.IsSoftware || grading is not { IsVisible: true })
            return;
        if (formulaOf != grading.Lookup)
            (formula, formulaOf) = (ColorFormula.Find(grading.Lookup!.Picture), grading.Lookup);
        (grade, sparedCircle) = (formula.Blended(Math.Clamp(grading.Blend, 0, 1)), grading.Spared);
    }

    /// <summary>Whether something is where the picture keeps its own colours.</summary>
    bool IsSpared(Renderer renderer)
    {
        Vector3 seen = views[0].Camera.WorldToViewport(renderer.LightPoint);
        return seen.Z > 0 && new Vector2((seen.X - sparedCircle.X) * graphics.Width / graphics.Height, seen.Y - sparedCircle.Y).Length() < sparedCircle.Z;
    }

    /// <summary>Brightens the whole picture, and most what is dark.</summary>
    void DrawHaze(Vector3 haze)
    {
        Rlgl.SetBlendFactors(GlNames.One, GlNames.OneMinusSourceColor, GlNames.AddBlend);
        Rlgl.SetBlendMode(BlendMode.Custom);
        shaders.Haze.Use();
        shaders.Haze.Set("haze", haze);
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        fullScreen.Draw();
        Rlgl.EnableBackfaceCulling();
        Rlgl.EnableDepthTest();
        Rlgl.SetBlendMode(BlendMode.Alpha);
    }

    void DrawScreen(RenderTarget picture, Texture? lookup, float blend, Vector3 spared = default)
    {
        ShaderProgram program = lookup != null ? shaders.GradedScreen : shaders.Screen;
        program.Use();
        program.SetSlot("picture", 0);
        if (lookup != null)
        {
            program.Set("blend", Math.Clamp(blend, 0, 1));
            float radii = 1 / Math.Max(spared.Z, 0.0001f);
            program.Set("spared", new Vector4(spared.X, spared.Y, radii * picture.Width / picture.Height, radii));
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
