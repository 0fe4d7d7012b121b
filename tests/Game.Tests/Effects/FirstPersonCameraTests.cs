/*
 * Lends a camera to a player's controller, changes the field of view setting, then takes the
 * camera back and lends it again. One player and one camera go through it all, so each step builds
 * on the one before.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Settings.Game;
using Quorvane.Zandrove.Tests.Player;
using Xunit;

namespace Quorvane.Zandrove.Tests.Effects;

public sealed class FirstPersonCameraTests
{
    [Fact]
    public void It_shows_the_arms_of_one_player_as_the_settings_say()
    {
        using var player = new MovingPlayer();
        Camera camera = new SceneObject("ArmsCamera").Add(new Camera());
        player.Controller.SwitchToFirstPerson();
        player.Controller.SetFpsCamera(camera);
        player.Step(default);
        Assert.Equal(45, camera.FieldOfView);
        Assert.Equal(player.Controller.MainCameraHolder.Position.Y, camera.Transform.Position.Y, 0.03f);

        GameSettingsStore.Instance.Current.FieldOfViewType = FieldOfViewType.Increased;
        player.Step(default);
        // The setting is changed while the camera is in use, and one step must suffice to go from
        // 45 to 40.
        Assert.Equal(40, camera.FieldOfView);

        player.Controller.ReleaseCameras();
        Assert.False(camera.Enabled);
        Assert.Null(player.Controller.FpsCamera);
        Assert.Null(camera.Transform.Parent);
        player.Controller.SetFpsCamera(camera);
        Assert.True(camera.Enabled);
    }
}
