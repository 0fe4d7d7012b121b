/*
 * Keeps the rounded rates of the latest 20 frames in a ring and writes their mean to a label,
 * coloured by how high it is. The game settings switch the label's object on and off, from
 * creation until the component is destroyed.
 */
using System.Globalization;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Settings.Game;

namespace Quorvane.Zandrove.Controls;

/// <summary>Shows the mean frame rate of the last frames, if the player wants to see it.</summary>
public sealed class FpsCounter : Component
{
    const int GoodRate = 45;
    const int PoorRate = 25;

    readonly int[] samples = new int[20];
    int next;
    /// <summary>
    /// No mean can be -1, so the first one is written even if it is 0.
    /// </summary>
    int shown = -1;

    public required Text Text { get; set; }

    public Color GreenColor { get; set; } = Color.Hex(0x64E08A);

    public Color YellowColor { get; set; } = Color.Hex(0xFFC53D);

    public Color RedColor { get; set; } = Color.Hex(0xE5484D);

    /// <summary>In the upper left corner.</summary>
    public static FpsCounter Add(SceneObject canvas)
    {
        Text text = canvas.AddText("Frames a second", Rectangle.At(Corner.TopLeft, 8, 4, 60, 16), "", TextStyles.Small with { EvenDigits = true });
        text.Shadow = Colors.Shadow;
        return text.Owner.Add(new FpsCounter { Text = text });
    }

    public override void OnCreated()
    {
        GameSettingsStore.Instance.Changed += Apply;
        // The event tells only of later changes, so the current settings are applied here.
        Apply(GameSettingsStore.Instance.Current);
    }

    public override void OnDestroyed() => GameSettingsStore.Instance.Changed -= Apply;

    public override void Update(float seconds)
    {
        float time = World.Clock.RealFrameTime;
        if (time <= 0)
            return;
        // A frame of 0.016 seconds counts as 63; a time of zero never gets as far as this
        // division.
        samples[next] = (int)MathF.Round(1 / time);
        next = (next + 1) % samples.Length;

        int sum = 0;
        foreach (int sample in samples)
            sum += sample;
        // Unfilled places count as 0: at a steady 60, the first frame gives 60 / 20 = 3, in red,
        // and the twentieth 60.
        int average = sum / samples.Length;
        if (average == shown)
            return;
        shown = average;
        Text.Value = average.ToString(CultureInfo.InvariantCulture);
        Text.Color = average >= GoodRate ? GreenColor : average >= PoorRate ? YellowColor : RedColor;
    }

    void Apply(GameSettings settings) => Owner.Active = settings.ShowFpsCounter;
}
