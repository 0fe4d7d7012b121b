namespace Quorvane.Engine;

/// <summary>OpenGL's numbers for what is passed to it as a plain number.</summary>
static class GlNames
{
    public const int Float = 0x1406;
    public const int UnsignedByte = 0x1401;
    public const int UnsignedInt = 0x1405;
    public const int Triangles = 0x0004;
    public const int TextureMagFilter = 0x2800;
    public const int TextureMinFilter = 0x2801;
    public const int TextureWrapS = 0x2802;
    public const int TextureWrapT = 0x2803;

    /// <summary>Not OpenGL's own number but the drawing library's: it asks for no more than the device has.</summary>
    public const int AnisotropicFilter = 0x3000;
    public const int Nearest = 0x2600;
    public const int Linear = 0x2601;
    public const int LinearMipmapNearest = 0x2701;
    public const int LinearMipmapLinear = 0x2703;
    public const int ClampToEdge = 0x812F;
    public const int Zero = 0;
    public const int One = 1;
    public const int SourceColor = 0x0300;
    public const int OneMinusSourceColor = 0x0301;
    public const int DestinationOpacity = 0x0304;
    public const int OneMinusDestinationOpacity = 0x0305;
    public const int DestinationColor = 0x0306;
    public const int AddBlend = 0x8006;

    /// <summary>What rlgl calls the faces; not OpenGL's own numbers.</summary>
    public const int CullFront = 0, CullBack = 1;
}
