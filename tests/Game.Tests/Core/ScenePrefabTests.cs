/*
 * Tests how ScenePrefab loads a scene, keeps its active screens and hands them out by type. The
 * static constructor registers a scene with two active screens and an inactive one; UiFixture
 * supplies the world and canvas that drive the load.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Tests.Ui;
using Xunit;

namespace Quorvane.Zandrove.Tests.Core;

public sealed class ScenePrefabTests : IDisposable
{
    const string Holder = "Holder of screens";

    static ScenePrefabTests() => Scenes.Register(Holder, static _ =>
    {
        AddScreen("First", active: true);
        AddScreen("Never shown", active: false);
        AddScreen("Second", active: true);
    });

    readonly UiFixture ui = new();

    public void Dispose() => ui.Dispose();

    /// <summary>Also when somebody has loaded their scene already.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Screens_wait_hidden_until_they_are_taken_and_the_rest_of_their_scene_goes(bool isThere)
    {
        if (isThere)
        {
            ui.World.Scenes.LoadAdditive(Holder);
            ui.Step(2);
        }

        Routine load = ui.Canvas.StartRoutine(ScenePrefab.Instance.Load<TextView>(Holder));
        ui.Until(() => load.IsDone);
        // The scene must be gone while its screens still wait to be taken.
        Assert.Null(ui.World.Scenes.Find(Holder));

        TextView first = ScenePrefab.Instance.Take<TextView>(ui.Root, active: true);
        TextView second = ScenePrefab.Instance.Take<TextView>(ui.Root, active: false);
        // Screens come in scene order, and the argument alone decides visibility: Second was
        // active in its scene but is taken hidden.
        Assert.Equal(("First", true, "Second", false), (first.Owner.Name, first.IsVisible, second.Owner.Name, second.IsVisible));
        // The inactive screen was not kept, so a third request finds nothing and the error names
        // the type.
        var error = Assert.Throws<InvalidOperationException>(() => ScenePrefab.Instance.Take<TextView>(ui.Root, active: true));
        Assert.Contains(typeof(TextView).FullName!, error.Message, StringComparison.Ordinal);
    }

    static void AddScreen(string name, bool active) => new SceneObject(name, active: active).With(Rectangle.Fill()).Add(new TextView());
}
