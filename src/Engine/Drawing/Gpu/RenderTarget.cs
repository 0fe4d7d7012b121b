using Raylib_cs;

namespace Quorvane.Engine;

/// <summary>A picture in graphics memory that can be drawn into, and read afterwards as a texture.</summary>
sealed class RenderTarget : IDisposable
{
    const int ColorAttachment = 0x8CE0, DepthAttachment = 0x8D00;
    const int Rgba8 = 0x8058, Depth24 = 0x81A6;

    readonly GlFunctions? functions;
    readonly uint color;
    readonly uint depth;

    /// <param name="samples">Above 1, edges are smooth; such a target can't be read but only copied to another.</param>
    public unsafe RenderTarget(int width, int height, int samples, GlFunctions functions)
    {
        Width = width;
        Height = height;
        Samples = samples;
        Framebuffer = Rlgl.LoadFramebuffer();
        Rlgl.EnableFramebuffer(Framebuffer);
        if (samples > 1)
        {
            this.functions = functions;
            color = functions.AttachSampled(ColorAttachment, Rgba8, width, height, samples);
            depth = functions.AttachSampled(DepthAttachment, Depth24, width, height, samples);
        }
        else
        {
            color = Rlgl.LoadTexture(null, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
            Rlgl.TextureParameters(color, GlNames.TextureMinFilter, GlNames.Linear);
            Rlgl.TextureParameters(color, GlNames.TextureMagFilter, GlNames.Linear);
            Rlgl.TextureParameters(color, GlNames.TextureWrapS, GlNames.ClampToEdge);
            Rlgl.TextureParameters(color, GlNames.TextureWrapT, GlNames.ClampToEdge);
            depth = Rlgl.LoadTextureDepth(width, height, true);
            Rlgl.FramebufferAttach(Framebuffer, color, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
            Rlgl.FramebufferAttach(Framebuffer, depth, FramebufferAttachType.Depth, FramebufferAttachTextureType.Renderbuffer, 0);
        }

        if (!Rlgl.FramebufferComplete(Framebuffer))
            throw new InvalidOperationException($"The graphics card can't draw into a picture of {width} × {height} pixels with {samples} samples.");
        Rlgl.DisableFramebuffer();
    }

    public int Width { get; }

    public int Height { get; }

    public int Samples { get; }

    public uint Framebuffer { get; }

    /// <summary>The picture as a texture; only without samples.</summary>
    public uint Texture => color;

    public void Dispose()
    {
        if (functions != null)
        {
            functions.Delete(color);
            functions.Delete(depth);
        }
        else
        {
            Rlgl.UnloadTexture(color);
        }

        // Also frees the depth buffer of a target without samples.
        Rlgl.UnloadFramebuffer(Framebuffer);
    }
}
