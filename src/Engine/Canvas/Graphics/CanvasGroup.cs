namespace Quorvane.Engine;

/// <summary>Makes an element with all below it more transparent together. At alpha 0 it takes no input.</summary>
public sealed class CanvasGroup : CanvasElement
{
    float alpha = 1;
    bool isHidden;
    bool ignoresParentGroup;
    bool takesPointer = true;

    public float Alpha
    {
        get => alpha;
        set => Set(ref alpha, Math.Clamp(value, 0, 1));
    }

    /// <summary>As with alpha 0. For whoever needs the place of something that fades in and out by itself.</summary>
    public bool IsHidden
    {
        get => isHidden;
        set => Set(ref isHidden, value);
    }

    /// <summary>Groups further up have no effect here.</summary>
    public bool IgnoresParentGroup
    {
        get => ignoresParentGroup;
        set => Set(ref ignoresParentGroup, value);
    }

    /// <summary>Switched off, the pointer goes through everything in the group.</summary>
    public bool TakesPointer
    {
        get => takesPointer;
        set => Set(ref takesPointer, value);
    }

    internal float AlphaBelow(float above) => isHidden ? 0 : ignoresParentGroup ? alpha : alpha * above;
}
