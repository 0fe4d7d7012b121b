using Quorvane.Engine;
using Quorvane.Zandrove.Controls;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// Gives drawn faces a ground in the colour of their side: beside the score they are so small that a cat on orange was taken for an enemy.
/// </summary>
static class FaceGround
{
    const int PixelBytes = 4;

    /// <summary>Colours that differ by no more than this are the same, of 255: small pictures lose a little on their way.</summary>
    const int SameColor = 26;

    /// <summary>The face itself, if it has no plain ground: photos stay as they are.</summary>
    public static Picture InColorOf(Team side, Picture face)
    {
        if (side == Team.None || !HasPlainEdges(face))
            return face;
        bool[] isGround = FindGround(face);
        if (!isGround.Contains(false))
            return face;   // nothing but a colour
        Color color = side.Colors().Wide;
        var painted = new Picture(face.Width, face.Height);
        face.Pixels.AsSpan().CopyTo(painted.Pixels);
        for (int i = 0; i < isGround.Length; i++)
        {
            bool isEdge = !isGround[i] && IsBesideGround(isGround, i, face.Width);
            if (!isGround[i] && !isEdge)
                continue;
            Span<byte> pixel = painted.Pixels.AsSpan(i * PixelBytes, PixelBytes);
            float share = isEdge ? 0.5f : 1;
            pixel[0] = (byte)float.Lerp(pixel[0], color.R, share);
            pixel[1] = (byte)float.Lerp(pixel[1], color.G, share);
            pixel[2] = (byte)float.Lerp(pixel[2], color.B, share);
        }

        return painted;
    }

    /// <summary>The ground may get darker downwards, but is the same at both sides.</summary>
    static bool HasPlainEdges(Picture face)
    {
        for (int row = 0; row < face.Height; row++)
        {
            int left = row * face.Width;
            if (!IsSame(face, left, left + face.Width - 1) || (row > 0 && !IsSame(face, left, left - face.Width)))
                return false;
        }

        return true;
    }

    /// <summary>All that is joined to the sides and has their colour.</summary>
    static bool[] FindGround(Picture face)
    {
        var isGround = new bool[face.Width * face.Height];
        var open = new Stack<int>();
        for (int row = 0; row < face.Height; row++)
        {
            Visit(row * face.Width);
            Visit(((row + 1) * face.Width) - 1);
        }

        while (open.TryPop(out int place))
        {
            int column = place % face.Width;
            if (column > 0)
                Visit(place - 1);
            if (column < face.Width - 1)
                Visit(place + 1);
            if (place >= face.Width)
                Visit(place - face.Width);
            if (place < isGround.Length - face.Width)
                Visit(place + face.Width);
        }

        return isGround;

        void Visit(int place)
        {
            if (isGround[place] || !IsSame(face, place, place - (place % face.Width)))
                return;
            isGround[place] = true;
            open.Push(place);
        }
    }

    static bool IsBesideGround(bool[] isGround, int place, int width) =>
        isGround[Math.Max(0, place - 1)] || isGround[Math.Min(isGround.Length - 1, place + 1)]
        || isGround[Math.Max(0, place - width)] || isGround[Math.Min(isGround.Length - 1, place + width)];

    static bool IsSame(Picture face, int a, int b)
    {
        ReadOnlySpan<byte> first = face.Pixels.AsSpan(a * PixelBytes, 3), second = face.Pixels.AsSpan(b * PixelBytes, 3);
        return Math.Abs(first[0] - second[0]) <= SameColor && Math.Abs(first[1] - second[1]) <= SameColor && Math.Abs(first[2] - second[2]) <= SameColor;
    }
}
