using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Kit;

/// <summary>What is on the screen while a match runs.</summary>
public static partial class Parts
{
    const float KeyHeight = 22;

    /// <summary>
    /// A solid ground that grows out of the upper or lower edge of the screen: its outer corners lie beyond it. Fields stand side by
    /// side; one that is switched off takes no room.
    /// </summary>
    /// <param name="corner">At the upper or lower edge.</param>
    /// <param name="x">See <see cref="Rectangle.At"/>.</param>
    /// <param name="height">What is seen of it.</param>
    public static SceneObject AddDock(this SceneObject parent, string name, Corner corner, float x, float height)
    {
        const float hidden = Shapes.PanelRadius;
        SceneObject dock = parent.AddElement(name, Rectangle.At(corner, x, -hidden, 0, height + hidden));
        dock.Get<Rectangle>()!.FitWidth = true;
        dock.Add(new Mask { Radius = Shapes.PanelRadius });
        dock.Add(new Image { Sprite = Shapes.Panel, Color = Colors.Dock, TakesPointer = false });
        Edges padding = corner.ToAnchor().Y == 1 ? new Edges(0, 0, 0, hidden) : new Edges(0, hidden, 0, 0);
        dock.Add(new HorizontalLayout { Spacing = Space.Hair, Padding = padding });
        return dock;
    }

    /// <summary>A light line around a dock, below its fields: something dark or red behind it was taken for a part of it.</summary>
    public static void AddDockEdge(this SceneObject dock) =>
        dock.AddImage("Edge", Rectangle.Fill(), new RoundedShape(Shapes.PanelRadius, outline: 2), Colors.Text.WithAlpha(0.7f)).Rectangle.IgnoresLayout = true;

    /// <summary>A part of a dock. Its ground is seen only when it gets a colour.</summary>
    public static Image AddDockField(this SceneObject dock, string name, float width, Color? ground = null) =>
        dock.AddImage(name, Rectangle.Sized(width, 0), null, ground ?? Color.Clear);

    /// <summary>A line that fills from the left and glides to each new value.</summary>
    public static GlidingBar AddGlidingBar(this SceneObject parent, string name, Rectangle place, Color color)
    {
        SceneObject ground = parent.AddImage(name, place, null, Colors.Gauge).Owner;
        Image bar = ground.AddImage("Value", Rectangle.Fill(), null, color);
        bar.Fill = FillMode.FromLeft;
        return ground.Add(new GlidingBar { Bar = bar });
    }

    /// <summary>The cap of a key: what it is called stands on it. Where there are no keys, that of Escape is a cross to touch.</summary>
    /// <param name="onAccent">Dark, for a ground in the accent colour.</param>
    public static SceneObject AddKey(this SceneObject parent, string name, Rectangle place, string key, bool onAccent = false)
    {
        SceneObject cap = parent.AddImage(name, place, new RoundedShape(4), onAccent ? Colors.OnAccent.WithAlpha(0.85f) : Colors.Text).Owner;
        cap.Get<Rectangle>()!.Height = KeyHeight;
        cap.Add(new HorizontalLayout { Padding = new Edges(6, 0), Alignment = Corner.Center });
        cap.AddText("Key", Rectangle.Fitted(), "", new TextStyle(12, FontWeight.Bold, 1), onAccent ? Colors.Accent : Colors.Night, Corner.Center);
        cap.NameKey(key == "Esc" && parent.World.Device.IsMobile ? "×" : key);
        return cap;
    }

    /// <summary>Writes something else on the cap of a key, which becomes as wide as that needs.</summary>
    public static void NameKey(this SceneObject cap, string key)
    {
        Rectangle size = cap.Get<Rectangle>()!;
        size.FitWidth = key.Length > 1;
        if (!size.FitWidth)
            size.Width = KeyHeight;
        cap.GetBelow<Text>(includeInactive: true)!.Value = key;
    }

    /// <summary>A small plate in the HUD that is as wide as what stands in it.</summary>
    public static SceneObject AddPlate(this SceneObject parent, string name, Rectangle place, Color color, Edges padding, float spacing)
    {
        SceneObject plate = parent.AddElement(name, place);
        plate.Get<Rectangle>()!.FitWidth = true;
        plate.Add(new Image { Sprite = Shapes.Control, Color = color, TakesPointer = false });
        plate.Add(new HorizontalLayout { Padding = padding, Spacing = spacing, Alignment = Corner.Left, Stretch = false });
        return plate;
    }

    /// <summary>Darkens a picture towards its lower edge, for the text that stands there.</summary>
    /// <param name="width">At least that of the parent.</param>
    public static Image AddShadeBelow(this SceneObject parent, float height, float width, Color color)
    {
        // The picture becomes denser to its right; a quarter turn makes that downwards.
        Rectangle place = new() { AnchorMin = new(0.5f, 0), AnchorMax = new(0.5f, 0), SizeDelta = new(height, width), Position = new(0, height / 2), Rotation = -90 };
        return parent.AddImage("Shade", place, Shades.Fade, color);
    }

    /// <summary>The pattern of <see cref="AddFacets"/>.</summary>
    public static Texture Facets => Assets.Load<Texture>("pictures/interface/facets.png");

    /// <summary>The flat triangles of which the world is made, over the colour of what announces something.</summary>
    /// <param name="offset">Shows another part of the pattern. Canvas units.</param>
    public static RawImage AddFacets(this SceneObject parent, float width, float height, float offset = 0)
    {
        Texture pattern = Facets;
        float partWidth = Math.Min(1, width / pattern.Width), partHeight = Math.Min(1, height / pattern.Height);
        return parent.AddElement("Facets", Rectangle.Fill()).Add(new RawImage
        {
            Texture = pattern,
            Part = new Area(Math.Min(offset / pattern.Width, 1 - partWidth), 0, partWidth, partHeight),
            TakesPointer = false,
        });
    }
}
