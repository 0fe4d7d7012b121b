namespace Quorvane.Engine;

public enum SelectableState
{
    Normal,
    Highlighted,
    Pressed,
    Disabled,
}

/// <summary>Colours by which a widget's graphic is multiplied in each state, and how long a change takes.</summary>
public sealed record StateColors(Color Normal, Color Highlighted, Color Pressed, Color Disabled, float FadeSeconds = 0.08f)
{
    public static StateColors Default { get; } = new(
        new Color(230, 230, 230), Color.White, new Color(190, 190, 190), new Color(160, 160, 160, 128));

    public Color Of(SelectableState state) => state switch
    {
        SelectableState.Highlighted => Highlighted,
        SelectableState.Pressed => Pressed,
        SelectableState.Disabled => Disabled,
        _ => Normal,
    };
}

/// <summary>A widget that shows whether it can be used, is pointed at or is pressed. Subclasses may extend the change of state.</summary>
public abstract class Selectable : CanvasElement, IPointerDown, IPointerUp, IPointerEnter, IPointerExit
{
    bool interactable = true;
    StateColors? colors = StateColors.Default;
    bool isInside;
    bool isPressed;

    /// <summary>Switched off, the widget shows its disabled colour and reacts to nothing.</summary>
    public bool Interactable
    {
        get => interactable;
        set
        {
            if (interactable == value)
                return;
            interactable = value;
            Refresh(instant: false);
        }
    }

    /// <summary>Null leaves the graphic alone.</summary>
    public StateColors? Colors
    {
        get => colors;
        set
        {
            colors = value;
            Refresh(instant: true);
        }
    }

    /// <summary>What shows the state; by default the first graphic on this object.</summary>
    public Graphic? Target { get; set; }

    public SelectableState State => !interactable ? SelectableState.Disabled
        : isPressed ? SelectableState.Pressed
        : isInside ? SelectableState.Highlighted
        : SelectableState.Normal;

    public override void OnEnabled()
    {
        base.OnEnabled();
        Refresh(instant: true);
    }

    public override void OnDisabled()
    {
        isInside = isPressed = false;
        base.OnDisabled();
    }

    public virtual void OnPointerDown(PointerData pointer)
    {
        isPressed = true;
        Refresh(instant: false);
    }

    public virtual void OnPointerUp(PointerData pointer)
    {
        isPressed = false;
        Refresh(instant: false);
    }

    public void OnPointerEnter(PointerData pointer)
    {
        isInside = true;
        Refresh(instant: false);
    }

    public void OnPointerExit(PointerData pointer)
    {
        isInside = false;
        Refresh(instant: false);
    }

    /// <summary>Shows a state. It may be the one that was shown already.</summary>
    protected virtual void DoStateTransition(SelectableState state, bool instant)
    {
        if (colors != null)
            (Target ?? Get<Graphic>())?.FadeTint(colors.Of(state), instant ? 0 : colors.FadeSeconds);
    }

    void Refresh(bool instant)
    {
        if (IsRunning)
            DoStateTransition(State, instant);
    }
}
