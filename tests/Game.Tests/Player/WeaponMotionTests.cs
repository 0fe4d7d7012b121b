/*
 * Checks which animator states the hands pass through when a weapon is taken, fired, reloaded,
 * aimed or planted. The tests give orders to the BodyAnimController of a MovingPlayer, step it
 * frame by frame, and translate the state of animator layer 1 into a motion name with MotionOf.
 * Orders build on the state the previous ones left, so their sequence within a test matters.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player;

/// <summary>What hands do with weapons, in the names of the animator's states.</summary>
public sealed class WeaponMotionTests
{
    /// <summary>
    /// MotionOf can name just these. A state missing here comes out as "?", so a new motion has to
    /// be added before a test can expect it.
    /// </summary>
    static readonly string[] Motions = ["Empty", "Idle", "Take", "Shoot", "Reload", "Inspect", "Aim", "Action", "Finish"];

    [Theory]
    [InlineData(ViewMode.TPS)]
    [InlineData(ViewMode.FPS)]
    public void Hands_show_what_is_done_with_each_kind_of_weapon(ViewMode view)
    {
        using var player = new MovingPlayer();
        if (view == ViewMode.FPS)
            player.Controller.SwitchToFirstPerson();
        player.Step(default);
        BodyAnimController hands = player.Controller.BodyAnim;

        Assert.Equal("Take Idle", Take(WeaponId.SM1014));
        // With this weapon Reload ends in Action and waits there. InsertRound stays in Action, and
        // FinishReload leads back to Idle. The second Reload is broken off by a shot, which must
        // not return to the reload.
        Assert.Equal("Reload Action", Watch(0.7f, hands.Reload));
        Assert.Equal("Action", Watch(0.6f, hands.InsertRound));
        Assert.Equal("Finish Idle", Watch(1.5f, hands.FinishReload));
        Assert.Equal("Reload Action", Watch(0.7f, hands.Reload));
        Assert.Equal("Shoot Idle", Watch(1, hands.Shoot));

        Take(WeaponId.AWM);
        Assert.Equal("Shoot Action Idle", Watch(2, hands.Shoot));

        Take(WeaponId.M4);
        hands.SetAiming(true);
        Assert.Equal("Aim", Watch(1, hands.StartAiming));
        Assert.Equal("Reload", Watch(1, hands.Reload));
        // Aiming ends during the reload, so the hands must come to rest in Idle and not in Aim.
        // The empty order just watches what is already running.
        hands.SetAiming(false);
        Assert.Equal("Reload Idle", Watch(2, () => { }));
        hands.SetAiming(true);
        Assert.Equal("Aim", Watch(1, hands.StartAiming));
        Assert.Equal("Idle", Watch(1, hands.CancelAiming));

        Take(WeaponId.KnifeKarambit);
        // The variant decides which state the same Shoot order plays: 0 gives Shoot, 1 gives
        // Action.
        hands.SetAttackVariant(0);
        Assert.Equal("Shoot Idle", Watch(1, hands.Shoot));
        hands.SetAttackVariant(1);
        Assert.Equal("Action Idle", Watch(1, hands.Shoot));

        Take(WeaponId.Bomb);
        Assert.Equal("Action", Watch(3, hands.PlantBomb));

        string Take(WeaponId weapon) => Watch(1.5f, () => hands.PlayTake((int)weapon));

        // Which states the weapon layer goes through, from the frame after the order.
        string Watch(float seconds, Action order)
        {
            // The order is given once, then a name is noted when it differs from the last one.
            // Frames showing Take, Take, Idle give "Take Idle", so the expected strings hold the
            // sequence but no durations.
            order();
            var seen = new List<string>();
            for (float time = 0; time < seconds; time += 1 / 60f)
            {
                player.Step(default);
                string motion = MotionOf(hands);
                if (seen.Count == 0 || seen[^1] != motion)
                    seen.Add(motion);
            }

            return string.Join(' ', seen);
        }
    }

    [Fact]
    public void A_shot_through_the_sight_moves_the_weapon()
    {
        using var player = new MovingPlayer();
        BodyAnimController hands = player.Controller.BodyAnim;
        hands.PlayTake((int)WeaponId.M4);
        player.Hold(1.5f, default);
        hands.SetAiming(true);
        hands.StartAiming();
        player.Hold(1, default);
        Transform hand = player.Controller.BipedMap!.RequireBone(BoneId.RightHand);
        float before = hand.Position.Z;
        hands.SetRecoil(1);
        player.Step(default);
        // The recoil must show in the very next frame, as a move of the hand bone towards -Z.
        Assert.InRange(before - hand.Position.Z, 0.01f, 0.05f);
    }

    [Fact]
    public void Another_view_goes_on_in_the_middle_of_a_reload_and_another_life_begins_with_empty_hands()
    {
        using var player = new MovingPlayer();
        BodyAnimController hands = player.Controller.BodyAnim;
        hands.PlayTake((int)WeaponId.M4);
        player.Hold(1.5f, default);
        hands.Reload();
        player.Hold(1, default);
        // The share of the reload already played has to survive the change of view. The tolerance
        // of 0.02 covers the one frame stepped in between.
        float share = hands.GetLiveLayerState(1).NormalizedTime;

        player.Controller.SwitchToFirstPerson();
        player.Step(default);
        Assert.Equal("Reload", MotionOf(hands));
        Assert.Equal(share, hands.GetLiveLayerState(1).NormalizedTime, 0.02f);
        // Two more seconds let the reload run out, so that the shot starts from rest.
        player.Hold(2, default);
        hands.Shoot();
        player.Step(default);
        Assert.Equal("Shoot", MotionOf(hands));

        // Going back to the pool and being initialized again is how the same controller starts
        // another life. Whatever the animator was doing must not come along.
        player.Controller.OnReturnToPool();
        player.Controller.Initialize(Team.Ct);
        player.Step(default);
        Assert.Equal("Empty", MotionOf(hands));
    }

    [Fact]
    public void Who_takes_another_weapon_does_not_do_with_it_what_the_last_one_was_asked_to_do()
    {
        using var player = new MovingPlayer();
        BodyAnimController hands = player.Controller.BodyAnim;
        hands.Shoot();   // with nothing in hand
        player.Hold(0.5f, default);
        // If the shot asked for with empty hands were still pending, it would break into the
        // taking of the M4.
        hands.PlayTake((int)WeaponId.M4);
        player.Hold(0.1f, default);
        Assert.Equal("Take", MotionOf(hands));
    }

    static string MotionOf(BodyAnimController hands)
    {
        Animator animator = hands.Animator;
        // During a blend the state being entered counts, so a new motion is reported from the
        // first frame of its transition.
        int state = animator.IsInTransition(1) ? animator.NextState(1).Hash : animator.CurrentState(1).Hash;
        foreach (string motion in Motions)
        {
            // A state may carry the motion's name alone or one combined with a weapon's name, so
            // both hashes are tried.
            if (state == Animator.Hash(motion) || Enum.GetNames<WeaponId>().Any(weapon => state == Animator.Hash(motion, weapon)))
                return motion;
        }

        return "?";
    }
}
