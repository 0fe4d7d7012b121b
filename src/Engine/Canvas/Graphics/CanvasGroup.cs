namespace Quorvane.Engine;

/// <summary>Makes an element with all below it more transparent together. At alpha 0 it takes no input.</summary>
public sealed class CanvasGroup : CanvasElement
{
    float alpha = 1;
    bool ignoresParentGroup;
    bool takesPointer = true;

    public float Alpha
    {
        get => alpha;
        set => Set(ref alpha, Math.Clamp(value, 0, 1));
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

    internal float AlphaBelow(float above) => ignoresParentGroup ? alpha : alpha * above;
}
