/*
 * Checks that the ground behind a drawn face takes the colour of the side, even after the loss of
 * a JPEG, while the face itself and photos stay untouched.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Start;

public sealed class FaceGroundTests
{
    /// <summary>The cat and the bear stood on orange among the defenders, who are blue.</summary>
    [Theory]
    [InlineData("cat")]
    [InlineData("bear")]
    [InlineData("wolf")]
    public void Drawn_faces_stand_on_the_colour_of_their_side(string name)
    {
        Picture face = Read(name), defender = FaceGround.InColorOf(Team.Ct, face), attacker = FaceGround.InColorOf(Team.Tr, face);
        // Byte offsets of two pixels, with red in the first of four bytes and blue in the third.
        // In a face 96 wide, the corner at (3, 3) starts at 4 * (3 * 96 + 3) = 1164 and the middle
        // at 4 * (48 * 96 + 48) = 18624.
        int corner = 4 * ((3 * face.Width) + 3), middle = 4 * ((face.Height / 2 * face.Width) + (face.Width / 2));
        Assert.True(defender.Pixels[corner] < defender.Pixels[corner + 2], "The ground of a defender isn't blue.");
        Assert.True(attacker.Pixels[corner] > attacker.Pixels[corner + 2], "The ground of an attacker isn't red.");
        Assert.Equal(face.Pixels.AsSpan(middle, 4), defender.Pixels.AsSpan(middle, 4));
    }

    [Fact]
    public void Photos_stay_as_they_are()
    {
        // Random pixels have no even ground to replace, and the same object must come back, not a
        // copy.
        var photo = new Picture(96, 96);
        new Random(1).NextBytes(photo.Pixels);
        Assert.Same(photo, FaceGround.InColorOf(Team.Ct, photo));
    }

    /// <summary>As it comes from another player: small, and no longer exact.</summary>
    static Picture Read(string name)
    {
        Assert.True(Picture.TryDecode(File.ReadAllBytes(AssetFolder.PathOf($"data/backend/avatars/{name}.png")), out Picture? drawn, out _));
        Assert.True(Picture.TryDecode(drawn.Resized(96, 96).ToJpeg(), out Picture? sent, out _));
        return sent;
    }
}
