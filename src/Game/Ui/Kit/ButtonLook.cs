using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Kit;

/// <summary>How a button looks by what it means. States multiply the fill, so it is given at its brightest.</summary>
public sealed record ButtonLook(Color Fill, Color Text, StateColors States, StateColors Captions)
{
    static readonly StateColors LightText = new(
        Color.White, Color.White, new Color(225, 225, 225), new Color(255, 255, 255, 90), Motion.Answer);

    /// <summary>On <see cref="Colors.Text"/> it gives <see cref="Colors.OnAccent"/>. What can't be pressed has a dark ground, and light letters.</summary>
    static readonly StateColors DarkText = new(
        new Color(28, 22, 4), new Color(28, 22, 4), new Color(28, 22, 4), new Color(255, 255, 255, 107), Motion.Answer);

    static readonly StateColors Solid = new(
        new Color(228, 228, 228), Color.White, new Color(190, 190, 190), new Color(170, 170, 170, 110), Motion.Answer);

    static readonly StateColors Glass = new(
        new Color(255, 255, 255, 130), Color.White, new Color(255, 255, 255, 90), new Color(255, 255, 255, 60), Motion.Answer);

    static readonly StateColors Ghost = new(
        new Color(255, 255, 255, 0), new Color(255, 255, 255, 150), new Color(255, 255, 255, 90), new Color(255, 255, 255, 0), Motion.Answer);

    /// <summary>What <see cref="Colors.Accent"/> becomes under the pointer.</summary>
    static readonly Color Lit = new(255, 209, 92);

    /// <summary>For a ground in <see cref="Colors.Chosen"/> that is a row of a list.</summary>
    public static StateColors RowStates { get; } = new(
        new Color(255, 255, 255, 105), new Color(255, 255, 255, 190), new Color(255, 255, 255, 150), new Color(255, 255, 255, 50), Motion.Answer);

    /// <summary>For a ground that is seen only under the pointer.</summary>
    public static StateColors MenuStates { get; } = Ghost with { Highlighted = Color.White, Pressed = new Color(255, 255, 255, 150) };

    /// <summary>For a ground in <see cref="Colors.CardPointed"/>: at rest it is a <see cref="Colors.Card"/>.</summary>
    public static StateColors CardStates { get; } = new(
        new Color(150, 162, 170), Color.White, new Color(128, 140, 148), new Color(150, 162, 170), Motion.Answer);

    /// <summary>For a ground that shows by its colour what is chosen, so that it must not change by itself.</summary>
    public static StateColors ChosenStates { get; } = new(
        Color.White, Color.White, new Color(215, 215, 215), new Color(255, 255, 255, 90), Motion.Answer);

    /// <summary>For captions in <see cref="Colors.Text"/> of which one is chosen: the others are soft until the pointer comes.</summary>
    public static StateColors OptionCaptions { get; } = new(
        new Color(188, 202, 214), Color.White, new Color(188, 202, 214), new Color(188, 202, 214, 110), Motion.Answer);

    /// <summary>The one thing that the screen is for.</summary>
    public static ButtonLook Primary { get; } = new(Lit, Colors.Text, Solid with { Normal = On(Lit, Colors.Accent, 255), Disabled = On(Lit, Colors.Night, 153) }, DarkText);

    public static ButtonLook Normal { get; } = new(Color.Hex(0xCFE3F2, 0.4f), Colors.Text, Glass, LightText);

    /// <summary>Looks like text until the pointer comes: tabs, icons, list entries.</summary>
    public static ButtonLook Quiet { get; } = new(Color.Hex(0xCFE3F2, 0.26f), Colors.Text, Ghost, LightText);

    /// <summary>Can't be undone.</summary>
    public static ButtonLook Danger { get; } = new(Colors.Danger, Colors.Text, Solid with { Disabled = On(Colors.Danger, Colors.Night, 153) }, LightText);

    /// <summary>By which a fill is multiplied to become another, darker colour.</summary>
    static Color On(Color fill, Color wanted, byte alpha)
    {
        return new(Part(wanted.R, fill.R), Part(wanted.G, fill.G), Part(wanted.B, fill.B), alpha);

        static byte Part(int wanted, int given) => (byte)(255 * wanted / given);
    }
}
