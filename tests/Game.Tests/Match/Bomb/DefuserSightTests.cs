/*
 * Checks what a player sees while defusing: the bomb's mark and the crosshair go, the cutters stay
 * in the hands and the words keep off the bomb. In each test client 0 plants, and client 1 stands
 * 0.8 beside the site and holds Use. Views are built inside the defender's world and updated by
 * hand, so they show the state only as of the last UpdateView or LateUpdate.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Bomb;

public sealed class DefuserSightTests
{
    /// <summary>The bomb's mark lay on the words about the work.</summary>
    [Fact]
    public void Who_defuses_sees_neither_the_mark_of_the_bomb_nor_a_crosshair_until_they_let_go()
    {
        using var room = new BombRoom(2);
        PlayerController planter = room.Join(0, Team.Tr), defender = room.Join(1, Team.Ct);
        room.Plant(0, planter);
        room.Players.Place(planter, new Vector3(0, 0, 20), 0);
        room.Players.Place(defender, BombRoom.Site + new Vector3(0.8f, 0, 0), 0);
        using World.Scope scope = defender.World.Enter();
        Transform eyes = new SceneObject("Camera").With(new MainCamera()).With(new Camera()).Transform;
        SceneObject canvas = new SceneObject("Canvas").With(new Canvas());
        AimView aim = AimView.Add(canvas);
        BombMarkView mark = BombMarkView.Add(canvas);
        mark.SetPlayer(defender);
        // Five ahead and one to the right is within the camera's view, so only the defuse can be
        // what hides the mark.
        mark.Planted = eyes.Position + (5 * eyes.Forward) + eyes.Right;

        Assert.Equal((true, true), SeenAfter(new PlayerInput()));
        Assert.Equal((false, false), SeenAfter(new PlayerInput { Use = true }));
        // Going back matters as much as hiding: both must return once the key is up.
        Assert.Equal((true, true), SeenAfter(new PlayerInput()));

        (bool Mark, bool Crosshair) SeenAfter(PlayerInput input)
        {
            // The player acts first and the views are updated after it, otherwise they would show
            // the state before this input.
            room.Players.Play(defender, 0.5, input);
            aim.UpdateView(defender);
            mark.LateUpdate(0);
            return (mark.Owner.FindBelow("Mark")!.Active, aim.Crosshair.Owner.Active);
        }
    }

    /// <summary>The hands vanished, and the rifle that was taken meanwhile lay across the bomb. Others saw one in the hand with the cutters when they came round a corner.</summary>
    [Fact]
    public void Hands_that_defuse_keep_the_cutters_whatever_else_their_owner_wants()
    {
        // Both guns are given beforehand, so each slot that is chosen during the defuse has a
        // weapon to change to.
        using var room = new BombRoom(2);
        PlayerController planter = room.Join(0, Team.Tr), defender = room.Join(1, Team.Ct);
        using (defender.World.Enter())
            defender.SwitchToFirstPerson();
        room.Players.Give(defender, WeaponId.AWM);
        room.Players.Give(defender, WeaponId.G22);
        room.Plant(0, planter);
        room.Players.Place(planter, new Vector3(0, 0, 20), 180);
        room.Players.Place(defender, BombRoom.Site + new Vector3(0.8f, 0, 0), 0);
        room.Players.Play(defender, 0.6, new PlayerInput { Use = true });
        PlayerController copy = room.Players.Copy(0, defender)!;
        // The two empty wishes after the first change give it time to run its course while the
        // cutters are out.
        foreach (PlayerInput wish in (PlayerInput[])
            [new() { SelectSlot = WeaponIds.PrimarySlot }, new(), new(), new() { Aim = true }, new() { Inspect = true }, new() { SelectSlot = WeaponIds.PistolSlot }, new() { Reload = true }])
        {
            // Use stays down with each wish. Seven rounds of 0.41 s and the 0.6 s before make
            // about 3.5 s, which ends before the defuse does; longer rounds would let it finish
            // and bring the weapon back.
            room.Players.Play(defender, 0.01, wish with { Use = true }, Look);
            room.Players.Play(defender, 0.4, new PlayerInput { Use = true }, Look);
            // Showing the copy anew stands for a defender who comes into sight in the midst of the
            // work.
            using (planter.World.Enter())
                copy.SetCharacterVisible(true);
            // The change of weapon does take place and reaches the other client; only the showing
            // of it waits.
            Assert.Equal(defender.Weaponry.CurrentWeapon!.Id, copy.Weaponry.CurrentWeapon!.Id);
            Assert.Equal((true, false), (copy.Weaponry.Kit!.IsShown, copy.Weaponry.CurrentWeapon.IsShown));
        }

        room.Players.Play(defender, 0.2, new PlayerInput());
        Assert.Equal((false, true), (defender.Weaponry.Kit!.IsShown, defender.Weaponry.CurrentWeapon!.IsShown));
        // The pistol was chosen last, so it is the one that the freed hands take up.
        Assert.True(defender.BodyAnim.IsInTakeState("G22"));

        // Runs during the play and not just after it, so hands that vanish for a moment are caught
        // too.
        void Look()
        {
            Assert.True(defender.FpsCameraHolder.Owner.Active, "The hands have vanished.");
            Assert.Equal((true, false), (defender.Weaponry.Kit!.IsShown, defender.Weaponry.CurrentWeapon!.IsShown));
            Assert.Equal(Animator.Hash("Action", "DefuseKit"), defender.BodyAnim.GetComingState(1)!.StateHash);
        }
    }

    /// <summary>Right over the bomb, one saw neither its wires nor the pliers: the words lay on them.</summary>
    [Fact]
    public void The_words_about_the_work_lie_where_the_bomb_is_not()
    {
        using var room = new BombRoom(2);
        PlayerController planter = room.Join(0, Team.Tr), defender = room.Join(1, Team.Ct);
        room.Plant(0, planter);
        room.Players.Place(planter, new Vector3(0, 0, 20), 0);
        room.Players.Place(defender, BombRoom.Site + new Vector3(0.8f, 0, 0), 0);
        room.Players.Play(defender, 0.5, new PlayerInput { Use = true });
        using World.Scope scope = defender.World.Enter();
        Transform eyes = new SceneObject("Camera").With(new MainCamera()).With(new Camera()).Transform;
        SceneObject canvas = new SceneObject("Canvas").With(new Canvas());
        ProgressView words = ProgressView.Add(canvas);
        // The bomb is put above the eyes, below them and above again; the third round shows that
        // the words also move back.
        foreach (float above in (ReadOnlySpan<float>)[0.3f, -0.3f, 0.3f])
        {
            eyes.SetPose(BombManager.Instance.BombPosition - new Vector3(0, above, 1), Quaternion.Identity);
            words.UpdateView(defender);
            Assert.True(words.IsVisible);
            // Position.Y grows upwards from the top edge, so its negative is the distance down.
            // With the bomb above, the words lie in the lower half, otherwise in the upper one.
            Assert.Equal(above > 0, -words.Rectangle.Position.Y > words.Rectangle.Parent!.Height / 2);
        }

        HitMarkerView hits = HitMarkerView.Add(canvas, AimView.Add(canvas));
        // A kill told during the defuse must not bring up its note, which would cover the work as
        // well.
        hits.KillNote.TellKill(defender.OwnerPlayer!, isHeadshot: false);
        hits.UpdateView(defender);
        Assert.False(hits.KillNote.IsVisible);
    }
}
