/*
 * Runs the full-screen editor in which the player arranges the touch controls. Add builds what
 * stays (background, zone editor, frame, two sliders and the dock), and Init then wires the dock's
 * buttons. Each showing reads the stored settings and calls Create, which fills a container with
 * copies of the controls; TearDown removes them on hiding and before a reset. A copy reports
 * presses and drags through the callbacks from MakeElement, and these end in Select or
 * OnElementChanged. The store changes only when SaveRoutine reads the places back from the copies.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Settings.Controls;

/// <summary>Arranges the buttons for fingers, with copies of the real ones: a press chooses one, a drag moves it, and two sliders change it.</summary>
public sealed class ControlsCustomizationController : SettingsTabController<ControlsCustomizationController>, IPointerClick
{
    /// <summary>White controls must stand out before a bright street.</summary>
    static readonly Color dimmed = new(104, 110, 118);

    readonly List<ControlsCustomization> buttons = [];
    RawImage background = null!;
    ControlsCustomizationField sizeField = null!;
    ControlsCustomizationField opacityField = null!;
    ZoneEditor zoneEditor = null!;
    Rectangle frame = null!;
    ButtonEx applyButton = null!;
    ButtonEx resetButton = null!;
    CloseButton closeButton = null!;
    /// <summary>
    /// Parent of all the copies, so destroying it removes them together. Null while nothing is
    /// shown.
    /// </summary>
    SceneObject? container;
    /// <summary>
    /// This and weaponInfo belong to the container: each Create sets them anew, and they are of use
    /// only until the next TearDown.
    /// </summary>
    ControlsCustomization joystick = null!;
    ControlsCustomization weaponInfo = null!;
    ControlsCustomization? selected;
    /// <summary>
    /// Taken from the store in OnShow. A reset builds the copies from it again, so jump type, shoot
    /// button and joystick type stay as the player has them and only the arrangement changes.
    /// </summary>
    ControlsSettings settings = null!;

    /// <summary>Null: the usual arrangement is shown.</summary>
    HudLayout? layout;

    public override bool IsOverlay => true;

    /// <summary>On a canvas of its own, since it covers the whole screen.</summary>
    public static ControlsCustomizationController Add()
    {
        const float width = 500, height = 64, margin = 10;
        SceneObject canvas = new SceneObject("ControlsLayout").With(new Canvas { Order = CanvasOrder.FullScreen });
        ControlsCustomizationController editor = canvas.AddScreen(new ControlsCustomizationController());
        editor.background = editor.Owner.Add(new RawImage { Texture = Assets.Load<PictureSprite>(SightPreview.Picture).Texture, Color = dimmed });
        editor.zoneEditor = ZoneEditor.Add(editor.Owner, editor.Deselect);
        Image mark = editor.Owner.AddImage("Frame", Rectangle.At(Corner.Center, 0, 0, 0, 0), new RoundedShape(10, outline: 3), Colors.Accent);
        editor.frame = mark.Rectangle;
        mark.Owner.Active = false;
        // Both texts read the chosen element, so they may be asked for only while there is one.
        // ControlsCustomizationField.Place keeps to that by returning early when it has no target.
        editor.sizeField = ControlsCustomizationField.Add(editor.Owner, "Size", Icons.Size, isAbove: true, () => $"{editor.selected!.Width:0}");
        editor.opacityField = ControlsCustomizationField.Add(editor.Owner, "Opacity", Icons.Eye, isAbove: false, () => $"{editor.selected!.Opacity * 100:0} %");

        SceneObject dock = editor.Owner.AddDock("Dock", Corner.Top, 0, height);
        SceneObject row = dock.AddElement("Row", Rectangle.Sized(width, 0));
        row.Add(new HorizontalLayout { Padding = new Edges(margin), Spacing = Space.Small, Stretch = false, Alignment = Corner.Left });
        editor.resetButton = row.AddFittedButton("Reset", static () => LocalizedTerms.Settings.Reset, ButtonLook.Normal, Icons.Refresh, height - (2 * margin));
        row.AddElement("Room", Rectangle.Sized(0, 0, grow: 1));
        editor.applyButton = row.AddButton("Apply", Rectangle.Sized(150, height - (2 * margin)), static () => LocalizedTerms.Settings.Apply, ButtonLook.Primary);
        editor.closeButton = row.AddCloseButton("Close", Rectangle.Sized(height - (2 * margin), height - (2 * margin)));
        return editor;
    }

    public override void Init()
    {
        base.Init();
        applyButton.Clicked += Apply;
        resetButton.Clicked += ResetToDefaults;
        // Closing waits for the answer of RequestLeave; on a refusal the editor stays open with
        // its copies as they are.
        closeButton.CloseAction = () => RequestLeave(mayLeave =>
        {
            if (mayLeave)
                Close();
        });
        ChangesChanged += hasChanges => applyButton.Interactable = hasChanges;
    }

    public override void ResetToDefaults()
    {
        // The old copies must go before Create adds new ones. With a null layout Create leaves the
        // controls at their usual places, and nothing is stored until the player applies it.
        TearDown();
        layout = null;
        Create();
        MarkChanged();
    }

    public void Select(ControlsCustomization element)
    {
        // Detaches both sliders from the former element first. Otherwise the values set below
        // would go through its handlers and resize or fade it.
        Deselect();
        // Must come before Attach, which calls Place at once and so asks for the text about the
        // chosen element.
        selected = element;
        sizeField.Attach(element.Rectangle);
        sizeField.Value = element.RelativeWidth;
        // Set after the value, so that merely choosing an element doesn't count as a change.
        sizeField.OnValueChanged = size =>
        {
            // The slider gives a share of the range, not a width: 0.5 on a button means 50 + 0.5 *
            // (200 - 50) = 125 units.
            element.RelativeWidth = size;
            OnElementChanged();
        };
        opacityField.Attach(element.Rectangle);
        opacityField.Value = element.Opacity;
        opacityField.OnValueChanged = opacity =>
        {
            element.Opacity = opacity;
            OnElementChanged();
        };
        PlaceMarks();
    }

    public override void Update(float seconds) => background.CutToFit();

    /// <summary>A click on the ground.</summary>
    void IPointerClick.OnPointerClick(PointerData pointer) => Deselect();

    protected override void OnShow()
    {
        base.OnShow();
        settings = ControlsSettingsStore.Instance.Current;
        layout = settings.HudLayout;
        Create();
    }

    protected override void OnHide() => TearDown();

    protected override IEnumerator<Wait> SaveRoutine()
    {
        // What weapon and rounds show is one thing here; older versions of the game look for the rounds by themselves.
        layout = new HudLayout
        {
            JoystickZoneHeight = zoneEditor.Value,
            JoystickLayout = joystick.Capture(),
            WeaponInfoLayout = weaponInfo.Capture(),
            AmmoLayout = weaponInfo.Capture(),
            ButtonLayouts = [.. buttons.Select(static button => new HudButtonLayout { Name = button.Owner.Name, Layout = button.Capture() })],
        };
        // Comes after the capture and takes the marks away before the wait for the store begins.
        Deselect();
        // Starts from the store's present record, so only the layout is replaced. Save sees that
        // it isn't null and sets UsesDefaultLayout to false.
        yield return Wait.For(ControlsSettingsStore.Instance.Save(ControlsSettingsStore.Instance.Current with { HudLayout = layout }));
    }

    void Create()
    {
        container = Owner.AddElement("Copies", Rectangle.Fill());
        // Create runs again after a reset, and without this the new copies would come after the
        // frame, sliders and dock that Add made once.
        container.SiblingIndex = 0;
        var shown = new ControlsSettings
        {
            DoubleTapJump = settings.DoubleTapJump, ShootButtonEnabled = settings.ShootButtonEnabled, JoystickType = settings.JoystickType, HudLayout = layout,
        };
        // The copy gets the editor's own layout and not the stored one, since the two differ after
        // a reset.
        TouchController controls = TouchController.AddCopy(container, shown);
        WeaponInfoView weapon = WeaponInfoView.Add(container);
        // The usual place comes first: ApplyElementLayout returns at once without a layout and
        // leaves the element here. The content also comes before it, because SetWidth works from
        // the size that the element has by then.
        HUDView.PlaceBetweenThumbs(weapon);
        var gun = (GunParameters)WeaponResources.LoadParameters(WeaponId.Deagle)!;
        weapon.ShowWeapon(gun);
        weapon.ShowRounds(gun.Ammunition.MagazineCapacity, gun.Ammunition.MagazineCapacity, gun.Ammunition.Capacity);
        ControlsSettingsStore.ApplyElementLayout(weapon.Rectangle, layout?.WeaponInfoLayout);

        // Its handler is still null here, so this neither marks a change nor touches a joystick
        // that is already gone.
        zoneEditor.Value = layout?.JoystickZoneHeight ?? controls.JoystickZoneHeight;
        foreach (InteractableButton button in controls.ShownButtons)
            buttons.Add(MakeElement(button.Owner, CustomizableElementKind.InteractableButton));
        weaponInfo = MakeElement(weapon.Owner, CustomizableElementKind.WeaponInfoView);
        joystick = MakeElement(controls.JoystickRing.Owner, CustomizableElementKind.Joystick);
        zoneEditor.OnValueChanged = _ =>
        {
            // Asks for the place it already has, only to run Hold again: a lowered zone pushes the
            // stick down with it.
            joystick.MoveTo(joystick.Rectangle.Position);
            MarkChanged();
        };
    }

    ControlsCustomization MakeElement(SceneObject element, CustomizableElementKind kind) =>
        element.Add(new ControlsCustomization { Kind = kind, Selected = Select, Moved = _ => OnElementChanged(), Hold = Hold });

    /// <summary>The stick stays in its zone, at the left.</summary>
    Vector2 Hold(ControlsCustomization element, Vector2 place)
    {
        place = ControlsSettingsStore.HoldInside(element.Rectangle, place);
        if (element.Kind != CustomizableElementKind.Joystick)
            return place;
        // The zone counts from the bottom and places count from the middle, hence the half. A zone
        // of 0.6 on a height of 1000 lets the stick's middle rise to 100.
        float highest = (zoneEditor.Value - 0.5f) * element.Rectangle.Parent!.Height;
        return new Vector2(Math.Min(place.X, 0), Math.Min(place.Y, highest));
    }

    /// <summary>
    /// Does no harm when nothing is chosen, so Select, SaveRoutine and TearDown call it without
    /// asking.
    /// </summary>
    void Deselect()
    {
        selected = null;
        sizeField.Detach();
        opacityField.Detach();
        frame.Owner.Active = false;
    }

    void OnElementChanged()
    {
        PlaceMarks();
        MarkChanged();
    }

    void PlaceMarks()
    {
        const float margin = 8;
        if (selected == null)
            return;
        frame.Owner.Active = true;
        frame.Position = selected.Rectangle.Position;
        // Size leaves out the scale, so it is multiplied in: 100 by 50 at scale 1.5 gives 150 by
        // 75, and with 8 on each side a frame of 166 by 91.
        frame.SizeDelta = (selected.Rectangle.Size * selected.Rectangle.Scale) + new Vector2(2 * margin);
        sizeField.Place();
        opacityField.Place();
    }

    void TearDown()
    {
        // Handlers and marks go before the copies, since they refer to elements inside the
        // container.
        zoneEditor.OnValueChanged = null;
        Deselect();
        buttons.Clear();
        if (container.Exists())
            World.Destroy(container);
        container = null;
    }
}
