using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Kit;

/// <summary>How a button looks by what it means. States multiply the fill, so it is given at its brightest.</summary>
public sealed record ButtonLook(Color Fill, Color Text, StateColors States, StateColors Captions)
{
    static readonly StateColors LightText = new(
        Color.White, Color.White, new Color(225, 225, 225), new Color(255, 255, 255, 90), Motion.Answer);

    static readonly StateColors DarkText = new(Color.White, Color.White, Color.White, new Color(255, 255, 255, 200), Motion.Answer);

    static readonly StateColors Solid = new(
        new Color(228, 228, 228), Color.White, new Color(190, 190, 190), new Color(170, 170, 170, 110), Motion.Answer);

    static readonly StateColors Glass = new(
        new Color(255, 255, 255, 130), Color.White, new Color(255, 255, 255, 90), new Color(255, 255, 255, 60), Motion.Answer);

    static readonly StateColors Ghost = new(
        new Color(255, 255, 255, 0), new Color(255, 255, 255, 150), new Color(255, 255, 255, 90), new Color(255, 255, 255, 0), Motion.Answer);

    /// <summary>For a ground in <see cref="Colors.Chosen"/> that is a row of a list.</summary>
    public static StateColors RowStates { get; } = new(
        new Color(255, 255, 255, 105), new Color(255, 255, 255, 190), new Color(255, 255, 255, 150), new Color(255, 255, 255, 50), Motion.Answer);

    /// <summary>For a ground that is seen only under the pointer.</summary>
    public static StateColors MenuStates { get; } = Ghost with { Highlighted = Color.White, Pressed = new Color(255, 255, 255, 150) };

    /// <summary>For a ground that shows by its colour what is chosen.</summary>
    public static StateColors OptionStates { get; } = Solid;

    /// <summary>The one thing that the screen is for.</summary>
    public static ButtonLook Primary { get; } = new(Colors.Accent, Colors.OnAccent, Solid, DarkText);

    public static ButtonLook Normal { get; } = new(Color.Hex(0xCFE3F2, 0.26f), Colors.Text, Glass, LightText);

    /// <summary>Looks like text until the pointer comes: tabs, icons, list entries.</summary>
    public static ButtonLook Quiet { get; } = new(Color.Hex(0xCFE3F2, 0.26f), Colors.Text, Ghost, LightText);

    /// <summary>Can't be undone.</summary>
    public static ButtonLook Danger { get; } = new(Colors.Danger, Colors.Text, Solid, LightText);
}
