/*
 * Fixes the order in which a world calls its components, and what happens when those calls create,
 * move, switch off or destroy objects, or throw. Recorder writes each call into a list shared with
 * the test, and its Updating and Disabling hooks let a test interfere from inside a call. The
 * tests then compare that list, whole or filtered, with the expected one, so the order of entries
 * is part of what they check.
 */
using Xunit;

namespace Quorvane.Engine.Tests.Objects;

public class ComponentCallTests
{
    [Fact]
    public void Calls_come_in_their_order_and_an_object_made_in_a_frame_waits_for_the_next()
    {
        using var test = new TestWorld();
        var calls = new List<string>();
        test.World.AddTurn(FrameStage.Receive, _ => calls.Add("receive"));
        test.World.AddTurn(FrameStage.PhysicsStep, _ => calls.Add("physics"));
        test.World.AddTurn(FrameStage.Animate, _ => calls.Add("animate"));
        test.World.AddTurn(FrameStage.Send, _ => calls.Add("send"));
        var first = new Recorder(calls, "a");
        // Runs within a's update in the first frame: b is created and enabled at once, but its
        // start, fixed and update come only in the next frame.
        first.Updating = () =>
        {
            if (test.World.Clock.Frame == 1)
                new SceneObject("late comer").Add(new Recorder(calls, "b"));
        };
        new SceneObject("first").Add(first);

        // A little more than a physics step, so that each frame has exactly one.
        test.Step(2, 0.0167f);

        Assert.Equal(
            "a created,a enabled,"
            + "receive,physics,a start,a fixed,a update,b created,b enabled,animate,a late,send,"
            + "receive,physics,a fixed,b start,b fixed,a update,b update,animate,a late,b late,send",
            string.Join(",", calls));

        calls.Clear();
        // Destroy works in two parts: Exists is false at once, yet the disabled and destroyed
        // calls wait until the next frame has sent.
        test.World.Destroy(first.Owner);
        Assert.False(first.Exists());
        Assert.Empty(calls);
        // Far shorter than a physics step, so neither physics nor fixed is called.
        test.Step(1, 0.001f);
        Assert.Equal("receive,b update,animate,b late,send,a disabled,a destroyed", string.Join(",", calls));
    }

    [Fact]
    public void Creation_waits_for_the_first_activation_and_runs_inside_it()
    {
        using var test = new TestWorld();
        var calls = new List<string>();
        var parent = new SceneObject("parent", active: false);
        var child = new SceneObject("child", parent);
        child.Add(new Recorder(calls, "c"));
        Assert.Empty(calls);

        // Activation runs the waiting creation before the setter returns.
        parent.Active = true;
        Assert.Equal(["c created", "c enabled"], calls);

        calls.Clear();
        child.Active = false;
        child.Active = true;
        // Switched off before its first frame, it gets neither start nor update from the step.
        child.Get<Recorder>()!.Enabled = false;
        test.Step();
        Assert.Equal(["c disabled", "c enabled", "c disabled"], calls);
    }

    [Fact]
    public void Leaving_in_a_call_keeps_nobody_else_from_theirs()
    {
        using var test = new TestWorld();
        var calls = new List<string>();
        var pool = new SceneObject("pool");
        var parent = new SceneObject("parent");
        for (int i = 0; i < 3; i++)
        {
            var child = new SceneObject($"child {i}", parent);
            // Each child leaves parent while parent is still switching off its children, which
            // mustn't make it pass over the next one.
            child.Add(new Recorder(calls, $"{i}") { Disabling = () => child.SetParent(pool) });
        }

        calls.Clear();
        parent.Active = false;
        Assert.Equal(["0 disabled", "1 disabled", "2 disabled"], calls.Where(c => c.EndsWith("disabled", StringComparison.Ordinal)));
        Assert.Equal(3, pool.Children.Length);

        // What was destroyed with its parent doesn't live on in the pool.
        test.World.Destroy(pool);
        // The pool's children can still be reached until the step removes them, but moving one
        // away now must not save it.
        pool.Children[0].SetParent(parent);
        test.Step();
        Assert.Equal(0, parent.Children.Length);
        Assert.Equal(3, calls.Count(c => c.EndsWith("destroyed", StringComparison.Ordinal)));
    }

    [Fact]
    public void A_throwing_component_is_named_in_the_log_once_and_stops_nobody()
    {
        using var test = new TestWorld();
        var calls = new List<string>();
        var house = new SceneObject("House");
        // Update fails in all 150 frames, but the log is expected to have the full exception once
        // and then a count at 10 and at 100.
        new SceneObject("Lamp", house).Add(new Recorder(calls, "bad") { Updating = () => throw new InvalidOperationException("no bulb") });
        new SceneObject("Door", house).Add(new Recorder(calls, "good"));

        test.Step(150);

        Assert.Equal(150, calls.Count(c => c == "good update"));
        Assert.Equal(1, test.Log.TakeErrors("Empty/House/Lamp (Recorder): Update failed\nSystem.InvalidOperationException: no bulb"));
        Assert.Equal(1, test.Log.TakeErrors("Empty/House/Lamp (Recorder): Update failed (no bulb): 10 times by now"));
        Assert.Equal(1, test.Log.TakeErrors("100 times by now"));
    }

    [Fact]
    public void Components_may_destroy_and_switch_off_anything_while_all_are_stepped()
    {
        using var test = new TestWorld();
        var calls = new List<string>();
        var recorders = new Recorder[5];
        for (int i = 0; i < recorders.Length; i++)
            recorders[i] = new SceneObject($"{i}").Add(new Recorder(calls, $"{i}"));
        recorders[1].Updating = () =>
        {
            // 0 has had its update and is removed on the spot, which must not shift the loop past
            // another; 2 and 3 are still to come and must be left out.
            test.World.DestroyNow(recorders[0].Owner);
            test.World.Destroy(recorders[2].Owner);
            recorders[3].Owner.Active = false;
        };

        test.Step();
        Assert.Equal(["0 update", "1 update", "4 update"], calls.Where(c => c.EndsWith("update", StringComparison.Ordinal)));

        calls.Clear();
        recorders[1].Updating = null;
        // Switched on again, 3 takes its turn before 4 as it did at first.
        recorders[3].Owner.Active = true;
        test.Step();
        Assert.Equal(["1 update", "3 update", "4 update"], calls.Where(c => c.EndsWith("update", StringComparison.Ordinal)));
    }

    sealed class Recorder(List<string> calls, string name) : Component
    {
        public Action? Updating { get; set; }

        public Action? Disabling { get; set; }

        public override void OnCreated() => calls.Add($"{name} created");

        public override void OnEnabled() => calls.Add($"{name} enabled");

        public override void Start() => calls.Add($"{name} start");

        public override void Update(float seconds)
        {
            // Noted before the hook runs, so the entry stands ahead of whatever the hook causes
            // and remains if it throws.
            calls.Add($"{name} update");
            Updating?.Invoke();
        }

        public override void LateUpdate(float seconds) => calls.Add($"{name} late");

        public override void FixedUpdate(float seconds) => calls.Add($"{name} fixed");

        public override void OnDisabled()
        {
            calls.Add($"{name} disabled");
            Disabling?.Invoke();
        }

        public override void OnDestroyed() => calls.Add($"{name} destroyed");
    }
}
