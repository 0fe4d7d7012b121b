namespace Quorvane.Engine;

/// <summary>Something to see on a canvas. Components on one object are drawn in their order, children over their parents.</summary>
public abstract class Graphic : CanvasElement, IAnimated
{
    Color color = Color.White;
    Color tint = Color.White;
    Color fadeFrom;
    Color fadeTo;
    float fadeLength;
    float fadePassed;
    bool takesPointer = true;

    public virtual Color Color
    {
        get => color;
        set => Set(ref color, value);
    }

    /// <summary>
    /// Whether the element stops the pointer. The topmost one does, however transparent it is; its ancestors then get
    /// what it doesn't handle itself.
    /// </summary>
    public bool TakesPointer
    {
        get => takesPointer;
        set => Set(ref takesPointer, value);
    }

    /// <summary>The colour that is drawn: <see cref="Color"/> times the tint.</summary>
    protected internal Color ShownColor => color * tint;

    /// <summary>Multiplies the colour with another, reached evenly within some seconds of real time; 0 is at once.</summary>
    public void FadeTint(Color to, float seconds)
    {
        if (seconds <= 0 || !IsRunning)
        {
            fadeLength = 0;
            Set(ref tint, to);
            return;
        }

        (fadeFrom, fadeTo, fadeLength, fadePassed) = (tint, to, seconds, 0);
        World.Canvases.Run(this);
    }

    bool IAnimated.Animate(float seconds)
    {
        if (fadeLength == 0 || !IsRunning)
            return false;
        fadePassed += seconds;
        Set(ref tint, Color.Blend(fadeFrom, fadeTo, fadePassed / fadeLength));
        if (fadePassed < fadeLength)
            return true;
        fadeLength = 0;
        return false;
    }

    public override void OnDisabled()
    {
        if (fadeLength > 0)
            tint = fadeTo;
        fadeLength = 0;
        base.OnDisabled();
    }

    /// <summary>Draws into the rectangle's <see cref="Rectangle.Area"/>. Runs when something on the canvas has changed.</summary>
    protected internal abstract void Paint(Painter painter);
}
