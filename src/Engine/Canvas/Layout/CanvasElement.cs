namespace Quorvane.Engine;

/// <summary>A component that needs a rectangle on a canvas. The object gets a default one if it has none yet.</summary>
public abstract class CanvasElement : Component
{
    public Rectangle Rectangle => Owner.Rectangle!;

    /// <summary>The width (axis 0) or height (axis 1) that the content takes. Heights may ask for the rectangle's width.</summary>
    internal virtual float Measure(int axis) => 0;

    internal override void OnAttaching(SceneObject newOwner)
    {
        if (newOwner.Rectangle == null)
            newOwner.Add(new Rectangle());
    }

    internal override void OnSwitched() => Rectangle.ContentChanged();

    public override void OnEnabled() => MarkChanged();

    public override void OnDisabled() => MarkChanged();

    /// <summary>Something about the picture changed, but no size.</summary>
    protected internal void MarkChanged()
    {
        if (IsAttached)
            Owner.Rectangle?.MarkChanged();
    }

    /// <summary>The content may need another size.</summary>
    protected internal void MarkResized()
    {
        if (IsAttached)
            Owner.Rectangle?.ContentChanged();
    }

    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkChanged();
    }

    protected void SetSized<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkResized();
    }
}
