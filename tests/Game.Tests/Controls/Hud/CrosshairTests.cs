using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Controls.Hud;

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
            Vector3 edge = Vector3.Transform(eyes.Forward, Quaternion.CreateFromAxisAngle(eyes.Up, float.DegreesToRadians(angle)));
            float real = MathF.Abs(camera.WorldToScreen(eyes.Position + edge).X - (width / 2f));
            float shown = aim.Crosshair.Spread * aim.Rectangle.Canvas!.PixelsPerUnit;
            Assert.True(angle > 0 && MathF.Abs(shown - real) <= 1, $"{width} × {height} at {fieldOfView}°: {shown} pixels in place of {real}");
        }
    }
}
