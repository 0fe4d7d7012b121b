/*
 * Shows and saves the settings for sensitivity, crosshair and touch controls. Add builds the rows
 * around the fields, and Init gives them their options and wires the two buttons. OnShow fills the
 * fields from the store and only then attaches the handlers that mark changes; OnHide takes these
 * off again. SaveRoutine writes the fields' values over the stored record. Every change of
 * crosshair style or colour goes through ShowSight, which keeps the field and the large preview
 * alike. The arrangement of the touch controls is left to Customization, which saves it by itself.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.Settings.Controls;

/// <summary>The tab for mouse and crosshair, and for fingers.</summary>
public sealed class ControlsSettingsController : SettingsTabController<ControlsSettingsController>
{
    /// <summary>
    /// These fields exist from the start because Add hands them to the rows it builds. Those set to
    /// null! below are filled by Add, so a tab must come from there.
    /// </summary>
    readonly FloatSlider sensitivity = new();
    readonly FloatSlider scopeSensitivity = new();
    readonly FloatSlider acceleration = new();
    readonly BooleanButtonGroup jumpType = new();
    readonly JoystickTypeField joystickType = new();
    readonly SightColorField sightColor = new();
    SightTypeField sightType = null!;
    Toggle shootButton = null!;
    ButtonEx customization = null!;
    SightPreview preview = null!;
    /// <summary>
    /// Holds the rows for fingers, so that ShowTouchRows can switch them as one.
    /// </summary>
    SceneObject touchRows = null!;
    ButtonEx touchButton = null!;

    /// <summary>The first one is that of new players.</summary>
    static string[] SightColors => [ControlsSettings.DefaultSightColor, "#5FD68A", "#58D0E2", "#F6BE3B", "#FF5A4E", "#E04FB0"];

    /// <summary>Where the buttons for fingers are arranged.</summary>
    public ControlsCustomizationController Customization { get; private set; } = null!;

    public static ControlsSettingsController Add(SceneObject parent)
    {
        const float low = SettingsColumn.LowRow, spacing = 5, greatest = ControlsSettings.GreatestSensitivity;
        ControlsSettingsController tab = parent.AddScreen(new ControlsSettingsController());
        tab.preview = SightPreview.Add(tab.Owner);
        SceneObject column = SettingsColumn.Add(tab.Owner, spacing);
        AddSlider("Sensitivity", static () => LocalizedTerms.ControlSettings.Sensitivity, tab.sensitivity);
        AddSlider("ScopeSensitivity", static () => LocalizedTerms.ControlSettings.ScopeSensitivity, tab.scopeSensitivity);

        SceneObject sight = column.AddSetting("Sight", static () => LocalizedTerms.ControlSettings.Sight, height: low);
        // One crosshair, known to the field and drawn inside it. It doesn't take the pointer, so a
        // press on it is left to the field.
        var shown = new CrosshairImage { TakesPointer = false, Spread = 5 };
        tab.sightType = new SightTypeField { Crosshair = shown };
        sight.AddSelectField("Field", Rectangle.Fill(), tab.sightType);
        // The field's Image is there only once AddSelectField has run. It is made clear below, so
        // that just the crosshair is seen.
        tab.sightType.Image!.Owner.AddElement("Crosshair", Rectangle.At(Corner.Center, 0, 0, 2, 2)).Add(shown);
        tab.sightType.Image.Color = Color.Clear;
        SceneObject color = column.AddSetting("SightColor", static () => LocalizedTerms.ControlSettings.SightColor, height: low);
        color.AddSelectField("Field", Rectangle.Fill(), tab.sightColor);
        tab.sightColor.Image!.Sprite = RoundedShape.Pill;
        tab.sightColor.Image.KeepProportions = false;
        // With both anchors at the middle, SizeDelta is the swatch's whole size: 96 by 16.
        Rectangle swatch = tab.sightColor.Image.Rectangle;
        (swatch.AnchorMin, swatch.AnchorMax, swatch.SizeDelta) = (new(0.5f), new(0.5f), new(96, 16));

        SceneObject more = column.AddElement("More", Rectangle.Sized(0, Space.Control));
        more.Add(new HorizontalLayout { Stretch = false });
        tab.touchButton = more.AddFittedButton("Touch", static () => LocalizedTerms.ControlSettings.TouchScreen, ButtonLook.Normal, Icons.Down);
        tab.touchRows = column.AddElement("TouchRows", new Rectangle { FitHeight = true });
        tab.touchRows.Add(new VerticalLayout { Spacing = spacing });
        // From here on new rows go below the touch rows. AddSlider uses the same variable, so
        // Acceleration lands there while the two sensitivities stand in the main column.
        column = tab.touchRows;
        column.AddText("Title", Rectangle.Sized(0, 26), static () => LocalizedTerms.ControlSettings.TouchScreen,
            TextStyles.Small with { Weight = FontWeight.SemiBold }, Colors.TextSoft, Corner.BottomLeft);
        AddSlider("Acceleration", static () => LocalizedTerms.ControlSettings.Acceleration, tab.acceleration);
        column.AddSetting("Jump", static () => LocalizedTerms.ControlSettings.Jump, height: low).AddRadioGroup("Field", Rectangle.Fill(), tab.jumpType);
        column.AddSetting("Joystick", static () => LocalizedTerms.ControlSettings.Joystick, height: low).AddRadioGroup("Field", Rectangle.Fill(), tab.joystickType);
        SceneObject last = column.AddElement("Buttons", Rectangle.Sized(0, low));
        last.Add(new HorizontalLayout { Spacing = 6 });
        SceneObject half = last.AddElement("Shoot", Rectangle.Sized(0, 0, grow: 1));
        half.Add(new VerticalLayout());
        tab.shootButton = half.AddSwitch("ShootButton", static () => LocalizedTerms.ControlSettings.ShootButton, low);
        SceneObject ground = last.AddElement("Ground", Rectangle.Sized(256, 0));   // a narrow screen has the soldier behind it
        ground.Add(new Image { Sprite = Shapes.Control, Color = Colors.Card });
        tab.customization = ground.AddButton("Layout", Rectangle.Fill(), static () => LocalizedTerms.ControlSettings.Layout, ButtonLook.Normal, Icons.Edit);
        tab.Customization = ControlsCustomizationController.Add();
        return tab;

        // All three sliders run from 0 to 3, the limits of sensitivity. Acceleration has the same
        // ones in ControlsSettings; if they come to differ, this needs a range for each slider.
        void AddSlider(string name, Func<string> caption, FloatSlider slider) =>
            column.AddSetting(name, caption, height: low).AddNumberSlider("Field", Rectangle.Fill(), slider, ControlsSettings.LeastSensitivity, greatest);
    }

    public override void Init()
    {
        base.Init();
        // True stands for the double tap, as in DoubleTapJump, so the value is stored without
        // being turned round.
        jumpType.SetFormatter(static isDoubleTap => isDoubleTap ? LocalizedTerms.ControlSettings.JumpDoubleTap : LocalizedTerms.ControlSettings.JumpButton);
        jumpType.SetOptions([true, false]);
        joystickType.SetOptions([JoystickType.FreeTouch, JoystickType.Fixed, JoystickType.Floating]);
        sightColor.Options = SightColors;
        sightType.Options = [SightStyle.DefaultDynamic, SightStyle.ClassicDynamic, SightStyle.ClassicStatic, SightStyle.Point];
        // Add made the editor along with this tab, so it is initialised along with it too.
        Customization.Init();
        touchButton.Clicked += () => ShowTouchRows(true);
        // The editor reads jump type, shoot button and joystick type from the store when it is
        // shown, so what was changed here has to be stored before it opens.
        customization.Clicked += () => ApplyThen(Customization.Open);
    }

    /// <summary>
    /// Changes only what the fields show. Keys and the arrangement of the touch controls have no
    /// field here and stay as stored.
    /// </summary>
    public override void ResetToDefaults() => ShowValues(ControlsSettingsStore.Instance.CreateDefault());

    protected override void OnShow()
    {
        base.OnShow();
        ControlsSettings settings = ControlsSettingsStore.Instance.Current;
        // A stored colour that isn't among the usual ones becomes a further choice, so that the
        // field can show it. The texts are compared exactly: "#00FF00" becomes the seventh option,
        // and so would "#ffffff".
        if (!sightColor.Options.Contains(settings.SightColor))
            sightColor.Options = [.. sightColor.Options, settings.SightColor];
        preview.SetVisible(!GameManager.HasInstance);
        // Decided anew at each showing: rows opened by the button on a device that isn't mobile
        // are folded again next time.
        ShowTouchRows(World.Device.IsMobile);
        // Must stay before the handlers are set, or filling the fields would count as a change by
        // the player.
        ShowValues(settings);
        sensitivity.OnValueChanged = scopeSensitivity.OnValueChanged = acceleration.OnValueChanged = _ => MarkChanged();
        jumpType.OnValueChanged = shootButton.OnValueChanged = _ => MarkChanged();
        joystickType.OnValueChanged = _ => MarkChanged();
        sightColor.OnValueChanged = color =>
        {
            // The new colour comes from the argument and the style from the other field; the
            // handler for the style does it the other way round.
            ShowSight(sightType.Value, color);
            MarkChanged();
        };
        sightType.OnValueChanged = style =>
        {
            ShowSight(style, sightColor.Value);
            MarkChanged();
        };
    }

    protected override void OnHide()
    {
        // Without handlers the next OnShow can fill the fields without marking a change.
        sensitivity.OnValueChanged = scopeSensitivity.OnValueChanged = acceleration.OnValueChanged = null;
        jumpType.OnValueChanged = shootButton.OnValueChanged = null;
        joystickType.OnValueChanged = null;
        sightColor.OnValueChanged = null;
        sightType.OnValueChanged = null;
    }

    /// <summary>
    /// Starts from the present record, so that what has no field here, such as Keys and HudLayout,
    /// is kept. It is read when saving and not when showing, so an arrangement saved by the editor
    /// meanwhile isn't lost.
    /// </summary>
    protected override IEnumerator<Wait> SaveRoutine() => ControlsSettingsStore.Instance.Save(ControlsSettingsStore.Instance.Current with
    {
        Sensitivity = sensitivity.Value,
        ScopeSensitivity = scopeSensitivity.Value,
        Acceleration = acceleration.Value,
        DoubleTapJump = jumpType.Value,
        JoystickType = joystickType.Value,
        ShootButtonEnabled = shootButton.Value,
        SightColor = sightColor.Value,
        SightStyle = sightType.Value,
    });

    /// <summary>Where there are keys and a mouse, a button leads to them.</summary>
    void ShowTouchRows(bool isShown)
    {
        touchRows.Active = isShown;
        // Switches the button's whole row, so that either the row or the touch rows are there,
        // never both.
        touchButton.Owner.Parent!.Active = !isShown;
    }

    void ShowValues(ControlsSettings shown)
    {
        sensitivity.Value = shown.Sensitivity;
        scopeSensitivity.Value = shown.ScopeSensitivity;
        acceleration.Value = shown.Acceleration;
        jumpType.Value = shown.DoubleTapJump;
        joystickType.Value = shown.JoystickType;
        shootButton.Value = shown.ShootButtonEnabled;
        sightColor.Value = shown.SightColor;
        sightType.Value = shown.SightStyle;
        // Needed in OnShow, where no handler is set yet that would bring the crosshair up to date.
        ShowSight(shown.SightStyle, shown.SightColor);
    }

    void ShowSight(SightStyle style, string color)
    {
        // Must come first: it gives the field's crosshair its colour from the text, and the
        // preview copies that colour below.
        sightType.SetTint(color);
        preview.Crosshair.Style = style;
        preview.Crosshair.Color = sightType.Crosshair.Color;
    }
}
