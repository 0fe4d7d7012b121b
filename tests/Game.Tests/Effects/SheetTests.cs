/*
 * Checks how an effect made of picture sheets writes its quads into one shared mesh: which picture
 * shows at which time, and which corners belong to which copy and part.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Effects;
using Xunit;

namespace Quorvane.Zandrove.Tests.Effects;

public sealed class SheetTests : IDisposable
{
    readonly TestWorld test = new();

    public void Dispose() => test.Dispose();

    /// <summary>Two rows of four pictures in 0.8 s.</summary>
    [Theory]
    [InlineData(0.05f, 0f, 1f)]
    [InlineData(0.35f, 0.75f, 1f)]
    [InlineData(0.55f, 0.25f, 0.5f)]
    public void Pictures_run_row_by_row(float seconds, float left, float top)
    {
        // Eight pictures in 0.8 s last 0.1 s each. At 0.55 s it is picture 5, second row and
        // second column, so left is 0.25 and top 0.5, as the first row lies at the top of the
        // texture.
        UVEffectEmitter emitter = UVEffectEmitter.Create(CreateEffect(1), 1);
        emitter.Emit(0, default, Quaternion.Identity);
        test.Step(20, seconds / 20);
        Span<Vector2> shown = emitter.Owner.Require<QuadMesh>().Coordinates;
        Assert.Equal([new(left, top - 0.5f), new(left + 0.25f, top), new(left + 0.25f, top - 0.5f), new(left, top)], shown.ToArray());
    }

    [Fact]
    public void A_copy_plays_once_where_it_is_wanted_and_parts_can_be_left_out()
    {
        UVEffectEmitter emitter = UVEffectEmitter.Create(CreateEffect(2), 3);
        QuadMesh mesh = emitter.Owner.Require<QuadMesh>();
        emitter.Emit(1, new Vector3(5, 0, 0), Quaternion.Identity, [true, false]);
        test.Step(2);
        Assert.Equal([false, true, false], Enumerable.Range(0, 3).Select(emitter.IsPlaying));
        // Three copies of two parts with four corners make 24. Copy 1 starts at corner 8, and its
        // second part, 12 to 15, is left out. The first picture has no corner at (0, 0), so none
        // of its corners is mistaken for an unused one.
        Assert.Equal([8, 9, 10, 11], Enumerable.Range(0, 24).Where(i => mesh.Coordinates[i] != default));
        Assert.Equal(5, mesh.Vertices[8..12].Average(static corner => corner.X));

        test.Step(60);
        Assert.False(emitter.IsPlaying(1));
        Assert.All(mesh.Coordinates, static place => Assert.Equal(default, place));
    }

    static UVEffect CreateEffect(int parts)
    {
        var template = new SceneObject("Effect", active: false);
        for (int i = 0; i < parts; i++)
            new SceneObject("Quad", template).Add(new UVTextureAnimator { Texture = new Texture(new Picture(8, 4)), Rows = 2, Columns = 4, Duration = 0.8f });
        return template.Add(new UVEffect());
    }
}
