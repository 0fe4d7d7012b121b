/*
 * Builds the touch controls and turns what the fingers do into a PlayerInput. Build creates the
 * zones, gives them to one TouchHandler and wires their events; ReadTouchInput then updates and
 * routes the touches, during which those events write into the shared input, and afterwards adds
 * what the zones hold. Settings and SetAimButtonAllowed decide which buttons are there, and
 * SetPlayer switches the whole on or off.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Settings.Controls;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// Plays with fingers. The thumbs own the corners: the left one moves, the right one looks and presses. What the player may move lies
/// side by side under one rectangle of the screen's size.
/// </summary>
public sealed class TouchController : Component
{
    TouchHandler handler = null!;
    SceneObject controls = null!;
    AimingArea aiming = null!;
    ItemSelectArea items = null!;
    ItemSelectView itemView = null!;
    FloatingJoystick joystick = null!;
    ShootArea shootArea = null!;
    DoubleTapArea doubleTap = null!;
    InteractableButton jump = null!;
    InteractableButton aim = null!;
    ClingingButton crouch = null!;
    ShootButton shoot = null!;
    ActionButton action = null!;
    DropButton drop = null!;
    PlayerController? player;
    /// <summary>
    /// Shared by ReadTouchInput and the event handlers wired in Build, which set flags in it while
    /// touches are routed.
    /// </summary>
    PlayerInput input;
    bool isAimAllowed = true;
    bool jumpsByDoubleTap;
    bool hasShootButton = true;

    public static TouchController Add(SceneObject parent, HUDView hud)
    {
        SceneObject root = new SceneObject("Touch", parent).With(new Canvas { Order = CanvasOrder.Touch });
        var touch = new TouchController();
        touch.Build(root);
        root.Add(touch);
        foreach (IHudElement element in (IHudElement[])[touch.shoot, touch.action, touch.drop])
            hud.RegisterComponent(element);
        // Hidden until SetPlayer brings a player.
        root.Active = false;
        return touch;
    }

    /// <summary>The same controls without anybody who plays with them, for the screen that arranges them. All are shown that the settings allow.</summary>
    internal static TouchController AddCopy(SceneObject parent, ControlsSettings settings)
    {
        SceneObject root = parent.AddElement("Touch", Rectangle.Fill());
        var copy = new TouchController();
        copy.Build(root);
        root.Add(copy);
        copy.ApplyTouchSettings(settings);
        // Has to follow the settings: setting the joystick type hides the ring unless it is Fixed
        // or a finger drives it, but here it must be visible to be arranged.
        copy.joystick.Base.Owner.Active = true;
        return copy;
    }

    /// <summary>Everything that can be arranged, but for the stick.</summary>
    internal IEnumerable<InteractableButton> ShownButtons => controls.GetAllBelow<InteractableButton>();

    internal Rectangle JoystickRing => joystick.Base;

    /// <summary>
    /// A share of the parent's height, not canvas units; ApplyHudLayout writes the same anchor.
    /// </summary>
    internal float JoystickZoneHeight => joystick.Rectangle.AnchorMax.Y;

    /// <summary>What the fingers want in this frame.</summary>
    public PlayerInput ReadTouchInput(float seconds)
    {
        // Must come before routing, since presses, double taps and chosen items arrive as events
        // in RouteTouches. Starting anew also makes each of them last for a single reading.
        input = new PlayerInput();
        handler.UpdateTouches();
        handler.RouteTouches();
        (input.MoveX, input.MoveY) = (joystick.Value.X, joystick.Value.Y);
        input.LookDelta = new Vector2(aiming.Step(seconds).Y, aiming.Step(seconds).X);   // two steps in a frame: with one, the view trails the finger
        input.Fire = shootArea.IsHeld || shoot.IsPressed;
        // Added to the flag, not assigned: a double tap may have set it during routing, and the
        // jump button is hidden in that mode, so an assignment would wipe out the jump.
        input.Jump |= jump.IsPressed;
        input.Use = action.IsPressed;
        // The latch counts here, not the finger, so crouching goes on after the button is let go.
        input.Crouch = crouch.IsLatched;
        return input;
    }

    public void ApplyTouchSettings(ControlsSettings settings)
    {
        aiming.Acceleration = settings.Acceleration;
        jumpsByDoubleTap = settings.DoubleTapJump;
        hasShootButton = settings.ShootButtonEnabled;
        doubleTap.Enabled = jumpsByDoubleTap;
        // Before the layout: a change to Fixed can put the ring back at its remembered centre,
        // which would otherwise override the place from the layout.
        joystick.SetJoystickType(settings.JoystickType);
        if (settings.HudLayout is { } layout)
            ApplyHudLayout(layout);
        ShowButtons();
    }

    /// <summary>Guns without a sight have nothing to aim through.</summary>
    public void SetAimButtonAllowed(bool allowed)
    {
        if (isAimAllowed == allowed)
            return;
        isAimAllowed = allowed;
        ShowButtons();
    }

    /// <summary>The controls are there while there is somebody to steer.</summary>
    public void SetPlayer(PlayerController? player)
    {
        this.player = player;
        Owner.Active = player != null;
    }

    /// <summary>
    /// Drop and action are missing here because they set their own visibility in UpdateView.
    /// </summary>
    void ShowButtons()
    {
        shoot.Owner.Active = hasShootButton;
        jump.Owner.Active = !jumpsByDoubleTap;
        aim.Owner.Active = isAimAllowed;
    }

    void ApplyHudLayout(HudLayout layout)
    {
        ControlsSettingsStore.ApplyElementLayout(joystick.Base, layout.JoystickLayout);
        // One height divides the left side, so the stick's zone and the shooting area above it
        // meet without overlapping. At 0.72 the stick has the lower 72 percent and shooting the
        // rest.
        joystick.Rectangle.AnchorMax = joystick.Rectangle.AnchorMax with { Y = layout.JoystickZoneHeight };
        shootArea.Rectangle.AnchorMin = shootArea.Rectangle.AnchorMin with { Y = layout.JoystickZoneHeight };
        ControlsSettingsStore.ApplyElementLayout(items.Rectangle, layout.WeaponInfoLayout);
        // Hidden buttons are included, since they may appear later and must then be in place.
        // Entries are found by the object's name, the one passed to AddButton, so renaming a
        // button there loses its saved place.
        foreach (InteractableButton button in controls.GetAllBelow<InteractableButton>(includeInactive: true))
            ControlsSettingsStore.ApplyElementLayout(button.Rectangle, layout.ButtonLayouts.Find(entry => entry.Name == button.Owner.Name)?.Layout);
    }

    void Build(SceneObject root)
    {
        const float zoneHeight = 0.72f;
        Rectangle screen = Rectangle.Fill();
        controls = root.AddElement("Controls", screen);
        // The handler measures touches in the same rectangle that holds the controls.
        handler = new TouchHandler(screen);
        aiming = controls.AddElement("Look", Rectangle.Between(new(0.4f, 0), new(1, 1))).Add(new AimingArea { ReleasesOnExit = false });
        shootArea = controls.AddElement("Shoot area", Rectangle.Between(new(0, zoneHeight), new(0.4f, 1))).Add(new ShootArea { ReleasesOnExit = false });
        // Covers the same ground as the looking area. Its higher priority lets it see a touch
        // first, and not consuming it leaves the finger free to turn the view. Buttons rank higher
        // still, so they have marked their touches before this zone rejects those on a button.
        doubleTap = controls.AddElement("Double tap", Rectangle.Between(new(0.4f, 0), new(1, 1))).Add(new DoubleTapArea { Priority = 1, ConsumesTouch = false, ReleasesOnExit = false });
        AddJoystick(zoneHeight);

        // Does not consume its touch, so the finger that fires can also turn the view, even after
        // sliding off the button.
        shoot = AddButton("Shoot", 168, 248, 112, Icons.Shoot, (ground, icon) => new ShootButton { Ground = ground, Icon = icon, Priority = 3, ConsumesTouch = false, ReleasesOnExit = false });
        aim = AddButton("Aim", 290, 308, 72, Icons.Target, NewButton);
        jump = AddButton("Jump", 76, 136, 76, Icons.Jump, NewButton);
        crouch = AddButton("Crouch", 186, 102, 76, Icons.Crouch, static (ground, icon) => new ClingingButton { Ground = ground, Icon = icon, Priority = 2 });
        drop = AddButton("Drop", 286, 180, 64, Icons.Drop, static (ground, icon) => new DropButton { Ground = ground, Icon = icon, Priority = 2 });
        action = AddButton("Action", 392, 236, 88, Icons.Kit, static (ground, icon) => new ActionButton { Ground = ground, Icon = icon, Priority = 2 });

        items = controls.AddElement("Change weapon", Rectangle.At(Corner.Bottom, 130, 0, 244, 72)).Add(new ItemSelectArea { Priority = 2, ReleasesOnExit = false });
        itemView = ItemSelectView.Add(root);
        // The handler sorts by falling priority, and equals keep the order of this list: shoot,
        // items, jump, aim, crouch, drop, action, joystick, double tap, looking, shooting area.
        foreach (InteractableZone zone in (InteractableZone[])[aiming, items, joystick, shootArea, shoot, jump, aim, crouch, drop, action, doubleTap])
            handler.AddZone(zone);

        // Aim and drop react to the press alone; holding the button does not repeat them.
        aim.Pressed += () => input.Aim = true;
        drop.Pressed += () => input.Drop = true;
        doubleTap.DoubleTapped += () => input.Jump = true;
        items.ItemChosen += Choose;
        items.ItemHovered += itemView.HighlightItem;
        items.Closed += itemView.Hide;
        items.Opened += ShowWeapons;

        static InteractableButton NewButton(Image ground, Image icon) => new() { Ground = ground, Icon = icon, Priority = 2 };
    }

    void AddJoystick(float zoneHeight)
    {
        Image ring = controls.AddImage("Joystick", Rectangle.At(Corner.BottomLeft, 118, 92, 176, 176), RoundedShape.Pill, Colors.Night.WithAlpha(0.26f));
        ring.Owner.AddImage("Edge", Rectangle.Fill(), Shapes.Ring, Colors.Text.WithAlpha(0.4f));
        Image stick = controls.AddImage("Stick", Rectangle.At(Corner.BottomLeft, 168, 142, 76, 76), RoundedShape.Pill, Colors.Text.WithAlpha(0.82f));
        // With the pivot in the middle, both need the same position to be concentric: 118 + 176 /
        // 2 = 168 + 76 / 2 = 206 across, and 92 + 88 = 142 + 38 = 180 up.
        ring.Rectangle.Pivot = stick.Rectangle.Pivot = new(0.5f);
        ring.Rectangle.Position = stick.Rectangle.Position = new(206, 180);
        ring.Owner.Active = stick.Owner.Active = false;
        // The zone is apart from the ring, so a finger may begin anywhere in it, not just on the
        // graphics.
        SceneObject area = controls.AddElement("Move", Rectangle.Between(new(0, 0), new(0.4f, zoneHeight)));
        joystick = area.Add(new FloatingJoystick { Base = ring.Rectangle, Stick = stick.Rectangle, ReleasesOnExit = false, Priority = 1 });
    }

    /// <param name="right">From the right edge to the middle of the button, in canvas units.</param>
    /// <param name="up">From the lower edge.</param>
    T AddButton<T>(string name, float right, float up, float size, Icon icon, Func<Image, Image, T> create)
        where T : InteractableButton
    {
        // Turns the middle into the near edges: the shoot button at 168, 248 with size 112 starts
        // 112 from the right and 192 from below.
        Image ground = controls.AddImage(name, Rectangle.At(Corner.BottomRight, right - (size / 2), up - (size / 2), size, size), RoundedShape.Pill, Colors.Night.WithAlpha(0.5f));
        ground.Owner.AddImage("Ring", Rectangle.Fill(), Shapes.Ring, Colors.Text.WithAlpha(0.5f));
        Image picture = ground.Owner.AddImage("Icon", Rectangle.At(Corner.Center, 0, 0, size / 2, size / 2), icon, Colors.Text);
        picture.KeepProportions = true;
        return ground.Owner.Add(create(ground, picture));
    }

    void Choose(int item)
    {
        if (item == ItemSelectArea.Middle)
            input.Reload = true;
        else
            input.SelectSlot = item;
    }

    void ShowWeapons()
    {
        // Slot n goes to index n - 1. Slots without a weapon stay null and hide their plates;
        // without a player that is all of them.
        Span<WeaponController?> carried = new WeaponController?[WeaponIds.BombSlot];
        foreach (WeaponController weapon in player?.Weaponry.Weapons ?? [])
        {
            // Slots outside the span are passed over, as they would index beyond it; of two
            // weapons in one slot the later wins.
            if (weapon.SlotIndex is >= 1 and <= WeaponIds.BombSlot)
                carried[weapon.SlotIndex - 1] = weapon;
        }

        itemView.Show();
        itemView.SetWeapons(carried);
    }
}
