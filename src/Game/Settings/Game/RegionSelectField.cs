/*
 * Shows the chosen region as a button with its name, signal and delay, and opens a dialog on a
 * click. Each new value passes through SetValue, which redraws the name at once and starts a ping
 * whose result ShowDelay fills in later. The field stores nothing itself; its owner reads Value.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Matchmaking;

namespace Quorvane.Zandrove.Settings.Game;

/// <summary>Shows where the player wants to play and how good the line there is. A click opens the choice.</summary>
public sealed class RegionSelectField : Field<Region?>
{
    Text label = null!;
    Text delay = null!;
    SignalView signal = null!;
    RegionSelectDialog dialog = null!;

    /// <summary>Who hasn't chosen plays in the only region there is.</summary>
    Region? Shown => Value ?? RegionCatalog.GetOnlyRegion();

    /// <param name="screen">Holds the dialog, which covers it.</param>
    public static RegionSelectField Add(SceneObject parent, SceneObject screen)
    {
        ButtonEx button = parent.AddButton("Field", Rectangle.Fill(), "");
        button.Owner.Require<Image>().Color = Colors.Sunken;
        SceneObject row = button.Owner.AddElement("Row", Rectangle.Fill(new Edges(16, 0)));
        row.Add(new HorizontalLayout { Spacing = Space.Medium, Alignment = Corner.Left, Stretch = false });
        SignalView signal = row.AddSignal("Signal", Rectangle.Sized(18, 16));
        Text label = row.AddText("Region", Rectangle.Sized(0, 24, grow: 1), "", TextStyles.Button);
        label.Overflow = TextOverflow.Dots;
        Text delay = row.AddText("Delay", Rectangle.Fitted(), "", TextStyles.Body, Colors.TextSoft);
        row.AddImage("Arrow", Rectangle.Sized(18, 18), Icons.Right, Colors.TextSoft);
        RegionSelectDialog dialog = RegionSelectDialog.Build(screen);
        // The choice goes into Value alone, so the settings tab decides when it is stored.
        dialog.SaveSelection = false;
        var field = button.Owner.Add(new RegionSelectField { label = label, delay = delay, signal = signal, dialog = dialog });
        button.Clicked += () => field.StartRoutine(field.Choose());
        return field;
    }

    protected override void SetValue(Region? newValue)
    {
        // Comes first, because Shown reads Value. The old delay and signal are then cleared, so
        // they don't stand beside the new name while the ping runs or after it fails.
        base.SetValue(newValue);
        label.Follow(() => Shown is { } region ? RegionCatalog.GetDisplayName(region) : LocalizedTerms.RegionSelect.None);
        delay.Value = "";
        signal.Show(null);
        if (Shown is { } shown)
            ShowDelay(shown).Forget();
    }

    /// <summary>
    /// Waits until the dialog's task is done; without a selected region the value stays as it was.
    /// </summary>
    IEnumerator<Wait> Choose()
    {
        yield return Wait.For(dialog.SelectRegion());
        if (dialog.SelectedRegion is { } chosen)
            Value = chosen;
    }

    async Task ShowDelay(Region region)
    {
        int milliseconds = await RegionCatalog.MeasurePing(region);
        // Much may have happened during the ping. If the player picks A and then B before A has
        // answered, Shown is B and A's late result is dropped. A negative time counts as no result
        // and leaves the delay empty.
        if (!this.Exists() || Shown != region || milliseconds < 0)
            return;
        signal.Show(milliseconds);
        delay.Value = LocalizedTerms.RegionSelect.Milliseconds.With(milliseconds);
    }
}
