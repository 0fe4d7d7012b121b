using System.Runtime.InteropServices;
using Raylib_cs;

namespace Quorvane.Engine;

/// <summary>Replaces the corners in a buffer of graphics memory.</summary>
static unsafe class VertexUpload
{
    /// <summary>
    /// Bytes. Drivers that work on a thread of their own take so much along with their other orders. For more, they first wait until
    /// everything before it is done: without a graphics card, that is most of the frame.
    /// </summary>
    const int Piece = 8000;

    public static void Replace<T>(uint buffer, ReadOnlySpan<T> vertices)
        where T : unmanaged
    {
        ReadOnlySpan<byte> all = MemoryMarshal.AsBytes(vertices);
        fixed (byte* data = all)
        {
            for (int at = 0; at < all.Length; at += Piece)
                Rlgl.UpdateVertexBuffer(buffer, data + at, Math.Min(Piece, all.Length - at), at);
        }
    }
}
