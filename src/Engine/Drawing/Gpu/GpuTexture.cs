using Raylib_cs;

namespace Quorvane.Engine;

/// <summary>A texture's copy in graphics memory.</summary>
sealed unsafe class GpuTexture : IDisposable
{
    int width;
    int height;

    public uint Id { get; private set; }

    /// <summary>Which version of the picture was uploaded; 0 is none.</summary>
    public int Version { get; private set; }

    public void Fill(Texture texture)
    {
        fixed (byte* pixels = texture.Picture.Pixels)
        {
            if (Id != 0 && width == texture.Width && height == texture.Height)
            {
                Rlgl.UpdateTexture(Id, 0, 0, width, height, PixelFormat.UncompressedR8G8B8A8, pixels);
            }
            else
            {
                Dispose();
                width = texture.Width;
                height = texture.Height;
                Id = Rlgl.LoadTexture(pixels, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
                Rlgl.TextureParameters(Id, GlNames.TextureMinFilter, GlNames.Linear);
                Rlgl.TextureParameters(Id, GlNames.TextureMagFilter, GlNames.Linear);
                Rlgl.TextureParameters(Id, GlNames.TextureWrapS, GlNames.ClampToEdge);
                Rlgl.TextureParameters(Id, GlNames.TextureWrapT, GlNames.ClampToEdge);
            }
        }

        Version = texture.Version;
    }

    public void Dispose()
    {
        if (Id != 0)
            Rlgl.UnloadTexture(Id);
        Id = 0;
        Version = 0;
    }
}
