namespace Quorvane.Engine;

/// <summary>
/// Children in one line, in their order. Each keeps its own size along the line (see <see cref="Rectangle.FitWidth"/> and
/// <see cref="Rectangle.Grow"/>); across it they are stretched, unless that is switched off.
/// </summary>
public abstract class LineLayout : LayoutGroup
{
    float spacing;
    bool stretch = true;

    public float Spacing
    {
        get => spacing;
        set => SetSized(ref spacing, value);
    }

    /// <summary>Children fill the group across the line.</summary>
    public bool Stretch
    {
        get => stretch;
        set => SetSized(ref stretch, value);
    }

    protected private abstract int Line { get; }

    internal override float Measure(int axis)
    {
        float sum = 0, greatest = 0;
        int count = 0;
        foreach (SceneObject child in Owner.Children)
        {
            if (child.Rectangle is not { TakesPart: true } rectangle)
                continue;
            float wanted = rectangle.Wanted(axis);
            sum += wanted;
            greatest = MathF.Max(greatest, wanted);
            count++;
        }

        return PaddingOf(axis) + (axis == Line ? sum + (spacing * Math.Max(0, count - 1)) : greatest);
    }

    internal override void Arrange(int axis)
    {
        float room = axis == 0 ? Rectangle.Width : Rectangle.Height;
        if (axis != Line)
        {
            foreach (SceneObject child in Owner.Children)
            {
                if (child.Rectangle is not { TakesPart: true } rectangle)
                    continue;
                float length = stretch ? room - PaddingOf(axis) : rectangle.Wanted(axis);
                rectangle.PlaceInGroup(axis, StartOf(axis, room, length), length);
            }

            return;
        }

        float shares = 0;
        float soft = 0;
        foreach (SceneObject child in Owner.Children)
        {
            if (child.Rectangle is not { TakesPart: true } rectangle)
                continue;
            shares += rectangle.Grow;
            soft += axis == 0 && rectangle.FitWidth ? rectangle.Wanted(0) : 0;
        }

        // Where a row has too little room, children that are as wide as their content share the loss: their texts end with dots.
        float taken = Measure(axis);
        float left = MathF.Max(0, room - taken);
        float lost = Math.Clamp(taken - room, 0, soft);
        float line = taken - PaddingOf(axis) + (shares > 0 ? left : 0) - lost;
        float start = StartOf(axis, room, line);

        // Rows run from the top, where y is greatest.
        bool fromEnd = axis == 1;
        float at = fromEnd ? start + line : start;
        foreach (SceneObject child in Owner.Children)
        {
            if (child.Rectangle is not { TakesPart: true } rectangle)
                continue;
            float length = rectangle.Wanted(axis) + (shares > 0 ? left * rectangle.Grow / shares : 0);
            if (lost > 0 && rectangle.FitWidth)
                length -= lost * length / soft;
            rectangle.PlaceInGroup(axis, fromEnd ? at - length : at, length);
            at += fromEnd ? -length - spacing : length + spacing;
        }
    }
}

/// <summary>Children side by side, the first on the left.</summary>
public sealed class HorizontalLayout : LineLayout
{
    protected private override int Line => 0;
}

/// <summary>Children below each other, the first on top.</summary>
public sealed class VerticalLayout : LineLayout
{
    protected private override int Line => 1;
}
