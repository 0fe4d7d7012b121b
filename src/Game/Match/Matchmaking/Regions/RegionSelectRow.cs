/*
 * Builds one line of the region dialog and shows the state of its ping. Add makes a single
 * template, which the dialog clones for each region and then hides. Each clone gets its name and
 * click action from the dialog, then a ShowPing with null when measuring starts and another with
 * the number once a relay has answered.
 */
using System.Globalization;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Matchmaking;

/// <summary>A region and how far away it is. A click chooses it.</summary>
public sealed class RegionSelectRow : View
{
    const string NoPing = "…";

    public required Text RegionNameText { get; set; }

    public required Text PingText { get; set; }

    /// <summary>Behind the number, once there is one.</summary>
    public required SceneObject Unit { get; set; }

    public required SignalView Signal { get; set; }

    [NotCloned]
    public Action? Clicked { get; set; }

    public static RegionSelectRow Add(SceneObject parent, float height)
    {
        const float signalSize = 1.7f;
        SceneObject row = parent.AddRowGround("Region", height);
        row.Add(new ButtonClickPlay());
        SceneObject line = row.AddElement("Line", Rectangle.Fill(new Edges(20, 0)));
        line.Add(new HorizontalLayout { Spacing = Space.Large, Alignment = Corner.Left, Stretch = false });
        // The name grows into the spare width, which moves the delay and the signal to the far end
        // of the row.
        Text name = line.AddText("Name", Rectangle.Sized(0, 26, grow: 1), "", new TextStyle(18, FontWeight.SemiBold, 1.3f));
        SceneObject delay = line.AddElement("Delay", new Rectangle { FitWidth = true, SizeDelta = new(0, 30) });
        delay.Add(new HorizontalLayout { Spacing = Space.Tight });
        Text ping = delay.AddText("Ping", new Rectangle { FitWidth = true }, "", new TextStyle(24, FontWeight.Bold, 1.2f, 0, EvenDigits: true));
        Text unit = delay.AddText("Unit", new Rectangle { FitWidth = true }, static () => LocalizedTerms.RegionSelect.Unit, TextStyles.Strong, Colors.TextSoft, Corner.BottomLeft);
        SignalView signal = line.AddSignal("Signal", Rectangle.Sized(18 * signalSize, 16));
        signal.Rectangle.Scale = new(signalSize);
        return row.Add(new RegionSelectRow { RegionNameText = name, PingText = ping, Unit = unit.Owner, Signal = signal });
    }

    /// <summary>
    /// Clicked is read at the moment of the click, not here, so the dialog can set it after the row
    /// was created.
    /// </summary>
    public override void OnCreated() => this.GetRequiredComponent<Button>().Clicked += () => Clicked?.Invoke();

    /// <param name="milliseconds">Null while nobody has answered.</param>
    public void ShowPing(int? milliseconds)
    {
        // Only null counts as no answer: 0 is shown as "0", in the full color and with its unit.
        // The dialog passes on no negative result; it measures again instead.
        PingText.Value = milliseconds?.ToString(CultureInfo.InvariantCulture) ?? NoPing;
        PingText.Color = milliseconds == null ? Colors.TextFaint : Colors.Text;
        Unit.Active = milliseconds != null;
        Signal.Show(milliseconds);
    }
}
