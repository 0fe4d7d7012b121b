/*
 * Loads, adds, unloads and replaces scenes, and checks what exists before and after each step of
 * the world. The static constructor registers three scenes for all tests: one built at once, one
 * built in pieces and one that fails halfway. Loads are only asked for at the call and carried out
 * while the world steps, so the tests look at both moments. Finder and Note act when they are
 * created and so show what is there by then.
 */
using Xunit;

namespace Quorvane.Engine.Tests.Scenes;

public class SceneTests
{
    static SceneTests()
    {
        Engine.Scenes.Register("Room", static scene =>
        {
            var table = new SceneObject("Table");
            // Added before the chair exists, so it can find the chair only if its OnCreated waits
            // until the scene is built.
            table.Add(new Finder("Chair"));
            new SceneObject("Chair", table).Add(new Finder("Table"));
        });
        Engine.Scenes.Register("Pieces", InPieces);
        Engine.Scenes.Register("Broken", static scene =>
        {
            _ = new SceneObject("Half");
            throw new InvalidOperationException("no wood");
        });
    }

    [Fact]
    public void All_of_a_scene_stands_before_its_first_component_is_created()
    {
        using var test = new TestWorld();
        var old = new SceneObject("old");
        var kept = new SceneObject("kept");
        kept.SurviveSceneChange();

        SceneLoad load = test.World.Scenes.Load("Room");
        // The call alone changes nothing yet; the old scene goes during the step.
        Assert.True(old.Exists());
        test.Step();

        Assert.True(load.IsDone);
        Assert.False(old.Exists());
        Assert.True(kept.Exists());
        Assert.All(test.World.FindComponents<Finder>(), f => Assert.True(f.Found));
        Assert.Equal(2, test.World.FindComponents<Finder>().Count);
    }

    [Fact]
    public async Task An_additive_scene_is_complete_for_whoever_waited_and_can_go_again()
    {
        using var test = new TestWorld();
        _ = new SceneObject("old");
        SceneLoad load = test.World.Scenes.LoadAdditive("Pieces");
        test.Step();
        // One step has run the builder to its yield, whose value is the progress. What stands by
        // then can't be found from outside until the scene is complete.
        Assert.Equal((false, 0.5f), (load.IsDone, load.Progress));
        Assert.Null(test.World.Find("first half"));
        test.Step(2);
        Assert.True(load.IsDone);
        Assert.NotNull(test.World.Find("first half"));
        Assert.NotNull(test.World.Find("old"));

        test.World.Scenes.Unload(load.Scene);
        test.Step();
        Assert.Null(test.World.Find("first half"));

        SceneLoad broken = test.World.Scenes.LoadAdditive("Broken");
        test.Step();
        await Assert.ThrowsAsync<InvalidOperationException>(() => broken.Task);
        Assert.Equal(1, test.Log.TakeErrors("The scene \"Broken\" could not be built"));
        // What the builder had made before it threw must be gone as well.
        Assert.Null(test.World.Find("Half"));
        // An unknown name fails at the call itself, not in a later step.
        Assert.Throws<ArgumentException>(() => test.World.Scenes.Load("Nowhere"));
    }

    [Fact]
    public void An_empty_scene_takes_the_place_of_one_that_could_not_be_built()
    {
        using var test = new TestWorld();
        _ = new SceneObject("old");
        string? shown = null;
        // The notice made in this handler goes into the empty scene, and its component already
        // reads the failure within the same step.
        test.World.Scenes.ReplacingFailed += load => new SceneObject("Notice").Add(new Note(() => shown = load.Failure!.Message));
        test.World.Scenes.Load("Broken");
        test.Step();

        Assert.Equal(1, test.Log.TakeErrors("The scene \"Broken\" could not be built"));
        Assert.Equal("no wood", shown);
        Assert.Null(test.World.Find("Half"));
        Assert.Equal(1, test.World.Scenes.Loaded.Length);
        test.World.Scenes.Load("Room");
        test.Step();
        Assert.NotNull(test.World.Find("Table"));
        // The notice belongs to the replacement scene and leaves with it on the next load.
        Assert.Null(test.World.Find("Notice"));
    }

    /// <summary>
    /// Each yield gives the share done so far and leaves the rest of the building to a later step.
    /// </summary>
    static IEnumerator<float> InPieces(Scene scene)
    {
        _ = new SceneObject("first half");
        yield return 0.5f;
        _ = new SceneObject("second half");
    }

    sealed class Note(Action created) : Component
    {
        public override void OnCreated() => created();
    }

    sealed class Finder(string wanted) : Component
    {
        public bool Found { get; private set; }

        /// <summary>
        /// The chair looks for its table at the scene's first root, the table for its chair among
        /// its own children.
        /// </summary>
        public override void OnCreated() => Found = Owner.Scene.Roots[0].Name == wanted || Owner.FindChild(wanted) != null;
    }
}
