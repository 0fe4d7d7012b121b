/*
 * Text fields, sliders and scroll areas are operated as a player would do it, through keys, typed
 * letters, clicks and drags of the fixture. Their events are collected in one list of objects, so
 * that values of different kinds can be checked together with their order and number. Assertions
 * on an empty list matter as much as the others, since a widget must not report what did not
 * change.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Canvases;

public sealed class WidgetTests : IDisposable
{
    readonly CanvasFixture canvas = new();
    readonly List<object> changes = [];

    public void Dispose() => canvas.Dispose();

    [Fact]
    public void A_text_field_is_edited_like_any_other()
    {
        TextField field = AddField();
        // \"Hello Вена\" has exactly 10 characters, so the \"!!\" typed afterwards finds no room.
        field.CharacterLimit = 10;
        field.EditingEnded += text => changes.Add(text);
        canvas.Click(50, 20);
        Assert.True(field.IsFocused);

        canvas.Input.Type("Hello Вена");
        canvas.Step();
        canvas.Input.Type("!!");
        canvas.Step();
        Assert.Equal("Hello Вена", field.Value);

        // From the end, the caret jumps to the start of the last word, at 6. Shift and Home then
        // select 0 to 6, which is what gets cut.
        canvas.Press(Key.LeftControl, Key.Left);
        Assert.Equal(6, field.Caret);
        canvas.Press(Key.LeftShift, Key.Home);
        canvas.Press(Key.LeftControl, Key.X);
        Assert.Equal(("Вена", "Hello "), (field.Value, canvas.Input.Clipboard));
        canvas.Press(Key.End);
        canvas.Press(Key.Backspace);
        // The line break and the tab are dropped and leave 11 letters. After the Backspace the
        // field holds 3 characters, so only 7 of them fit: \"abcdefg\".
        canvas.Input.Clipboard = "a\nb\tcdefghijk";
        canvas.Press(Key.LeftControl, Key.V);
        Assert.Equal("Венabcdefg", field.Value);
        Assert.Empty(changes);

        canvas.Press(Key.Enter);
        Assert.Equal(["Венabcdefg"], changes);
        Assert.False(field.IsFocused);
    }

    [Fact]
    public void Letters_typed_in_the_frame_of_a_shortcut_follow_it()
    {
        TextField field = AddField();
        field.Value = "Player 1";
        field.Focus();
        field.Select(8, 8);
        // Letters and shortcut arrive in the same frame. The shortcut must act first: everything
        // is selected, \"Ne\" replaces it and \"w\" follows. The other way round, \"Ne\" would be
        // selected too and only \"w\" would be left.
        canvas.Input.Type("Ne");
        canvas.Press(Key.LeftControl, Key.A);
        canvas.Input.Type("w");
        canvas.Step();
        Assert.Equal("New", field.Value);
    }

    [Fact]
    public void While_somebody_types_nobody_else_has_the_keyboard()
    {
        TextField field = AddField();
        field.EditingEnded += text => changes.Add(text);
        canvas.Add("Screen", Rectangle.Fill()).Add(new BackCounter(changes));
        field.Focus();
        // The key stays down from here on. The focused field hides it from the world, and it
        // counts as down again once the field is left.
        canvas.Input.Press(Key.W);
        canvas.Step();
        Assert.False(canvas.World.Input.IsDown(Key.W));

        // Escape leaves the field, but not the screen; the next one does.
        canvas.Press(Key.Escape);
        Assert.False(field.IsFocused);
        Assert.True(canvas.World.Input.IsDown(Key.W));
        // Neither the screen nor EditingEnded may have been called: Escape leaves the field
        // without reporting a text.
        Assert.Empty(changes);
        canvas.Press(Key.Escape);
        Assert.Equal(["back"], changes);

        field.Focus();
        // A click outside takes the focus away, also without a report.
        canvas.Click(900, 400);
        Assert.False(field.IsFocused);
        Assert.Equal(["back"], changes);
    }

    [Fact]
    public void A_slider_reports_real_changes_only()
    {
        SceneObject track = canvas.Add("Slider", Rectangle.At(Corner.BottomLeft, 100, 0, 200, 20)).With(new Image());
        SceneObject handle = canvas.Add("Handle", Rectangle.At(Corner.Center, 0, 0, 20, 20), track);
        var slider = track.Add(new Slider { Max = 10, WholeNumbers = true, Handle = handle.Get<Rectangle>() });
        slider.ValueChanged += value => changes.Add(value);
        // The track runs from 100 to 300. The drag ends at (202 - 100) / 200 * 10 = 5.1, which is
        // rounded to 5.
        canvas.Drag(new Vector2(100, 10), new Vector2(202, 10));
        // 5.2 is rounded to the 5 that is already set and must report nothing. 50 is limited to 10
        // and reports that.
        slider.Value = 5.2f;
        slider.Value = 50;
        // Values outside this selection, such as 2, are ignored, but a second 5 would make the
        // comparison fail.
        Assert.Equal([1f, 3f, 4f, 5f, 10f], changes.Select(c => (object)c).Where(c => (float)c is 1 or 3 or 4 or 5 or 10));
        // At the greatest value the handle sits on the right end of the track, 100 + 200.
        Assert.Equal(300, handle.Get<Rectangle>()!.ScreenPosition.X);
    }

    [Fact]
    public void A_scroll_area_starts_at_the_top_and_tells_every_change()
    {
        SceneObject area = canvas.Add("Area", Rectangle.At(Corner.BottomLeft, 0, 0, 200, 200)).With(new Image());
        SceneObject content = canvas.Add("Content", Rectangle.Along(Side.Top, 0), area);
        content.Get<Rectangle>()!.FitHeight = true;
        content.Add(new VerticalLayout());
        foreach (int i in Enumerable.Range(0, 20))
            canvas.Add($"Row{i}", Rectangle.Sized(0, 50), content).With(new Image()).Add(new Button()).Clicked += () => changes.Add(i);
        var scroll = area.Add(new ScrollArea { Content = content.Get<Rectangle>() });
        canvas.Step();
        // 1 is the top and 0 the bottom.
        Assert.Equal(1, scroll.VerticalPosition);

        scroll.Changed += position => changes.Add(position.Y);
        scroll.VerticalPosition = 0.5f;
        Assert.Equal([0.5f], changes);
        // Twenty rows of 50 are 1000 high, of which 200 are in view. Half of the remaining 800 is
        // 400.
        Assert.Equal(400, content.Get<Rectangle>()!.Position.Y, 0.01f);

        // Dragging a row scrolls and doesn't click it; clicking does, also where a row is half hidden.
        changes.Clear();
        canvas.Drag(new Vector2(100, 20), new Vector2(100, 180));
        Assert.DoesNotContain(changes, c => c is int);
        // Movement left over from the drag gets time to end before the position is set again.
        canvas.Step(200);
        scroll.VerticalPosition = 0.5f;
        changes.Clear();
        // The view begins 400 below the top of the content. A click 10 below its upper edge hits
        // 410, which is row 8. The next one, at 210, would be row 7 at 390, but lies outside the
        // area and must reach nothing.
        canvas.Click(100, 190);
        canvas.Click(100, 210);
        Assert.Equal([8], changes);

        // Content that shrinks stays in sight.
        content.Get<VerticalLayout>()!.Enabled = true;
        // The four rows that stay are 200 high, as much as the view. Nothing is left to scroll, so
        // the position returns to the top.
        for (int i = 4; i < 20; i++)
            content.Children[i].Active = false;
        canvas.Step();
        Assert.Equal(1, scroll.VerticalPosition);
        Assert.Equal(0, content.Get<Rectangle>()!.Position.Y, 0.01f);
    }

    /// <summary>
    /// The image gives the pointer something to hit, and the field sits on the same object, so
    /// clicks on the box focus it. The text is a child, inset by 5.
    /// </summary>
    TextField AddField()
    {
        SceneObject box = canvas.Add("Field", Rectangle.At(Corner.BottomLeft, 0, 0, 200, 40)).With(new Image()).With(new Mask());
        Text text = canvas.Add("Text", Rectangle.Fill(5), box).Add(new Text("", null, null, Corner.Left));
        return box.Add(new TextField { Content = text });
    }

    sealed class BackCounter(List<object> calls) : Component, IBackHandler
    {
        public void OnBack() => calls.Add("back");
    }
}
