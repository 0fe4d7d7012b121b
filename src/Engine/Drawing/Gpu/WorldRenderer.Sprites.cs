using Raylib_cs;

namespace Quorvane.Engine;

/// <summary>Marks, soft shadows, streaks and particles: gathered for each camera, then drawn out of one buffer.</summary>
sealed unsafe partial class WorldRenderer
{
    readonly SpriteList sprites = new();
    readonly Texture spot = SoftPictures.Spot();
    uint spriteArray;
    uint spriteBuffer;
    int spriteRoom;

    void DrawSprites(WorldDrawing drawing, CameraView view)
    {
        // Those of the lowest camera are many, and were brought into graphics memory before anything was drawn.
        if (view != views[0])
        {
            GatherSprites(drawing, view);
            UploadSprites();
        }

        if (sprites.Count > 0)
            DrawSpriteRuns(view);
    }

    void GatherSprites(WorldDrawing drawing, CameraView view)
    {
        Transform pose = view.Camera.Transform;
        var viewer = new SpriteViewer(view.Eye, pose.Right, pose.Up, view.Camera.LayerMask);
        sprites.Clear();
        if (view == views[0])
        {
            foreach (ContactShadow shadow in drawing.ContactShadows)
                shadow.Write(sprites, spot);
            drawing.Decals.Write(sprites);
        }

        drawing.Particles.WriteSolid(sprites, viewer);
        if (view == views[0])
        {
            foreach (QuadMesh mesh in drawing.QuadMeshes)
            {
                if ((viewer.LayerMask >> mesh.Owner.Layer & 1) != 0)
                    mesh.Write(sprites);
            }
        }

        drawing.Particles.Write(sprites, viewer);
        sprites.End();
    }

    void DrawSpriteRuns(CameraView view)
    {
        BeginSprites(shaders.Sprite, view);
        BeginSprites(shaders.FacetSprite, view);
        BeginSprites(shaders.LiftedSprite, view);
        BeginSprites(shaders.Stain, view);
        Rlgl.DisableBackfaceCulling();
        foreach (SpriteRun run in sprites.Runs)
        {
            // A change of the blending drops program and buffer.
            SetBlend(run.Blend);
            ShaderProgram program = run.Blend == SpriteBlend.Stain ? shaders.Stain : run.Lift > 0 ? shaders.LiftedSprite : run.AreFacets ? shaders.FacetSprite : shaders.Sprite;
            program.Use();
            if (run.Lift > 0)
                program.Set("lift", run.Lift);
            Rlgl.EnableVertexArray(spriteArray);
            Rlgl.ActiveTextureSlot(0);
            Rlgl.EnableTexture(graphics.Upload(run.Texture));
            Rlgl.DrawVertexArray(run.First, run.Count);
        }

        SetBlend(SpriteBlend.Cover);
        Rlgl.EnableBackfaceCulling();
    }

    static void BeginSprites(ShaderProgram program, CameraView view)
    {
        program.Use();
        program.Set("toClip", view.ToClip);
        program.Set("eye", view.Eye);
        program.SetSlot("picture", 0);
    }

    static void SetBlend(SpriteBlend blend)
    {
        if (blend == SpriteBlend.Solid)
        {
            Rlgl.DisableColorBlend();
            Rlgl.EnableDepthMask();
            return;
        }

        Rlgl.EnableColorBlend();
        Rlgl.DisableDepthMask();
        if (blend == SpriteBlend.Stain)
            Rlgl.SetBlendFactors(GlNames.DestinationColor, GlNames.SourceColor, GlNames.AddBlend);
        Rlgl.SetBlendMode(blend switch
        {
            SpriteBlend.Glow => BlendMode.Additive,
            SpriteBlend.Stain => BlendMode.Custom,
            _ => BlendMode.Alpha,
        });
    }

    void UploadSprites()
    {
        if (sprites.Vertices.Length > spriteRoom)
        {
            DisposeSprites();
            spriteRoom = sprites.Vertices.Length;
            spriteArray = Rlgl.LoadVertexArray();
            Rlgl.EnableVertexArray(spriteArray);
            spriteBuffer = Rlgl.LoadVertexBuffer(null, spriteRoom * SpriteVertex.Size, true);
            Rlgl.SetVertexAttribute(0, 3, GlNames.Float, false, SpriteVertex.Size, 0);
            Rlgl.EnableVertexAttribute(0);
            Rlgl.SetVertexAttribute(1, 2, GlNames.Float, false, SpriteVertex.Size, 12);
            Rlgl.EnableVertexAttribute(1);
            Rlgl.SetVertexAttribute(3, 4, GlNames.UnsignedByte, true, SpriteVertex.Size, 20);
            Rlgl.EnableVertexAttribute(3);
        }

        Rlgl.EnableVertexArray(spriteArray);
        VertexUpload.Replace<SpriteVertex>(spriteBuffer, sprites.Vertices.AsSpan(0, sprites.Count));
        Rlgl.DisableVertexArray();
    }

    void DisposeSprites()
    {
        if (spriteRoom == 0)
            return;
        Rlgl.UnloadVertexArray(spriteArray);
        Rlgl.UnloadVertexBuffer(spriteBuffer);
        spriteRoom = 0;
    }
}
