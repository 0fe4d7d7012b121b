using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Settings.Controls;

/// <summary>How much of the screen's height belongs to the stick: a line with a handle that goes up and down.</summary>
public sealed class ZoneEditor : Field<float>
{
    /// <summary>Below, there would be no stick; above, nowhere to shoot.</summary>
    public const float MinValue = 0.3f;
    public const float MaxValue = 0.9f;

    Rectangle horizontalLine = null!;
    Rectangle zone = null!;
    ZoneEditorControl control = null!;

    /// <param name="pressed">The handle was taken.</param>
    public static ZoneEditor Add(SceneObject parent, Action pressed)
    {
        SceneObject root = parent.AddElement("Zone", Rectangle.Fill());
        Image area = root.AddImage("Area", Rectangle.Between(new(0, 0), new(0.5f, 0)), null, Color.Hex(0x58D0E2, 0.1f));
        Image line = root.AddImage("Line", Rectangle.Between(new(0, 0), new(1, 0)), null, Colors.Text);
        line.Rectangle.SizeDelta = new Vector2(0, 3);
        SceneObject handle = line.Owner.AddElement("Handle", Rectangle.At(Corner.Center, 0, 0, 88, 40));
        handle.Add(new Image { Sprite = RoundedShape.Pill, Color = Colors.Text });
        handle.AddImage("Up", Rectangle.At(Corner.Center, -12, 0, 18, 18), Icons.Up, Colors.OnText);
        handle.AddImage("Down", Rectangle.At(Corner.Center, 12, 0, 18, 18), Icons.Down, Colors.OnText);
        var editor = new ZoneEditor { horizontalLine = line.Rectangle, zone = area.Rectangle };
        editor.control = handle.Add(new ZoneEditorControl { Pressed = pressed, Dragged = height => editor.Value = height });
        return root.Add(editor);
    }

    /// <summary>Held within its limits, also when an older version of the game has stored something else.</summary>
    protected override void SetValue(float newValue)
    {
        float height = Math.Clamp(newValue, MinValue, MaxValue);
        horizontalLine.AnchorMin = new Vector2(0, height);
        horizontalLine.AnchorMax = new Vector2(1, height);
        zone.AnchorMax = new Vector2(0.5f, height);
        base.SetValue(height);
    }
}
