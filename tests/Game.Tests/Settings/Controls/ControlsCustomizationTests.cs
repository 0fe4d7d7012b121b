/*
 * Plays through the editor for the touch controls with a simulated mouse: it drags, resizes and
 * fades the buttons, the joystick and the weapon info, then checks the editor, the stored layout
 * and the controls of a match. The constructor sets up the settings before it adds and opens the
 * screen, and only then takes the editor. Each test calls OpenEditor before it touches an element,
 * and changes the settings that decide which buttons exist before that call. Coordinates are
 * window pixels counted from the bottom left, in a window of 1280 by 720.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Settings;
using Quorvane.Zandrove.Settings.Controls;
using Quorvane.Zandrove.Tests.Ui;
using Xunit;

namespace Quorvane.Zandrove.Tests.Settings.Controls;

/// <summary>A player who arranges the buttons for fingers.</summary>
public sealed class ControlsCustomizationTests : IDisposable
{
    readonly UiFixture ui = new();
    readonly SettingsController screen;
    readonly ControlsCustomizationController editor;

    /// <summary>
    /// xUnit builds a new instance for each test, so each has a window and a screen of its own. The
    /// stores are reached through a static Instance, so Init has to run again each time.
    /// </summary>
    public ControlsCustomizationTests()
    {
        SettingsBootstrap.Init(new PrefsJsonStore());
        screen = SettingsController.Add(ui.Root);
        screen.Init();
        screen.Open();
        ui.Step(2);
        editor = ControlsCustomizationController.Instance!;
    }

    public void Dispose() => ui.Dispose();

    [Fact]
    public void Buttons_go_back_with_a_reset_and_the_joystick_stays_at_the_left()
    {
        OpenEditor();
        Vector2 before = Place();
        ui.Drag(before, new Vector2(700, 400));
        Assert.True(Vector2.Distance(before, Place()) > 20);
        editor.Apply();
        ui.Until(() => !editor.HasUnappliedChanges);
        ui.Click(editor.Owner.FindBelow("Reset")!);
        ui.Step(2);
        // The applied layout is still the dragged one, so the reset is itself a change that waits
        // for Apply, although the button is back already.
        Assert.True(editor.HasUnappliedChanges && Vector2.Distance(before, Place()) < 2);

        // The other thumb looks around at the right.
        Rectangle joystick = Joystick.Rectangle;
        ui.Drag(PlaceOf(joystick), new Vector2(1000, 300));
        // The mouse goes on to x = 1000, but the joystick's middle gets no further than 640, the
        // middle of the window.
        Assert.InRange(PlaceOf(joystick).X, 600, 640);

        screen.Close();
        Assert.False(editor.IsOpen);

        Vector2 Place() => PlaceOf(Element("Shoot").Rectangle);
    }

    [Fact]
    public void The_room_for_the_joystick_ends_where_its_line_was_dragged_and_applied()
    {
        OpenEditor();
        ButtonEx apply = Part("Apply").Require<ButtonEx>();
        Assert.False(apply.Interactable);
        // The zone's height is stored as a part of the window's: 288 / 720 = 0.4, the number
        // expected at the end.
        ui.Drag(PlaceOf(editor.Owner.FindBelow("Handle")!.Require<Rectangle>()), new Vector2(640, 288));
        Assert.True(apply.Interactable);
        ui.Click(apply.Owner);
        ui.Until(() => !editor.HasUnappliedChanges);
        Assert.Equal(0.4f, ControlsSettingsStore.Instance.Current.HudLayout!.JoystickZoneHeight, 0.01f);
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1024, 768)]   // arranged on a wider screen
    public void Buttons_are_in_the_match_as_the_player_has_arranged_them(int width, int height)
    {
        ControlsSettingsStore.Instance.Current.DoubleTapJump = false;   // or there is no button for it
        OpenEditor();
        ControlsCustomization[] elements = [.. ui.World.FindComponents<ControlsCustomization>()];
        Assert.Equal(["Action", "Aim", "Crouch", "Drop", "Jump", "Shoot"], elements.Where(static e => e.Kind == CustomizableElementKind.InteractableButton).Select(static e => e.Owner.Name).Order());
        Assert.Equal(8, elements.Length);
        for (int i = 0; i < elements.Length; i++)
        {
            ControlsCustomization element = elements[i];
            Vector2 place = PlaceOf(element.Rectangle);
            var (size, opacity) = (element.Width, element.Opacity);
            // Buttons go to two rows: i = 0 to (1230, 590), i = 1 to (1080, 400), i = 5 to (480,
            // 400), and from i = 6 the x starts over. The joystick stays in the left half, which
            // it can't leave.
            ui.Drag(place, element.Kind switch
            {
                CustomizableElementKind.InteractableButton => new Vector2(1230 - (150 * (i % 6)), i % 2 == 0 ? 590 : 400),
                CustomizableElementKind.Joystick => new Vector2(120, 400),
                _ => new Vector2(500, 60),
            });
            Assert.True(editor.Owner.FindBelow("Size")?.Active == true, $"{element.Owner.Name} can't be chosen at {place}; it is at {PlaceOf(element.Rectangle)}.");
            Slide("Size", 0.35f + (0.04f * i));
            Slide("Opacity", (i < 3 ? 0.2f : 0.55f) + (0.05f * i));
            ui.Drag(new Vector2(330, 130), new Vector2(330, 130));   // lets go of it: its sliders would be in the way
            // All three must have changed, or the comparison with the match could succeed with the
            // usual layout.
            Assert.True(Vector2.Distance(place, PlaceOf(element.Rectangle)) > 20 && element.Width != size && element.Opacity != opacity,
                $"{element.Owner.Name} did not follow the mouse: from {place}, {size}, {opacity} to {PlaceOf(element.Rectangle)}, {element.Width}, {element.Opacity}.");
        }

        // Read only after the loop, so it holds what the editor shows at the very end. The match's
        // controls are looked up by these names, so a name must be the same in both places and
        // occur once.
        var wanted = elements.ToDictionary(static e => e.Owner.Name, static e => (Place: PlaceOf(e.Rectangle), e.Width, e.Opacity));
        editor.Apply();
        ui.Until(() => !editor.HasUnappliedChanges);

        ui.World.Drawing.Resize(width, height);
        SceneObject match = new SceneObject("Match").With(new Canvas());
        HUDView hud = HUDView.Add(match);
        TouchController touch = TouchController.Add(match, hud);
        hud.SetForFingers(true);
        // Both views get the settings from the store, not from the editor, so what is compared has
        // gone through Apply.
        hud.ApplySettings(ControlsSettingsStore.Instance.Current);
        touch.ApplyTouchSettings(ControlsSettingsStore.Instance.Current);
        hud.Owner.Active = touch.Owner.Active = touch.JoystickRing.Owner.Active = true;
        ui.Step(2);
        foreach (Rectangle shown in touch.ShownButtons.Select(static button => button.Rectangle).Append(touch.JoystickRing).Append(hud.WeaponInfoView.Rectangle))
        {
            var (place, size, opacity) = wanted[shown.Owner.Name];
            Vector2 half = shown.Size * shown.Scale / 2;
            Vector2 found = PlaceOf(shown);
            Assert.Equal(size, 2 * half.X, 0.5f);
            // An element with a CanvasGroup fades as a whole; for one without it, the opacity is
            // in the colour of its first graphic, as 0 to 255.
            Assert.Equal(opacity, shown.Owner.Get<CanvasGroup>()?.Alpha ?? (shown.Owner.GetBelow<Graphic>()!.Color.A / 255f), 0.01f);
            if (width == 1280)
                Assert.True(Vector2.Distance(place, found) < 2, $"{shown.Owner.Name} is at {found} instead of {place}.");
            // Sizes count in units of a window 720 high. At 768 the scale is 1.067, so a button
            // 100 wide takes 53.3 pixels on each side of its middle, which may then lie from 52.3
            // to 971.7 across 1024.
            float scale = height / 720f;
            Assert.True(found.X >= (half.X * scale) - 1 && found.X <= width - (half.X * scale) + 1 && found.Y >= (half.Y * scale) - 1
                && found.Y <= height - (half.Y * scale) + 1, $"{shown.Owner.Name} is outside, at {found}.");
        }
    }

    [Fact]
    public void Size_and_opacity_reach_from_end_to_end_and_say_how_far_they_are()
    {
        OpenEditor();
        foreach (var (element, least, greatest) in new[] { (Element("Shoot"), 50, 200), (Joystick, 100, 250), (WeaponInfo, 160, 350) })
        {
            ui.Drag(PlaceOf(element.Rectangle), new Vector2(500, 330));
            Expect("Size", 0, $"{least}", () => element.Width, least);
            Expect("Size", 1, $"{greatest}", () => element.Width, greatest);
            Expect("Opacity", 1, "100 %", () => element.Opacity, 1);
            Expect("Opacity", 0.5f, "50 %", () => element.Opacity, 0.5f);
            ui.Drag(new Vector2(330, 130), new Vector2(330, 130));
            ui.Drag(PlaceOf(element.Rectangle), new Vector2(element == Joystick ? 150 : 1100, element == WeaponInfo ? 60 : 550));
            ui.Drag(new Vector2(330, 130), new Vector2(330, 130));
        }

        void Expect(string field, float part, string text, Func<float> value, float wanted)
        {
            Slide(field, part);
            Assert.Equal(wanted, value(), wanted * 0.03f);
            // A slide may end a little beside the wanted value, so only the length is compared
            // with the wanted text, and the text itself with the real value: 198 passes for 200,
            // but 99 % fails for 100 %.
            Assert.Equal(text.Length, Part(field).FindBelow("Number")!.Require<Text>().Value.Length);
            Assert.Equal(field == "Size" ? $"{value():0}" : $"{value() * 100:0} %", Part(field).FindBelow("Number")!.Require<Text>().Value);
        }
    }

    /// <summary>At every edge: the sliders must stay in the window, and lie neither on the button nor on each other.</summary>
    [Fact]
    public void The_frame_and_the_sliders_go_with_what_is_chosen_until_the_ground_is_clicked()
    {
        OpenEditor();
        ControlsCustomization shoot = Element("Shoot");
        Assert.False(ShowsMarks());
        foreach (Vector2 place in (Vector2[])[new(700, 350), new(1279, 350), new(900, 719), new(700, 1)])
        {
            ui.Drag(PlaceOf(shoot.Rectangle), place);
            Assert.True(ShowsMarks());
            Area button = AreaOf(shoot.Rectangle), size = AreaOf(Part("Size").Require<Rectangle>()), opacity = AreaOf(Part("Opacity").Require<Rectangle>());
            // One pixel more on each side, since Holds wants the inner area strictly inside the
            // outer one.
            Assert.All([button, size, opacity], area => Assert.True(Holds(new Area(-1, -1, 1282, 722), area), $"At {place}, it is outside: {area}."));
            Assert.False(Meet(button, size) || Meet(button, opacity) || Meet(size, opacity), $"At {place}, they lie on each other: {button}, {size}, {opacity}.");
            Assert.True(Holds(AreaOf(Part("Frame").Require<Rectangle>()), button), $"At {place}, the frame is elsewhere.");
        }

        ui.Click(new Vector2(500, 400));
        Assert.False(ShowsMarks());
        ui.Click(PlaceOf(shoot.Rectangle));
        Assert.True(ShowsMarks());
        ui.Click(Part("Handle"));
        Assert.False(ShowsMarks());

        bool ShowsMarks()
        {
            // Distinct leaves a single value only if all three agree, so a frame without its
            // sliders fails here instead of giving an answer.
            bool[] shown = [.. ((string[])["Size", "Opacity", "Frame"]).Select(name => Part(name).ActiveInHierarchy).Distinct()];
            return Assert.Single(shown);
        }

        static bool Holds(Area outer, Area inner) => inner.X > outer.X && inner.Y > outer.Y && inner.Right < outer.Right && inner.Top < outer.Top;

        // Areas that only touch don't meet: with 0 to 10 and 10 to 20, 10 < 10 is false.
        static bool Meet(Area one, Area other) => one.X < other.Right && other.X < one.Right && one.Y < other.Top && other.Y < one.Top;
    }

    [Fact]
    public void An_applied_arrangement_is_there_the_second_time_and_after_the_next_start_and_a_discarded_one_is_not()
    {
        OpenEditor();
        Vector2 usual = Place();
        ui.Drag(usual, new Vector2(700, 400));
        ui.Click(Part("Close"));
        ui.Run(0.3f);
        ui.Click(LocalizedTerms.Settings.Discard);
        ui.Until(() => !editor.IsOpen);
        Reopen();
        Assert.True(Vector2.Distance(usual, Place()) < 1);

        ui.Drag(usual, new Vector2(700, 400));
        Vector2 arranged = Place();
        ui.Click(Part("Apply"));
        ui.Until(() => !editor.HasUnappliedChanges);
        ui.Run(0.3f);
        Assert.False(Part("Frame").Active || Part("Size").Active);
        ui.Click(Part("Close"));
        ui.Until(() => !editor.IsOpen);   // nobody is asked
        Reopen();
        Assert.True(Vector2.Distance(arranged, Place()) < 1);

        // Discarding a reset leads back to the applied layout, not to the usual one.
        ui.Click(Part("Reset"));
        ui.Click(Part("Close"));
        ui.Run(0.3f);
        ui.Click(LocalizedTerms.Settings.Discard);
        ui.Until(() => !editor.IsOpen);
        Reopen();
        Assert.True(Vector2.Distance(arranged, Place()) < 1);

        ui.Click(Part("Close"));
        // With a new store object in place of the old one, the layout has to come from what was
        // saved, as at the next start.
        SettingsBootstrap.Init(new PrefsJsonStore());
        Reopen();
        Assert.True(Vector2.Distance(arranged, Place()) < 1);

        void Reopen()
        {
            ui.Run(0.3f);
            ui.Click(LocalizedTerms.ControlSettings.Layout);
            ui.Until(() => editor.IsOpen);
            ui.Run(0.3f);
            Assert.False(editor.HasUnappliedChanges || Part("Apply").Require<ButtonEx>().Interactable || Part("Frame").Active);
        }

        Vector2 Place() => PlaceOf(Element("Shoot").Rectangle);
    }

    [Fact]
    public void The_joystick_stays_below_its_line_which_leaves_room_on_both_sides()
    {
        OpenEditor();
        ui.Drag(PlaceOf(Joystick.Rectangle), new Vector2(200, 320));
        // The line stops at 0.3 of the height, 216 pixels, and takes the joystick down with it
        // from 320.
        DragLine(-100);
        Assert.Equal(0.3f * 720, PlaceOf(Line).Y, 1f);
        Assert.Equal(0.3f * 720, PlaceOf(Joystick.Rectangle).Y, 1f);
        DragLine(800);
        Assert.Equal(0.9f * 720, PlaceOf(Line).Y, 1f);
        ui.Drag(PlaceOf(Joystick.Rectangle), new Vector2(200, 400));
        Assert.Equal(400, PlaceOf(Joystick.Rectangle).Y, 1f);

        void DragLine(float to) => ui.Drag(PlaceOf(Line), new Vector2(640, to));
    }

    [Fact]
    public void Only_buttons_that_the_player_has_are_arranged()
    {
        // Both are set before the editor opens. They take Shoot and Jump away from the six
        // buttons.
        ControlsSettingsStore.Instance.Current.ShootButtonEnabled = false;
        ControlsSettingsStore.Instance.Current.DoubleTapJump = true;
        OpenEditor();
        Assert.Equal(["Action", "Aim", "Crouch", "Drop"], Elements.Where(static e => e.Kind == CustomizableElementKind.InteractableButton).Select(static e => e.Owner.Name).Order());
    }

    ControlsCustomization Joystick => Elements.Single(static element => element.Kind == CustomizableElementKind.Joystick);

    ControlsCustomization WeaponInfo => Elements.Single(static element => element.Kind == CustomizableElementKind.WeaponInfoView);

    List<ControlsCustomization> Elements => ui.World.FindComponents<ControlsCustomization>();

    Rectangle Line => Part("Handle").Require<Rectangle>();

    static Vector2 PlaceOf(Rectangle element) => UiFixture.PlaceOf(element);

    static Area AreaOf(Rectangle element)
    {
        // Both corners go through ToScreen and the size is their difference, so scaling is
        // included: corners at (100, 50) and (300, 150) give 200 by 100.
        Vector2 corner = element.ToScreen(new Vector2(element.Area.X, element.Area.Y)), size = element.ToScreen(new Vector2(element.Area.Right, element.Area.Top)) - corner;
        return new Area(corner.X, corner.Y, size.X, size.Y);
    }

    void OpenEditor()
    {
        ui.Click(LocalizedTerms.ControlSettings.Title);
        ui.Click(LocalizedTerms.ControlSettings.TouchScreen);
        ui.Click(LocalizedTerms.ControlSettings.Layout);
        ui.Until(() => editor.IsOpen);
        ui.Step(2);
    }

    ControlsCustomization Element(string name) => Elements.Single(element => element.Owner.Name == name);

    /// <summary>
    /// Also finds parts that are hidden, as ShowsMarks needs. A name that isn't there fails at the
    /// caller's first use of the result.
    /// </summary>
    SceneObject Part(string name) => editor.Owner.FindBelow(name)!;

    /// <summary>
    /// Drags from the middle of the slider, while part counts from its left end: with a width of
    /// 200, 0.35 moves the mouse 30 to the left and 1 moves it 100 to the right. An element must be
    /// chosen first, or the slider is hidden.
    /// </summary>
    void Slide(string field, float part)
    {
        Rectangle slider = Part(field).GetBelow<Slider>(includeInactive: true)!.Owner.Require<Rectangle>();
        Vector2 middle = PlaceOf(slider);
        ui.Drag(middle, middle + new Vector2((part - 0.5f) * slider.Width, 0));
    }
}
