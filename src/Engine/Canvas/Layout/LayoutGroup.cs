using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Places the children of its object. Inactive children take no room.</summary>
public abstract class LayoutGroup : CanvasElement
{
    Edges padding;
    Corner alignment = Corner.TopLeft;

    public Edges Padding
    {
        get => padding;
        set => SetSized(ref padding, value);
    }

    /// <summary>Where the children stand when they don't fill the group.</summary>
    public Corner Alignment
    {
        get => alignment;
        set => SetSized(ref alignment, value);
    }

    internal override void OnAttached()
    {
        base.OnAttached();
        Rectangle.Group = this;
        Rectangle.ContentChanged();
    }

    public override void OnDestroyed()
    {
        if (Rectangle.Group == this)
            Rectangle.Group = null;
        Rectangle.ContentChanged();
    }

    /// <summary>Sets place and size of all children that take part, along one axis.</summary>
    internal abstract void Arrange(int axis);

    protected private float PaddingOf(int axis) => axis == 0 ? padding.Width : padding.Height;

    /// <summary>How far the content starts from the left or lower edge when it is shorter than the room.</summary>
    protected private float StartOf(int axis, float room, float length)
    {
        Vector2 at = alignment.ToAnchor();
        return (axis == 0 ? padding.Left : padding.Bottom) + ((room - PaddingOf(axis) - length) * at[axis]);
    }
}
