using Quorvane.Engine;
using Quorvane.Zandrove.Controls;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// The controls of a match for a test scene, which has no menu: Escape frees the mouse, and a click catches it again. Meanwhile the
/// player stands still. F5 shows the bars for tuning.
/// </summary>
public sealed class PracticeControls : Component
{
    const Key TuningKey = Key.F5;

    PlayerDebugView? tuning;

    public override void OnCreated() => StartRoutine(PlayerControls.LoadPlayerControls(Owner));

    public override void Update(float seconds)
    {
        if (PlayerControls.Instance is not { } controls)
            return;
        if (tuning == null)
        {
            tuning = PlayerDebugView.Add(controls.Hud.StillCanvas);
            tuning.Hide();
            controls.Hud.RegisterComponent(tuning);
        }

        if (World.Input.WentDown(TuningKey))
            tuning.SetVisible(!tuning.IsVisible);
        if (World.Input.WentDown(Key.Escape))
            controls.BlockAllInput(this);
        else if (World.Input.WentDown(MouseButton.Left))
            controls.UnblockAllInput(this);
    }
}
