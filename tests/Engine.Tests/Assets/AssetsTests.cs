using Xunit;

namespace Quorvane.Engine.Tests;

/// <summary>Not beside those who look whether something is read twice.</summary>
[Collection("Window")]
public sealed class AssetsTests
{
    /// <summary>After twenty matches, all levels and the skins of everybody who was met were still there.</summary>
    [Fact]
    public void What_is_large_is_forgotten_when_nobody_holds_it_and_what_is_small_is_not()
    {
        const string large = "models/skins/M4Tiger.png", level = "levels/pier/colliders.glb", small = "pictures/icon.png";

        // Whoever else reads these here would hold them.
        WeakReference[] passing = [Pass<Picture>(large), Pass<LevelSolids>(level)];
        var held = Assets.Load<Picture>(small);
        Assets.ForgetLarge();
        GC.Collect();
        Assert.All(passing, static asset => Assert.False(asset.IsAlive));
        Assert.Same(held, Assets.Load<Picture>(small));
        Assert.Equal(1024, Assets.Load<Picture>(large).Width);

        static WeakReference Pass<T>(string path)
            where T : class => new(Assets.Load<T>(path));
    }

    /// <summary>Graphics memory has them: the covers of arms and weapons were there twice.</summary>
    [Fact]
    public void A_texture_leaves_its_pixels_to_the_graphics_memory()
    {
        Texture texture = Assets.Load<Texture>("models/weapons/surface_high.png");
        texture.ForgetPixels();
        Assert.False(texture.HasPixels);
        Assert.Equal(texture.Width, texture.Picture.Width);
    }
}
