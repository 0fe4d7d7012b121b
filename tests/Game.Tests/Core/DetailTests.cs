/*
 * Checks in one test how a SkinnedMeshLodGroup gets its level, first from the quality setting as
 * it joins the scene and later from explicit calls.
 */
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Xunit;

namespace Quorvane.Zandrove.Tests.Core;

public class DetailTests
{
    [Fact]
    public void A_character_shows_the_level_that_the_settings_allow_and_stays_hidden_when_it_changes()
    {
        using var test = new TestWorld();
        // The two levels have the indexes 0 and 1, so a DetailLevel of 3 must end at 1, the last
        // one.
        test.World.Drawing.Quality = test.World.Drawing.Quality with { DetailLevel = 3 };
        var body = new SceneObject("body");
        SceneObject[] levels = [new("near", body), new("far", body)];
        var group = body.Add(new SkinnedMeshLodGroup
        {
            Layers = [new LodLayer { Lods = [new Lod(0.5f), new Lod(0.1f)] }],
            Levels = levels,
            Renderers = [.. levels.Select(l => l.Add(new SkinnedMeshRenderer()))],
        });
        Assert.Equal((1, false, true), (group.CurrentLevel, levels[0].ActiveInHierarchy, levels[1].ActiveInHierarchy));
        Assert.Equal(0.5f, group.Layers[0].Lods[1].Width);

        group.SetVisible(false);
        group.SetLevel(0);
        // SetLevel activates the object of level 0, but the renderer has to stay disabled because
        // the group was hidden before.
        Assert.Equal((true, false), (levels[0].ActiveInHierarchy, group.CurrentRenderer.Enabled));
        Assert.Equal(body, levels[0].Parent);
        group.ApplyQualityLimit();
        Assert.Equal(1, group.CurrentLevel);
    }
}
