using System.Globalization;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Tools;

/// <summary>One value of the debug overlay. It shows for the frame in which it was written, so write it in each.</summary>
public sealed class UI_LogData : Component
{
    const float Least = -1;
    const float Greatest = 1;

    int writtenAt = -1;

    public enum Type
    {
        Text = 0,

        /// <summary>A bar from −1 to 1.</summary>
        Slider = 1,
    }

    public required Text Label { get; init; }

    public required Text ValueText { get; init; }

    public required Slider ValueBar { get; init; }

    /// <summary>Nobody has written it in this frame.</summary>
    public bool IsFree => writtenAt < World.Clock.Frame;

    public void Show(string label, float value, Type type)
    {
        Owner.Active = true;
        writtenAt = World.Clock.Frame;
        Label.Write(label);
        ValueText.Owner.Active = type == Type.Text;
        ValueBar.Owner.Active = type == Type.Slider;
        if (type == Type.Slider)
        {
            ValueBar.Value = (value - Least) / (Greatest - Least);
            return;
        }

        Span<char> text = stackalloc char[24];
        value.TryFormat(text, out int length, "0.00", CultureInfo.InvariantCulture);
        ValueText.Write(text[..length]);
    }

    public override void LateUpdate(float seconds)
    {
        if (IsFree)
            Owner.Active = false;
    }
}
