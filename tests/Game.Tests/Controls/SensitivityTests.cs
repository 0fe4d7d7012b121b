/*
 * Moves the mouse by the same 100 units under different settings and compares how far the view
 * turns, first without and then with the scope of an AWM. Set saves settings and waits until the
 * store holds them, so a Turn after it is measured with the new ones.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Settings.Controls;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Controls;

public sealed class SensitivityTests
{
    [Fact]
    public void The_same_way_of_the_mouse_turns_the_view_as_far_as_the_player_has_just_set()
    {
        using var room = new PlayersInRoom(1);
        PlayerController player = room.Join(0, Team.Ct, ViewMode.FPS);
        room.Give(player, WeaponId.AWM);
        room.Play(player, 3, new PlayerInput());
        PlayerControls controls = room.In(0, () => PlayerControls.Instance ?? PlayerControls.Add(new SceneObject("Controls")));
        room.In(0, () =>
        {
            controls.BindPlayer(player);
            return true;
        });
        float usual = Turn();
        Assert.True(usual > 0);
        Set(new ControlsSettings { Sensitivity = 2, ScopeSensitivity = 0.5f });
        Assert.Equal(2 * usual, Turn(), 0.01f);
        // A short press is enough: the aim is released before the next second, and the view must
        // still turn slowly after it.
        room.Play(player, 0.01, new PlayerInput { Aim = true });
        room.Play(player, 1, new PlayerInput());
        float aimed = Turn();
        // Sensitivity is 2 here, so the unscoped turn would be 2 * usual, and the scoped one may
        // be a quarter of that at most.
        Assert.InRange(aimed, 0.01f, usual / 2);
        Set(new ControlsSettings { Sensitivity = 2, ScopeSensitivity = 1 });
        Assert.Equal(2 * aimed, Turn(), 0.01f);

        void Set(ControlsSettings settings)
        {
            room.In(0, () => controls.StartRoutine(ControlsSettingsStore.Instance.Save(settings)));
            room.RunUntil(() => room.In(0, static () => ControlsSettingsStore.Instance.Current) == settings);
        }

        float Turn()
        {
            ((ScriptedInput)room[0].Input.Source).MoveMouse(new Vector2(100, 0));
            float most = 0;
            // The mouse moves once, so the turn does not last; the largest value seen while
            // playing catches it.
            room.Play(player, 0.05, new PlayerInput(), () => most = Math.Max(most, controls.LookDelta.Y));
            return most;
        }
    }
}
