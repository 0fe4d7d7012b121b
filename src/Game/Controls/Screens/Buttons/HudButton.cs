using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// A button of the match that also has a key: shop, scoreboard, radar, chat, pause, voice. Whoever plays with the mouse sees none, but
/// the key works while the button is shown.
/// </summary>
public abstract class HudButton : View, IPointerDown, IPointerUp
{
    bool isHeld;
    bool isTouched;

    public Action? Pressed { get; set; }

    /// <summary>Also when a text field takes the keyboard, or the button is hidden.</summary>
    public Action? Released { get; set; }

    /// <summary>Null for a button that somebody else's key presses.</summary>
    protected virtual Key? Key => null;

    /// <summary>False while a finger on it would be a mistake.</summary>
    protected virtual bool TakesFinger => true;

    /// <summary>What it shows would lie on a screen that opens meanwhile.</summary>
    protected virtual bool YieldsToScreens => false;

    public override void Update(float seconds)
    {
        if (Key is not { } key)
            return;
        bool isDown = World.Input.IsDown(key);
        if (World.Input.WentDown(key) && !WantsCursor.IsAnyShown)
            Press();
        else if (isHeld && !isTouched && (!isDown || (YieldsToScreens && WantsCursor.IsAnyShown)))
            Release();
    }

    /// <summary>As if the player had let go of it. It wants to be pressed anew.</summary>
    public void LetGo() => Release();

    public override void OnDisabled()
    {
        isTouched = false;
        Release();
    }

    void IPointerDown.OnPointerDown(PointerData pointer)
    {
        if (!TakesFinger)
            return;
        isTouched = true;
        Press();
    }

    void IPointerUp.OnPointerUp(PointerData pointer)
    {
        isTouched = false;
        Release();
    }

    /// <summary>Adds the object of a button, with its picture for fingers.</summary>
    /// <param name="place">Counted from the right edge.</param>
    protected static SceneObject AddPlace(SceneObject parent, string name, Icon icon, int place)
    {
        const float size = 48, step = 56;
        SceneObject button = parent.AddElement(name, Rectangle.At(Corner.TopRight, Space.Screen + (place * step), 16, size, size));
        SceneObject look = button.AddElement("For fingers", Rectangle.Fill());
        look.Add(new Image { Sprite = Shapes.Panel, Color = Colors.HudPanel });
        look.AddImage("Icon", Rectangle.At(Corner.Center, 0, 0, 24, 24), icon, Colors.Text);
        look.Active = PlayerControls.IsForFingers;
        button.Active = false;
        return button;
    }

    protected void Press()
    {
        if (isHeld)
            return;
        isHeld = true;
        Pressed?.Invoke();
    }

    protected void Release()
    {
        if (!isHeld)
            return;
        isHeld = false;
        Released?.Invoke();
    }
}
