/*
 * Makes random changes to a growing tree of layout objects and regularly compares what was kept
 * with what is worked out anew. Change picks an object and alters it, and Values reads its place
 * and size. At every fifth step the kept values and picture are recorded, then the layout is
 * forgotten, then the canvas is marked as changed, and both results must match. The seed fixes the
 * whole run, so a failure can be repeated.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Canvases;

/// <summary>
/// Layout and picture are kept until something that they depend on changes. Whatever a screen does, and in whatever
/// order, they must be those that come out from scratch.
/// </summary>
public sealed class LayoutChangeTests : IDisposable
{
    readonly CanvasFixture canvas = new();

    public void Dispose() => canvas.Dispose();

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void Kept_layout_and_picture_equal_fresh_ones(ulong seed)
    {
        var random = new WorldRandom(seed);
        // Holds every object ever made, hidden ones too, since Change never destroys any.
        List<SceneObject> items = [canvas.Root];
        // What happened since the last comparison, so that a failure names the few changes that
        // can have caused it.
        var changes = new List<string>();
        for (int step = 0; step < 3000; step++)
        {
            changes.Add(Change(random, items));

            // A read in between leaves some values fresh and others stale.
            _ = items[random.Range(0, items.Count)].Require<Rectangle>().Height;
            _ = items[random.Range(0, items.Count)].Require<Rectangle>().Width;
            // Several changes pile up between two comparisons, so they can also hide or undo each
            // other's marks.
            if (step % 5 != 0)
                continue;

            canvas.World.Canvases.Paint();
            // Copied, because it has to outlast the second Paint.
            CanvasVertex[] picture = canvas.Canvas.Picture.Vertices.ToArray();
            Vector4[] kept = [.. items.Select(Values)];
            // Everything is forgotten before anything is read again. Otherwise a fresh value could
            // be worked out from a kept one of a parent or child.
            foreach (SceneObject item in items)
                item.Require<Rectangle>().ForgetLayout();
            for (int i = 0; i < items.Count; i++)
            {
                Vector4 fresh = Values(items[i]);
                Assert.True(
                    Vector4.Distance(kept[i], fresh) < 0.05f,
                    $"Seed {seed}, step {step}, after {string.Join(", ", changes)}: {items[i].Path} is {kept[i]}, should be {fresh}.");
            }

            // Without this mark Paint could keep the old picture, which would then be compared
            // with itself. Here the vertices must be exactly equal, whereas the layout may differ
            // by rounding.
            canvas.Canvas.MarkChanged();
            canvas.World.Canvases.Paint();
            Assert.True(canvas.Canvas.Picture.Vertices.SequenceEqual(picture), $"Seed {seed}, step {step}, after {string.Join(", ", changes)}: the picture was old.");
            changes.Clear();
        }
    }

    static Vector4 Values(SceneObject item)
    {
        Rectangle rectangle = item.Require<Rectangle>();
        Vector2 size = rectangle.Size;
        return new Vector4(rectangle.Place, size.X, size.Y);
    }

    /// <summary>
    /// Makes one change and returns its description for the failure message. A kind that needs a
    /// missing component, such as 10 without a Text, does nothing but is still listed.
    /// </summary>
    string Change(WorldRandom random, List<SceneObject> items)
    {
        SceneObject item = items[random.Range(0, items.Count)];
        Rectangle rectangle = item.Require<Rectangle>();
        // Kind 15 adds an object and drops out at 60, which keeps the tree, and so the time for
        // each comparison, limited.
        int kind = random.Range(0, items.Count < 60 ? 16 : 15);
        // The root may only get children, so the canvas itself stays in place. Until the first
        // child exists, the other kinds have no effect.
        if (item == canvas.Root && kind < 15)
            return "nothing";
        switch (kind)
        {
            case 0: rectangle.Position = new Vector2(random.Range(-50f, 50), random.Range(-50f, 50)); break;
            case 1: rectangle.SizeDelta = new Vector2(random.Range(0, 200), random.Range(0, 100)); break;
            case 2: rectangle.FitWidth = !rectangle.FitWidth; break;
            case 3: rectangle.FitHeight = !rectangle.FitHeight; break;
            case 4: rectangle.Grow = random.Range(0, 3); break;
            case 5: rectangle.AnchorMax = new Vector2(random.Value, random.Value); break;
            case 6: rectangle.Pivot = new Vector2(random.Value, random.Value); break;
            case 7: rectangle.IgnoresLayout = !rectangle.IgnoresLayout; break;
            case 8: item.Active = !item.Active; break;
            // The index is drawn without regard to the number of siblings, so it may lie beyond
            // the last one.
            case 9: item.SiblingIndex = random.Range(0, 5); break;
            // The space between the two words gives a wrapped text a place to break.
            case 10 when item.Get<Text>() is { } text: text.Value = new string('m', random.Range(0, 9)) + " " + new string('i', random.Range(0, 30)); break;
            case 11 when item.Get<LayoutGroup>() is { } group: group.Padding = new Edges(random.Range(0, 20)); break;
            case 12 when item.Get<LayoutGroup>() is { } group: group.Enabled = !group.Enabled; break;
            case 13 when item.Get<LineLayout>() is { } line: line.Stretch = !line.Stretch; break;
            case 14:
                SceneObject to = items[random.Range(0, items.Count)];
                // Walks up from the new parent. If it meets the object itself, the move would
                // close a circle, so it is left out; this covers choosing itself as parent as
                // well.
                for (SceneObject? above = to; above != null; above = above.Parent)
                {
                    if (above == item)
                        return "nothing";
                }

                item.SetParent(to, PoseChange.KeepLocal);
                break;
            case 15:
                var child = new SceneObject($"Item{items.Count}", item);
                switch (random.Range(0, 6))
                {
                    case 0: child.Add(new HorizontalLayout { Spacing = 3 }); break;
                    case 1: child.Add(new VerticalLayout { Spacing = 3 }); break;
                    case 2: child.Add(new GridLayout { CellSize = new Vector2(30, 20) }); break;
                    case 3: child.Add(new Text("One two three") { Wrap = true }); break;
                    case 4: child.Add(new Text("Four")); break;
                    default: child.Add(new Image()); break;
                }

                items.Add(child);
                break;
        }

        return $"change {kind} of {item.Name}";
    }
}
