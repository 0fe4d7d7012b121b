/*
 * Checks what LevelTesting offers for trying things out: a watcher without a player of their own,
 * whose camera follows the last to join, and guns whose reserve doesn't stay empty. Both tests
 * work on a room of three clients.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player;

public sealed class PlaygroundTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each case, so each one gets a fresh room and disposes of it.
    /// </summary>
    readonly PlayersInRoom room = new(3);

    public void Dispose() => room.Dispose();

    [Theory]
    [InlineData(ViewMode.FPS, 0)]
    [InlineData(ViewMode.TPS, 3)]
    public void Who_only_watches_sees_whoever_came_last(ViewMode view, float distance)
    {
        Camera eyes = room.In(0, () =>
        {
            Camera camera = new SceneObject("Eyes").Add(new Camera());
            new SceneObject("Watcher").Add(new LevelTesting { Options = new LevelTestOptions { IsInspector = true, ViewMode = view }, MainCamera = camera });
            return camera;
        });
        // The watcher has no player, so Join, which waits for one, can't be used here.
        room.RunUntil(() => room.Client(0).InRoom);
        PlayerController first = room.Join(1), last = room.Join(2);
        room.RunUntil(() => room.Copy(0, first) != null && room.Copy(0, last) != null);
        room.Run(1);

        Assert.Equal((ViewMode.TPS, view), (room.Copy(0, first)!.ViewMode, room.Copy(0, last)!.ViewMode));
        // Measured along the ground only: 0 m through the player's eyes and 3 m from behind, give
        // or take 0.5 m.
        Assert.Equal(distance, room.In(0, () => Vector2.Distance(Flat(eyes.Transform.Position), Flat(room.Copy(0, last)!.MainCameraHolder.Position))), 0.5f);

        static Vector2 Flat(Vector3 place) => new(place.X, place.Z);
    }

    [Fact]
    public void Guns_never_run_out_of_magazines()
    {
        PlayerController player = room.Join(0);
        room.In(0, () =>
        {
            player.Weaponry.GiveWeapon(WeaponId.AKR, WeaponTakeMode.SetAndTake);
            var gun = (GunController)player.Weaponry.CurrentWeapon!;
            // Reading it back has to give more than the 0 just written.
            gun.ReserveAmmo = 0;
            Assert.True(gun.ReserveAmmo > 0);
            return gun;
        });
    }
}
