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
    readonly GpuLevel.ShadowTest anyShadowFalls;
    uint shadowFramebuffer;
    uint shadowPicture;
    int shadowSize;
    Matrix4x4 toShadow;
    Vector3 shadowFall;

    void DrawShadows(WorldDrawing drawing)
    {
        shadowCasters.Clear();
        if (drawing.Quality.Effects == EffectQuality.Low || drawing.Level is not { } level)
            return;
        PrepareShadowPicture(drawing.Quality);
        CameraView view = views[0];
        AimShadows(view);
        shadowFall = atmosphere.TowardsSun * (-ShadowFall / Math.Max(0.2f, atmosphere.TowardsSun.Y));

        var frustum = new Frustum(toShadow);
        bool isBegun = false;
        for (int pass = 0; pass < 2; pass++)
        {
            ShaderProgram? program = null;
            foreach (Renderer renderer in drawing.Renderers)
            {
                var skinned = renderer as SkinnedMeshRenderer;
                if (skinned == null != (pass == 1) || !renderer.CastsShadow || renderer.Mesh is not { } mesh)
                    continue;
                Bounds bounds = renderer.Bounds;
                if ((view.Camera.LayerMask >> renderer.Owner.Layer & 1) == 0 || !frustum.Touches(bounds) || !CanBeSeen(level, bounds, view))
                    continue;

                if (!isBegun)
                    BeginShadowPicture();
                isBegun = true;
                if (program == null)
                {
                    program = pass == 0 ? shaders.ShadowSkinned : shaders.Shadow;
                    program.Use();
                    program.Set("toClip", toShadow);
                }

                if (skinned != null)
                    program.Set("bones", skinned.UpdatePalette());
                else
                    program.Set("toWorld", renderer.Transform.Matrix);
                graphics.UploadShape(skinned?.FarMesh ?? mesh).Draw();
            }
        }

        if (!isBegun)
            return;
        Functions.HoldWork();
        Rlgl.DisableFramebuffer();
    }

    /// <summary>Remembers what throws a shadow. False when the camera sees nothing of it.</summary>
    bool CanBeSeen(BakedLevel level, in Bounds caster, CameraView view)
    {
        if (caster.Size.Length() < LeastCaster || probes.At(caster.Centre).Sun < LeastSun)
            return false;
        var area = new Bounds(Vector3.Min(caster.Least, caster.Least + shadowFall), Vector3.Max(caster.Greatest, caster.Greatest + shadowFall));
        if (!view.Frustum.Touches(area) || view.Occluders.Hide(area))
            return false;

        // Most fighters are behind some wall, and their shadows with them. Without any, the level is drawn in one go.
        if (view.LeavesOutHidden && !SeesShadowOf(level, view.Eye, caster, shadowFall))
            return false;
        shadowCasters.Add(caster);
        return true;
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
        float texel = ShadowWidth / shadowSize;
        place = new Vector3(MathF.Round(place.X / texel) * texel, MathF.Round(place.Y / texel) * texel, place.Z);
        Matrix4x4 toSun = Matrix4x4.CreateFromQuaternion(sun);
        toSun.Translation = -place;
        toShadow = toSun * Matrix4x4.CreateScale(2 / ShadowWidth, 2 / ShadowWidth, 1 / ShadowReach);
    }

    void BeginShadowPicture()
    {
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableFramebuffer(shadowFramebuffer);
        Rlgl.Viewport(0, 0, shadowSize, shadowSize);
        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.DisableColorBlend();
        Rlgl.DisableBackfaceCulling();
        Rlgl.ClearScreenBuffers();
    }

    void PrepareShadowPicture(DrawingQuality quality)
    {
        int size = quality.Effects == EffectQuality.Full ? 1024 : 512;
        if (size == shadowSize)
            return;
        DisposeShadows();
        shadowSize = size;
        shadowFramebuffer = Rlgl.LoadFramebuffer();
        shadowPicture = Rlgl.LoadTextureDepth(size, size, false);
        Functions.CompareDepth(shadowPicture);
        Rlgl.EnableFramebuffer(shadowFramebuffer);
        Rlgl.FramebufferAttach(shadowFramebuffer, shadowPicture, FramebufferAttachType.Depth, FramebufferAttachTextureType.Texture2D, 0);
        Rlgl.DisableFramebuffer();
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
        Rlgl.EnableTexture(shadowPicture);
        Rlgl.ActiveTextureSlot(0);
    }

    void DisposeShadows()
    {
        if (shadowSize == 0)
            return;
        Rlgl.UnloadFramebuffer(shadowFramebuffer);
        shadowSize = 0;
    }
}
