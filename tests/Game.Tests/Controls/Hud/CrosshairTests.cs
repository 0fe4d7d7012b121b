/*
 * Checks the sight in the middle of the screen, both by its numbers and by its pixels. The first
 * two tests play a player in a room and pass them to the aim view by hand after each stretch of
 * play, since it shows the state it was last given. The other two draw into a hidden window and
 * compare the bytes of the pictures.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Settings.Controls;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Controls.Hud;

/// <summary>
/// Tests of one collection don't run at the same time as each other, which matters here as some
/// open a window.
/// </summary>
[Collection("Window")]
public class CrosshairTests
{
    /// <summary>Shots may end anywhere in a cone around the view; its edge is compared with the arms, sideways, where nothing else measures it.</summary>
    [Fact]
    public void The_arms_stand_where_shots_may_stray_to_in_any_window_and_at_any_zoom()
    {
        using var room = new PlayersInRoom(1);
        PlayerController player = room.Join(0, Team.Ct, ViewMode.FPS);
        room.Give(player, WeaponId.AKR);
        using World.Scope scope = room[0].Enter();
        var camera = new SceneObject("Camera").With(new MainCamera()).Add(new Camera());
        AimView aim = AimView.Add(new SceneObject("Canvas").With(new Canvas()));
        foreach (var (width, height, fieldOfView, run) in new[] { (1280, 720, 60f, 0f), (1920, 1080, 60f, 1f), (1024, 768, 75f, 1f), (2560, 1080, 20f, 0.5f) })
        {
            World.Current.Drawing.Resize(width, height);
            camera.FieldOfView = fieldOfView;
            room.Play(player, 0.5, new PlayerInput { MoveY = run, Fire = true });
            aim.UpdateView(player);

            float angle = player.Weaponry.CurrentWeapon!.GetCrosshairSpread().SpreadAngle;
            Transform eyes = camera.Transform;
            // The view is turned sideways by the spread angle, and the camera projects that
            // direction to the screen. Its distance from the middle is where the arm should stand,
            // with window size and zoom already in it.
            Vector3 edge = Vector3.Transform(eyes.Forward, Quaternion.CreateFromAxisAngle(eyes.Up, float.DegreesToRadians(angle)));
            float real = MathF.Abs(camera.WorldToScreen(eyes.Position + edge).X - (width / 2f));
            // The spread is in units of the canvas and has to become pixels before the two can be
            // compared.
            float shown = aim.Crosshair.Spread * aim.Rectangle.Canvas!.PixelsPerUnit;
            // An angle of 0 would put both values at 0 and prove nothing, so it fails too.
            Assert.True(angle > 0 && MathF.Abs(shown - real) <= 1, $"{width} × {height} at {fieldOfView}°: {shown} pixels in place of {real}");
        }
    }

    [Fact]
    public void It_belongs_to_the_weapon_that_the_hands_show()
    {
        using var room = new PlayersInRoom(1);
        PlayerController player = room.Join(0, Team.Ct, ViewMode.FPS);
        using World.Scope scope = room[0].Enter();
        AimView aim = AimView.Add(new SceneObject("Canvas").With(new Canvas()));
        room.Give(player, WeaponId.AWM);
        Assert.False(IsSeenAfter(2));   // from the hip it has none
        player.Weaponry.SelectSlot(WeaponIds.KnifeSlot);
        // Time adds up over these calls: 0.05 s after the choice the rifle still rules the sight,
        // and 0.25 s after it the knife does.
        Assert.False(IsSeenAfter(0.05));
        Assert.True(IsSeenAfter(0.2));

        bool IsSeenAfter(double seconds)
        {
            room.Play(player, seconds, new PlayerInput());
            aim.UpdateView(player);
            return aim.Crosshair.Owner.Active;
        }
    }

    /// <summary>The settings show them at rest, and two that look alike are no choice.</summary>
    [Fact]
    public void No_two_styles_look_alike()
    {
        using var window = new GameWindow("test", 640, 360, visible: false);
        using var world = new World(new WorldOptions { RealTime = TimeProvider.System });
        using World.Scope scope = world.Enter();
        SceneObject canvas = new SceneObject("Canvas").With(new Canvas());
        canvas.AddImage("Panel", Rectangle.At(Corner.TopLeft, 0, 0, 40, 40), Shapes.Panel);   // as in any match: it brings plain colours along
        CrosshairImage crosshair = canvas.AddElement("Crosshair", Rectangle.At(Corner.Center, 0, 0, 2, 2)).Add(new CrosshairImage());
        var looks = new List<byte[]>();
        foreach (SightStyle style in Enum.GetValues<SightStyle>())
        {
            crosshair.Style = style;
            window.Step(world, 1 / 60f);
            // The bytes are copied into an array of their own, so each look in the list stays as
            // it was when later ones are drawn.
            byte[] look = [.. window.StepToPicture(world, 1 / 60f).Pixels];
            Assert.False(looks.Exists(known => known.AsSpan().SequenceEqual(look)), $"{style} looks like one before it.");
            looks.Add(look);
        }

        // Whoever adds or removes a style has to change this number as well.
        Assert.Equal(4, looks.Count);
    }

    /// <summary>In a played game pictures are read on other threads: a first look had the black bars beside the view, but no edge around it.</summary>
    [Fact]
    public void The_first_look_through_a_telescope_has_its_round_edge()
    {
        using var window = new GameWindow("test", 640, 360, visible: false);
        using var world = new World(new WorldOptions { RealTime = TimeProvider.System });
        using World.Scope scope = world.Enter();
        SceneObject canvas = new SceneObject("Canvas").With(new Canvas());
        canvas.AddImage("Sky", Rectangle.Fill(), null, Color.White);
        AimView aim = AimView.Add(canvas);
        window.Step(world, 1 / 60f);

        // The picture is taken in the very next step, because an edge that turned up a few frames
        // late would otherwise go unnoticed.
        aim.ShowScope(0);
        Picture seen = window.StepToPicture(world, 1 / 60f);

        Assert.InRange(ShadeAt(0.7f), 250, 255);
        Assert.InRange(ShadeAt(1.2f), 0, 30);

        // Towards the upper right corner, in parts of half the window's height.
        byte ShadeAt(float distance)
        {
            // At 360 pixels of height, 0.7 gives 89 pixels both up and sideways, inside the round
            // view. 1.2 gives 152, which is outside the circle of radius 180 but still inside the
            // square around it, so bars at the sides alone wouldn't darken it.
            int away = (int)(distance * MathF.Sqrt(0.5f) * window.Height / 2);
            // Rows count from the top and a pixel takes four bytes, of which the first is read;
            // that is enough to tell white from black.
            return seen.Pixels[((((window.Height / 2) - away) * window.Width) + (window.Width / 2) + away) * 4];
        }
    }
}
