/*
 * Applies video settings through the shared store to a player camera that is already attached, and
 * checks that its colour grading comes and goes at once, with no world step in between.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Settings.Video;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player.Presentation;

public sealed class PlayerMainCameraTests
{
    [Fact]
    public void Richer_colours_are_seen_in_the_match_in_which_they_are_chosen()
    {
        using var player = new MovingPlayer();
        PlayerMainCamera eyes = new SceneObject("Eyes").With(new Camera()).Add(new PlayerMainCamera());
        eyes.Attach(player.Controller, player.Controller.MainCameraHolder);
        VideoSettingsStore store = VideoSettingsStore.Instance;
        // Off, on and off again covers both changes. A camera that read the setting just once, on
        // attaching, would fail for one of the values.
        foreach (bool isRich in (bool[])[false, true, false])
        {
            VideoSettings chosen = store.CreateDefault();
            chosen.PostEffects = isRich;
            store.ApplyAll(chosen);
            Assert.Equal(isRich, eyes.Camera.Grading != null);
        }
    }
}
