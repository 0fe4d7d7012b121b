/*
 * Tests the still figure that StillFigure.Of makes from a killer's copy in another player's world,
 * and the portrait view found for it. Players join a room, and RunUntil waits until the viewer's
 * world has the copies a test needs. The figure is then made inside that world, the killer moves
 * on, and the figure is examined in the same world's scope. Throughout, room.Copy(i, player) is
 * the player as world i has them, while room.Place and room.Play act on the killer's own
 * controller.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Effects;

public sealed class KillerPortraitTests
{
    /// <summary>
    /// Killers ran on behind a wall, and one looked at their name on it, or at somebody else who stepped below it. In their pictures, guns of those who stood
    /// beside them hung in the air.
    /// </summary>
    [Fact]
    public void A_killer_stays_as_they_fired_until_they_are_pictured_alone()
    {
        using var room = new PlayersInRoom(3);
        PlayerController killer = room.Join(0, Team.Tr), other = room.Join(1, Team.Tr);
        room.Join(2, Team.Ct);
        room.Give(killer, WeaponId.AKR);
        room.Give(other, WeaponId.P90);
        // The figure is made from the third player's copy, so both guns must have reached that
        // world first; otherwise the search for the AKR further down would find nothing.
        room.RunUntil(() => room.Copy(2, killer)?.Weaponry.HasWeapon(WeaponId.AKR) == true && room.Copy(2, other)?.Weaponry.HasWeapon(WeaponId.P90) == true);

        room.Place(killer, new Vector3(0, 0, 6), 180);
        room.Place(other, new Vector3(1.5f, 0, 6), 180);
        room.Run(0.3);

        StillFigure figure;
        PlayerController model;
        using (room[2].Enter())
        {
            Camera eyes = new SceneObject("Eyes").Add(new Camera());
            eyes.Transform.Position = new Vector3(0, 1.6f, 0);
            OcclusionControl.Instance.SetCamera(eyes);
            model = room.Copy(2, killer)!;
            figure = StillFigure.Of(model);
        }

        // The killer moves one unit aside only after the figure was made, so that figure and live
        // copy stand at different places.
        room.Run(0.2);
        room.Place(killer, new Vector3(1, 0, 6), 180);
        room.Run(0.3);
        using World.Scope scope = room[2].Enter();
        // While the figure stands in for the killer, their live copy is hidden, but the player
        // beside them still shows.
        Assert.Equal((false, true), (model.Occlusion.IsVisible, room.Copy(2, other)!.Occlusion.IsVisible));
        Assert.True(figure.Body!.Enabled && figure.Gun.All(static piece => piece.Enabled), "Nobody stands where they fired.");
        // Height is left out, as the centre of a body lies above the floor. The limit of 0.5 is
        // half of the way the killer moved, so a figure that had followed them to x 1 would fail.
        Assert.InRange(Vector3.Distance(new Vector3(0, 0, 6), figure.Body.Bounds.Centre with { Y = 0 }), 0, 0.5f);

        figure.Stand();
        // Visibility is decided again at once, without a step of the world, so the checks below
        // see the state that follows from Stand.
        OcclusionControl.Instance.Decide();
        Renderer[] parts = [.. figure.Owner.GetAllBelow<Renderer>().Where(static part => part.Enabled)];
        Assert.Contains(parts, static part => part.Owner.Name == nameof(WeaponId.AKR));
        Assert.InRange(figure.Height, 1.3f, 1.8f);
        Bounds stood = figure.Body!.Bounds;
        // Moving the live copy five units must leave the figure's bounds exactly as they were,
        // which shows that its pose no longer hangs on the copy.
        model.Transform.Position += new Vector3(5, 0, 0);
        Assert.Equal(stood, figure.Body.Bounds);

        // They have the gun at their cheek, and before the face for whoever looks from the wrong side.
        PortraitView view = PortraitView.Find(room[2], figure.Transform.Position, figure.Transform.Forward, figure.Height, figure.SeenPartOfFace);
        Assert.True(figure.SeenPartOfFace(view.Eye) > 0.7f, $"From {view.Eye}, the gun hides the face.");
        // An eye three units behind the head sees nothing of the face, so the measure does tell a
        // good side from a bad one.
        Assert.Equal(0, figure.SeenPartOfFace(figure.Transform.Position + new Vector3(0, figure.Height, 0) - (figure.Transform.Forward * 3)));

        // From Stand on, the neighbour is hidden too, which leaves the killer alone in the
        // picture.
        Assert.Equal((false, false), (model.Occlusion.IsVisible, room.Copy(2, other)!.Occlusion.IsVisible));
        // Destroying the figure is what brings the neighbour back; three steps, 0.05 seconds in
        // all, must be enough for it.
        room[2].Destroy(figure.Owner);
        for (int i = 0; i < 3; i++)
            room[2].Step(1 / 60f);
        Assert.True(room.Copy(2, other)!.Occlusion.IsVisible, $"Who stood beside the killer is a ghost at {room.Copy(2, other)!.Transform.Position}.");
    }

    /// <summary>It followed the gun with which they ran on unseen, and began in the air beside them; or they had already put that gun away.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_line_of_the_deadly_shot_begins_at_the_gun_that_one_sees(bool changesWeapon)
    {
        using var room = new PlayersInRoom(2);
        PlayerController killer = room.Join(0, Team.Tr), victim = room.Join(1, Team.Ct, ViewMode.FPS);
        room.RunUntil(() => room.Copy(1, killer) != null && room.Copy(0, victim) != null);
        room.Place(killer, new Vector3(0, 0, 12), 180);
        room.Place(victim, default, 0);
        room.Give(killer, WeaponId.AWM);
        room.Play(killer, 2, new PlayerInput());
        room.Play(killer, 0.01, new PlayerInput { Aim = true });
        room.Play(killer, 0.5, new PlayerInput());
        StillFigure? figure = null;
        PlayerController model = room.Copy(1, killer)!;
        using (room[1].Enter())
        {
            room[1].Drawing.Resize(1280, 720);
            Camera eyes = new SceneObject("Eyes").With(new MainCamera()).Add(new Camera());
            eyes.Transform.Position = new Vector3(0, 1.6f, 0);
            OcclusionControl.Instance.SetCamera(eyes);
            BulletTraceEmitter.Instance.Initialize(eyes);
            // The figure is made at the moment the victim learns of the hit, before the killer has
            // run far or changed weapons.
            victim.HitController.HitReceived += _ => figure = StillFigure.Of(model);
        }

        room.LookAt(killer, room.Copy(0, victim)!.BipedMap!.RequireBone(BoneId.Spine2).Position);
        room.Play(killer, 0.01, new PlayerInput { Fire = true });
        var flight = new PlayerInput { MoveX = 1, SelectSlot = changesWeapon ? WeaponIds.KnifeSlot : PlayerInput.NoSlot };
        // Waits at most 30 times 0.01 seconds for the hit to arrive, with the killer already
        // running. The 0.3 seconds after that carry the live gun well away from the still one.
        for (int i = 0; i < 30 && figure == null; i++)
            room.Play(killer, 0.01, flight);
        room.Play(killer, 0.3, flight);

        using World.Scope scope = room[1].Enter();
        Transform gun = figure!.Gun.First(static part => part.Owner.Name == nameof(WeaponId.AWM)).Transform;
        Transform muzzle = model.Weaponry.Weapons.First(static weapon => weapon.Id == WeaponId.AWM).Map.MuzzlePoint!.Transform;
        // Carries the muzzle's place within the live gun over to the still gun, which gives the
        // pixel where the line ought to begin.
        Vector2 seen = EmitterTests.Pixels(Vector3.Transform(muzzle.LocalPosition, gun.Matrix));
        // The two muzzles must lie more than 20 pixels apart, or the limit of 3 pixels at the end
        // could not tell which of them the line began at.
        Assert.True(Vector2.Distance(seen, EmitterTests.Pixels(muzzle.Position)) > 20, "They still stand there.");
        Assert.Equal(changesWeapon, model.Weaponry.CurrentWeapon?.Id != WeaponId.AWM);
        // The live muzzle is passed on purpose: with kills set, the line has to begin at the still
        // gun all the same.
        BulletTraceEmitter.Instance.Emit(muzzle.Position, new Vector3(0, 1.2f, 0), BulletTraceType.SniperRifle, Team.Tr, isThirdPerson: true, collimatorView: false, muzzle, kills: true);
        Assert.InRange(Vector2.Distance(seen, EmitterTests.EndOfLine(atGun: true)!.Value.Place), 0, 3);
    }

    /// <summary>They crouched as they had fired, or squatted in one and the same way after each death, with a pistol's muzzle in their beard.</summary>
    [Theory]
    [InlineData(WeaponId.AKR)]
    [InlineData(WeaponId.P90)]
    [InlineData(WeaponId.AWM)]
    [InlineData(WeaponId.G22)]
    public void Whoever_crouched_stands_upright_in_their_picture_each_time_in_another_way(WeaponId weapon)
    {
        using var room = new PlayersInRoom(2);
        PlayerController killer = room.Join(0, Team.Tr);
        room.Join(1, Team.Ct);
        room.Give(killer, weapon);
        room.RunUntil(() => room.Copy(1, killer)?.Weaponry.CurrentWeapon?.Id == weapon);
        room.Place(killer, default, 0);
        room.Play(killer, 0.6, new PlayerInput { Crouch = true });
        // Directions of the guns in the earlier figures, each compared with the next one.
        var held = new List<Vector3>();
        for (int death = 0; death < 3; death++)
        {
            StillFigure figure = room.In(1, () => StillFigure.Of(room.Copy(1, killer)!));
            room.Run(0.1);
            using World.Scope scope = room[1].Enter();
            figure.Stand();
            Assert.InRange(figure.Height, 1.4f, 1.6f);
            Transform gun = figure.Gun.First(part => part.Owner.Name == weapon.ToString()).Transform;
            PortraitView view = PortraitView.Find(room[1], figure.Transform.Position, figure.Transform.Forward, figure.Height, figure.SeenPartOfFace);
            Assert.True(figure.SeenPartOfFace(view.Eye) > 0.7f, $"After death {death}, the weapon hides the face.");
            // Both directions have length 1, so a distance of 0.4 means an angle of about 23
            // degrees. After the first death the list is empty and the check passes.
            Assert.All(held, other => Assert.True(Vector3.Distance(other, gun.Forward) > 0.4f, $"The weapon points along {other} twice."));
            held.Add(gun.Forward);
            room[1].Destroy(figure.Owner);
            // Raises the viewer's death count while their world is still entered, so each of the
            // three figures is made at a different count.
            RelayNetwork.Client.LocalPlayer.AddDeath();
        }
    }

    /// <summary>Who had fired as they ran hung there in the middle of a step, with crossed legs and a foot in the air.</summary>
    [Fact]
    public void A_killer_who_ran_is_held_still_on_both_feet()
    {
        const float ankle = 0.095f;   // above the sole
        using var room = new PlayersInRoom(2);
        PlayerController killer = room.Join(0, Team.Tr);
        room.Join(1, Team.Ct);
        room.RunUntil(() => room.Copy(1, killer) != null);
        // Each round lasts 0.37 seconds, so figures are made 0.3, 0.67, 1.04 seconds into the run
        // and so on, at different points of a stride. Odd rounds run diagonally, even ones
        // straight ahead.
        for (int part = 0; part < 6; part++)
        {
            room.Play(killer, 0.3, new PlayerInput { MoveX = part % 2, MoveY = 1 });
            StillFigure figure = room.In(1, () => StillFigure.Of(room.Copy(1, killer)!));
            room.Play(killer, 0.07, new PlayerInput { MoveX = part % 2, MoveY = 1 });
            using World.Scope scope = room[1].Enter();
            // Measured from the figure's own root, each foot bone must lie between 0.065 and 0.125
            // high; a foot lifted in mid-step would be above that.
            foreach (Transform foot in figure.Body!.Bones!.Where(static bone => bone.Owner.Name.EndsWith("Foot", StringComparison.Ordinal)))
                Assert.InRange(foot.Position.Y - figure.Transform.Position.Y, ankle - 0.03f, ankle + 0.03f);
            room[1].Destroy(figure.Owner);
        }
    }

    /// <summary>Whoever had shot somebody in the back was pictured from behind: a player whom one doesn't see isn't turned.</summary>
    [Fact]
    public void A_killer_who_was_not_in_sight_shows_their_face()
    {
        using var room = new PlayersInRoom(2);
        PlayerController killer = room.Join(0, Team.Tr);
        room.Join(1, Team.Ct);
        room.RunUntil(() => room.Copy(1, killer) != null);
        PlayerController model = room.Copy(1, killer)!;
        var behind = new Vector3(0, 0, -15);
        room.Place(killer, behind, 180);
        room.In(1, () =>
        {
            Camera eyes = new SceneObject("Eyes").Add(new Camera());
            OcclusionControl.Instance.SetCamera(eyes);
            return eyes;
        });
        room.Run(0.1);
        // The killer turns from 180 to 0, towards the viewer, only once they are behind the camera
        // and hidden, which is when their copy isn't turned.
        room.Place(killer, behind, 0);
        Assert.False(model.Occlusion.IsVisible);

        StillFigure figure = room.In(1, () =>
        {
            var shown = StillFigure.Of(model);
            OcclusionControl.Instance.Decide();   // deaths come early in a frame
            return shown;
        });
        room.Run(0.2);
        using World.Scope scope = room[1].Enter();
        // A forward Z above 0.9 allows about 26 degrees off the heading 0 at which the killer was
        // last placed; a figure left at 180 would give about -1.
        Assert.True(figure.Transform.Forward.Z > 0.9f, $"They look along {figure.Transform.Forward}.");
    }
}
