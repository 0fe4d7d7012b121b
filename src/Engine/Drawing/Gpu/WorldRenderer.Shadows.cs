using System.Numerics;
using Raylib_cs;

namespace Quorvane.Engine;

/// <summary>The shadows that moving things throw on the level, drawn into a depth picture as the sun sees them.</summary>
sealed partial class WorldRenderer
{
    /// <summary>Metres of ground that the picture covers, around a point in front of the eye.</summary>
    const float ShadowWidth = 36, ShadowReach = 60, ShadowAhead = 14;

    /// <summary>Shadows are looked for so far below what throws them, in metres.</summary>
    const float ShadowFall = 4;

    /// <summary>Metres across. Nobody sees the shadow of a cartridge.</summary>
    const float LeastCaster = 0.25f;

    /// <summary>A share of the sun below which there is shade all around.</summary>
    const float LeastSun = 0.01f;

    readonly List<Bounds> shadowCasters = [];
    readonly List<Renderer> shadowRenderers = [];
    readonly GpuLevel.ShadowTest anyShadowFalls;

    /// <summary>
    /// All with texels of one size: the last covers <see cref="ShadowWidth"/>, each before it half as much. Where the processor draws, emptying
    /// the whole one for a single soldier was a third of what their shadow cost.
    /// </summary>
    readonly ShadowPicture[] shadowPictures = new ShadowPicture[3];
    ShadowPicture shadows;
    Matrix4x4 toShadow;
    Vector3 shadowFall;

    /// <summary>Goes up by more than one when another camera looks, see <see cref="ShadowSight"/>.</summary>
    long shadowFrame;
    Camera? shadowEye;

    void DrawShadows(WorldDrawing drawing)
    {
        shadowCasters.Clear();
        shadowRenderers.Clear();
        shadowFrame += views[0].Camera == shadowEye ? 1 : 2;
        shadowEye = views[0].Camera;
        if (drawing.Quality.Effects == EffectQuality.Low || drawing.Level is not { } level)
            return;
        PrepareShadowPictures(drawing.Quality);
        CameraView view = views[0];
        AimShadows(view);
        shadowFall = atmosphere.TowardsSun * (-ShadowFall / Math.Max(0.2f, atmosphere.TowardsSun.Y));

        var frustum = new Frustum(toShadow);
        foreach (Renderer renderer in drawing.Renderers)
        {
            if (!renderer.CastsShadow || renderer.Mesh == null || (view.Camera.LayerMask >> renderer.Owner.Layer & 1) == 0)
                continue;
            Bounds bounds = renderer.Bounds;
            if (!frustum.Touches(bounds) || !CanBeSeen(level, renderer, bounds, view))
                continue;
            shadowCasters.Add(bounds);
            shadowRenderers.Add(renderer);
        }

        if (shadowCasters.Count == 0)
            return;
        FitShadows();
        BeginShadowPicture();
        DrawShadows(shaders.ShadowSkinned, areSkinned: true);
        DrawShadows(shaders.Shadow, areSkinned: false);
        Functions.HoldWork();
        Rlgl.DisableFramebuffer();
    }

    void DrawShadows(ShaderProgram program, bool areSkinned)
    {
        program.Use();
        program.Set("toClip", toShadow);
        foreach (Renderer renderer in shadowRenderers)
        {
            var skinned = renderer as SkinnedMeshRenderer;
            if (skinned != null != areSkinned)
                continue;
            if (skinned != null)
                program.Set("bones", skinned.UpdatePalette());
            else
                program.Set("toWorld", renderer.Transform.Matrix);
            graphics.UploadShape(skinned?.FarMesh ?? renderer.Mesh!).Draw();
        }
    }

    /// <summary>Whether the camera sees anything of a shadow.</summary>
    bool CanBeSeen(BakedLevel level, Renderer renderer, in Bounds caster, CameraView view)
    {
        if (caster.Size.Length() < LeastCaster || probes.At(caster.Centre).Sun < LeastSun)
            return false;
        var area = new Bounds(Vector3.Min(caster.Least, caster.Least + shadowFall), Vector3.Max(caster.Greatest, caster.Greatest + shadowFall));
        if (!view.Frustum.Touches(area) || view.Hides(area))
            return false;

        // Most fighters are behind some wall, and their shadows with them. Without any, the level is drawn in one go.
        return !view.LeavesOutHidden || renderer.ShadowSight.Look(shadowFrame, level, view.Eye, caster, shadowFall);
    }

    /// <summary>Whether any caster touches a box on the way that its shadow takes.</summary>
    bool AnyShadowFalls(in Bounds on)
    {
        foreach (Bounds caster in shadowCasters)
        {
            // A box that moves through another is a point that moves through the sum of both.
            Vector3 first = (on.Least - caster.Greatest) / shadowFall;
            Vector3 second = (on.Greatest - caster.Least) / shadowFall;
            Vector3 enters = Vector3.Min(first, second);
            Vector3 leaves = Vector3.Max(first, second);
            if (Math.Max(0, Math.Max(enters.X, Math.Max(enters.Y, enters.Z))) <= Math.Min(1, Math.Min(leaves.X, Math.Min(leaves.Y, leaves.Z))))
                return true;
        }

        return false;
    }

    void AimShadows(CameraView view)
    {
        Vector3 ahead = view.Camera.Transform.Forward;
        Vector3 centre = view.Eye + (new Vector3(ahead.X, 0, ahead.Z) * ShadowAhead);
        Quaternion sun = Quaternion.Conjugate(Rotations.Look(-atmosphere.TowardsSun, Vector3.UnitY));
        Vector3 place = Vector3.Transform(centre, sun);

        // Moves by whole texels, so that the edges of shadows don't crawl when the player walks.
        float texel = ShadowWidth / shadowPictures[^1].Size;
        place = new Vector3(MathF.Round(place.X / texel) * texel, MathF.Round(place.Y / texel) * texel, place.Z);
        Matrix4x4 toSun = Matrix4x4.CreateFromQuaternion(sun);
        toSun.Translation = -place;
        toShadow = toSun * Matrix4x4.CreateScale(2 / ShadowWidth, 2 / ShadowWidth, 1 / ShadowReach);
    }

    /// <summary>Takes the smallest picture that has room for all that throws shadows, and moves it there by whole texels.</summary>
    void FitShadows()
    {
        Vector3 least = Vector3.One, greatest = -Vector3.One;
        foreach (Bounds caster in shadowCasters)
        {
            Bounds seen = caster.Transformed(toShadow);
            (least, greatest) = (Vector3.Min(least, seen.Least), Vector3.Max(greatest, seen.Greatest));
        }

        // Beyond its edge, a picture goes on as its last texels are: they stay free.
        const int free = 4;
        int whole = shadowPictures[^1].Size, chosen = shadowPictures.Length - 1;
        float size = (Math.Max(greatest.X - least.X, greatest.Y - least.Y) * whole / 2) + free;
        while (chosen > 0 && shadowPictures[chosen - 1].Size >= size)
            chosen--;
        shadows = shadowPictures[chosen];
        if (shadows.Size == whole)
            return;
        Vector3 middle = (least + greatest) * (whole / 4f);
        toShadow *= Matrix4x4.CreateTranslation(-MathF.Round(middle.X) * 2 / whole, -MathF.Round(middle.Y) * 2 / whole, 0)
            * Matrix4x4.CreateScale(whole / (float)shadows.Size, whole / (float)shadows.Size, 1);
    }

    void BeginShadowPicture()
    {
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableFramebuffer(shadows.Framebuffer);
        Rlgl.Viewport(0, 0, shadows.Size, shadows.Size);
        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.DisableColorBlend();
        Rlgl.DisableBackfaceCulling();
        Rlgl.ClearScreenBuffers();
    }

    void PrepareShadowPictures(DrawingQuality quality)
    {
        int size = quality.Effects == EffectQuality.Full ? 1024 : 512;
        if (size == shadowPictures[^1].Size)
            return;
        DisposeShadows();
        for (int i = shadowPictures.Length - 1; i >= 0; i--, size /= 2)
            shadowPictures[i] = new ShadowPicture(Rlgl.LoadFramebuffer(), Rlgl.LoadTextureDepth(size, size, false), size);
        foreach (ShadowPicture picture in shadowPictures)
        {
            Functions.CompareDepth(picture.Texture);
            Rlgl.EnableFramebuffer(picture.Framebuffer);
            Rlgl.FramebufferAttach(picture.Framebuffer, picture.Texture, FramebufferAttachType.Depth, FramebufferAttachTextureType.Texture2D, 0);
            Rlgl.DisableFramebuffer();
        }

        shadows = shadowPictures[0];
    }

    /// <summary>
    /// When a picture is chosen that was drawn into lately, Mesa's software renderer first fills all pixels that it was told of. So the
    /// shadows are chosen while there are none: after the last picture was shown, and before this one is cleared. It takes a part of the level
    /// itself: for corners of another layout, the driver would make its program anew in the middle of a fight. Nothing comes between the last
    /// picture and this, not even <see cref="GlFunctions.HoldWork"/>: with nothing to fill, all threads would still be woken and waited for.
    /// </summary>
    void ChooseShadows(BakedLevel level, CameraView view)
    {
        if (!Functions.IsSoftware || cells.Count == 0)
            return;
        BeginLevelProgram(level, view, isInShadow: true, HasFlash).Set("toClip", default(Matrix4x4));
        GpuLevel meshes = graphics.Upload(level);
        meshes.Add(cells[0].Number, cells[0].Sides, eye: null);
        meshes.Draw(Functions);   // by such a matrix, nowhere
    }

    void BindShadows(ShaderProgram program)
    {
        program.SetSlot("shadowMap", 1);
        program.Set("toShadow", toShadow);
        Rlgl.ActiveTextureSlot(1);
        Rlgl.EnableTexture(shadows.Texture);
        Rlgl.ActiveTextureSlot(0);
    }

    void DisposeShadows()
    {
        foreach (ShadowPicture picture in shadowPictures)
        {
            if (picture.Size > 0)
                Rlgl.UnloadFramebuffer(picture.Framebuffer);
        }

        Array.Clear(shadowPictures);
    }

    /// <param name="Framebuffer">Its end is that of the texture, too.</param>
    /// <param name="Size">Texels of a side.</param>
    readonly record struct ShadowPicture(uint Framebuffer, uint Texture, int Size);
}
