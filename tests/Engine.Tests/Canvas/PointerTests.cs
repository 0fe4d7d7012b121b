/*
 * Pointer and keyboard routing is exercised against a CanvasFixture, which stands in for the
 * devices and the screen. A test builds a small tree of elements, feeds canvas.Input, and calls
 * Step so that a frame takes notice of what changed. The nested listeners append to the shared
 * list of calls, so one assertion checks who was reached, in which order and how often. Positions
 * count from the lower left corner, and where elements overlap within a canvas, the one added
 * later lies on top.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Canvases;

public sealed class PointerTests : IDisposable
{
    readonly CanvasFixture canvas = new();
    /// <summary>
    /// The listeners and the Clicked handlers write into this one list, so the order between
    /// different elements is visible too.
    /// </summary>
    readonly List<string> calls = [];

    public void Dispose() => canvas.Dispose();

    /// <summary>
    /// Find is asked directly here, without a frame or a press. Below covers 0 to 300 in both
    /// directions, Panel 100 to 400, and Glass, inset by 50, covers 150 to 350.
    /// </summary>
    [Fact]
    public void The_topmost_element_takes_the_pointer()
    {
        canvas.Add("Below", Rectangle.At(Corner.BottomLeft, 0, 0, 300, 300)).Add(new Image());
        SceneObject panel = canvas.Add("Panel", Rectangle.At(Corner.BottomLeft, 100, 100, 300, 300)).With(new Image());
        // A clear colour still takes the pointer: (250, 250) finds Glass. That differs from a
        // group with an alpha of 0, which is passed over further down.
        SceneObject glass = canvas.Add("Glass", Rectangle.Fill(50), panel).With(new Image { Color = Color.Clear });
        // Sticker covers the whole panel and is added after Glass, so it would win at (250, 250)
        // if TakesPointer were not false.
        canvas.Add("Sticker", Rectangle.Fill(), panel).Add(new Image { TakesPointer = false });
        // The order of 5 lifts this separate canvas over the fixture's own, so at (10, 10) Corner
        // is found before Below.
        SceneObject above = new SceneObject("Above").With(new Canvas { Order = 5 });
        SceneObject corner = canvas.Add("Corner", Rectangle.At(Corner.BottomLeft, 0, 0, 20, 20), above).With(new Image());

        Assert.Equal(
            ["Corner", "Below", "Panel", "Glass", "Panel", "(nothing)"],
            new Vector2[] { new(10, 10), new(50, 50), new(120, 120), new(250, 250), new(120, 390), new(700, 400) }
                .Select(point => canvas.World.Canvases.Find(point)?.Name ?? "(nothing)"));

        // The alpha of the parent's group reaches Glass as well, so the search falls through both
        // to Below.
        panel.Add(new CanvasGroup { Alpha = 0 });
        corner.Active = false;
        Assert.Equal("Below", canvas.World.Canvases.Find(new Vector2(250, 250))!.Name);
        // Cut off from the parent's group, Glass can be found again although Panel stays
        // invisible.
        var group = glass.Add(new CanvasGroup { IgnoresParentGroup = true });
        Assert.Equal("Glass", canvas.World.Canvases.Find(new Vector2(250, 250))!.Name);
        // IsHidden alone must be enough: the alpha of 0.5 would leave the element reachable.
        group.IsHidden = true;
        group.Alpha = 0.5f;
        Assert.Equal("Below", canvas.World.Canvases.Find(new Vector2(250, 250))!.Name);
        group.IsHidden = false;
        // Turned by 45 degrees about its centre (250, 250), the square reaches 141 pixels along
        // the axes. The point (160, 160) is 90 + 90 = 180 away when both directions are added, so
        // it lies outside the turned square though inside the upright one.
        glass.Get<Rectangle>()!.Rotation = 45;
        Assert.Equal("Below", canvas.World.Canvases.Find(new Vector2(160, 160))!.Name);
    }

    [Fact]
    public void A_click_goes_to_the_nearest_ancestor_that_handles_it()
    {
        // Row handles down, up and click itself. Label has no handler, so a press on its text has
        // to climb to Row.
        SceneObject row = canvas.Add("Row", Rectangle.At(Corner.BottomLeft, 0, 0, 300, 100)).With(new Image()).With(new Listener(calls));
        canvas.Add("Label", Rectangle.Fill(20), row).Add(new Text("Vesna"));
        SceneObject button = canvas.Add("Button", Rectangle.At(Corner.Right, 0, 0, 50, 50), row).With(new Image());
        button.Add(new Button()).Clicked += () => calls.Add("button");

        canvas.Click(30, 50);
        // The button covers 250 to 300 across and 25 to 75 upwards. As it handles the press
        // itself, Row hears nothing of it, and only one entry is added.
        canvas.Click(275, 50);
        Assert.Equal(["Row down", "Row up", "Row click", "button"], calls);

        // Released elsewhere, a press is no click.
        calls.Clear();
        canvas.Input.MousePosition = new Vector2(30, 50);
        canvas.Input.Press();
        canvas.Step();
        // The pointer leaves in a frame of its own, before the release. Row still gets the up,
        // because it took the down, but no click.
        canvas.Input.MousePosition = new Vector2(700, 50);
        canvas.Step();
        canvas.Input.Release();
        canvas.Step();
        Assert.Equal(["Row down", "Row up"], calls);
    }

    [Fact]
    public void Two_fingers_and_the_mouse_press_different_buttons()
    {
        foreach (int i in Enumerable.Range(0, 3))
        {
            // The buttons cover 0 to 90, 100 to 190 and 200 to 290. The loop variable is new in
            // each round, so each handler keeps its own number.
            canvas.Add($"Button{i}", Rectangle.At(Corner.BottomLeft, i * 100, 0, 90, 90))
                .With(new Image()).Add(new Button()).Clicked += () => calls.Add($"{i}");
        }

        canvas.Input.Touch(7, new Vector2(10, 10));
        canvas.Input.Touch(8, new Vector2(110, 10));
        canvas.Input.MousePosition = new Vector2(210, 10);
        canvas.Input.Press();
        canvas.Step();
        // Touches come in the order in which the fingers went down, and the mouse follows as one
        // more touch with its own finger number.
        Assert.Equal([7, 8, Touch.Mouse], canvas.World.Input.Touches.ToArray().Select(t => t.Finger));
        // Finger 8 is lifted a frame earlier, hence \"1\" comes first. Finger 7 and the mouse end
        // in the same frame and are handled in the order of the touches, hence \"0\" before \"2\".
        canvas.Input.Lift(8);
        canvas.Step();
        canvas.Input.Lift(7);
        canvas.Input.Release();
        canvas.Step();
        Assert.Equal(["1", "0", "2"], calls);
    }

    [Fact]
    public void Only_the_topmost_screen_goes_back_when_escape_is_released()
    {
        canvas.Add("Screen", Rectangle.Fill()).Add(new BackListener(calls));
        SceneObject dialog = canvas.Add("Dialog", Rectangle.Fill()).With(new BackListener(calls));
        canvas.Input.Press(Key.Escape);
        // Holding the key for several frames must not count as going back; the release triggers
        // it.
        canvas.Step(3);
        Assert.Empty(calls);
        canvas.Input.Release(Key.Escape);
        canvas.Step();
        Assert.Equal(["Dialog"], calls);
        // With the dialog inactive, the screen below becomes the topmost one and gets the next
        // Escape.
        dialog.Active = false;
        canvas.Press(Key.Escape);
        Assert.Equal(["Dialog", "Screen"], calls);
    }

    /// <summary>A question that waits for a click must not start what lies behind it.</summary>
    [Fact]
    public void Enter_reaches_only_the_topmost_screen_and_no_screen_while_somebody_types()
    {
        SceneObject screen = canvas.Add("Screen", Rectangle.Fill()).With(new ConfirmListener(calls));
        // Close handles only going back. It lies within Screen and must not keep Enter from
        // Screen's own handler.
        canvas.Add("Close", Rectangle.Fill(), screen).Add(new BackListener(calls));
        SceneObject dialog = canvas.Add("Dialog", Rectangle.Fill()).With(new BackListener(calls));
        // Dialog has no handler for Enter, yet it swallows the key, because it is the topmost
        // screen.
        canvas.Press(Key.Enter);
        Assert.Empty(calls);
        dialog.Active = false;
        var field = canvas.Add("Field", Rectangle.At(Corner.Center, 0, 0, 100, 30)).Add(new TextField { Content = canvas.Add("Text", Rectangle.Fill()).Add(new Text()) });
        field.Focus();
        // This Enter ends the editing and goes no further. Only the next one, with the field no
        // longer focused, confirms the screen.
        canvas.Press(Key.Enter);
        Assert.Empty(calls);
        canvas.Press(Key.Enter);
        Assert.Equal(["Screen confirmed"], calls);
    }

    [Fact]
    public void A_button_shows_its_states_and_does_nothing_when_switched_off()
    {
        var button = new StateButton(calls);
        canvas.Add("Button", Rectangle.At(Corner.BottomLeft, 0, 0, 100, 100)).With(new Image()).Add(button);
        button.Clicked += () => calls.Add("click");
        // The pointer starts away from the button, and what was recorded until then is dropped, so
        // that the list begins with the pointer's arrival.
        canvas.Input.MousePosition = new Vector2(500, 400);
        canvas.Step();
        calls.Clear();
        canvas.Click(50, 50);
        // The button returns to Highlighted before Clicked is raised, so a handler already sees
        // the state after the press.
        Assert.Equal(["Highlighted", "Pressed", "Highlighted", "click"], calls);
        calls.Clear();
        button.Interactable = false;
        canvas.Click(50, 50);
        // Switching off is itself a change of state that gets recorded, so the list need not be
        // empty; it just may not hold a click.
        Assert.DoesNotContain("click", calls);
        Assert.Equal(SelectableState.Disabled, button.State);
    }

    [Fact]
    public void A_captured_cursor_points_at_nothing()
    {
        canvas.Add("Button", Rectangle.Fill()).With(new Image()).Add(new Button()).Clicked += () => calls.Add("click");
        canvas.World.Input.IsCursorCaptured = true;
        canvas.Click(50, 50);
        // The world's setting has to arrive at the device, which is the fixture's input.
        Assert.True(canvas.Input.IsCursorCaptured);
        Assert.Empty(calls);
        canvas.World.Input.IsCursorCaptured = false;
        canvas.Click(50, 50);
        Assert.Single(calls);

        // A press that is still held when the cursor is captured ends without a click.
        canvas.Input.Press();
        canvas.Step();
        canvas.World.Input.IsCursorCaptured = true;
        canvas.Step(2);
        Assert.Single(calls);
    }

    sealed class Listener(List<string> calls) : Component, IPointerDown, IPointerUp, IPointerClick
    {
        public void OnPointerDown(PointerData pointer) => calls.Add($"{Owner.Name} down");

        public void OnPointerUp(PointerData pointer) => calls.Add($"{Owner.Name} up");

        public void OnPointerClick(PointerData pointer) => calls.Add($"{Owner.Name} click");
    }

    sealed class BackListener(List<string> calls) : Component, IBackHandler
    {
        public void OnBack() => calls.Add(Owner.Name);
    }

    sealed class ConfirmListener(List<string> calls) : Component, IConfirmHandler
    {
        public void OnConfirm() => calls.Add($"{Owner.Name} confirmed");
    }

    sealed class StateButton(List<string> calls) : Button
    {
        protected override void DoStateTransition(SelectableState state, bool instant)
        {
            // The base class does its transition first; the entry is written once that has
            // returned.
            base.DoStateTransition(state, instant);
            calls.Add(state.ToString());
        }
    }
}
