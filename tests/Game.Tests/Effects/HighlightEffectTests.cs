/*
 * Checks when the outline around an enemy, a killer or a victim shows through what hides them, and
 * how it tells the victim's health. Each test joins players in a room of several worlds, waits
 * until the viewer's world has its copy of the other player, and places them by coordinates. The
 * highlight is then created inside the viewer's world, and the outline is read from the renderers
 * there, not from the player's own world. Some tests call LateUpdate by hand for a single result;
 * others let the room run, because time matters.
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

public class HighlightEffectTests
{
    /// <summary>With an enemy's red line on their back, friends were taken for targets.</summary>
    [Fact]
    public void A_friend_hides_the_line_of_an_enemy_behind_them()
    {
        using var room = new PlayersInRoom(3);
        room.Join(0, Team.Tr);
        PlayerController enemy = room.Join(1, Team.Ct), friend = room.Join(2, Team.Tr);
        room.RunUntil(() => room.Copy(0, enemy) != null && room.Copy(0, friend) != null);
        room.Place(enemy, new Vector3(0, 0, 12), 180);
        room.Place(friend, new Vector3(0, 0, 4), 0);
        room.Run(0.5);
        Outline? line = room.In(0, () =>
        {
            RelayNetwork.Client.LocalPlayer.SetTeam(Team.Tr);
            HighlightEffect highlight = new SceneObject("Eyes").With(new Camera()).Add(new HighlightEffect());
            highlight.Transform.Position = new Vector3(0, 1.6f, 0);
            OcclusionControl.Instance.SetCamera(highlight.Owner.Require<Camera>());
            // The camera has to be set before Decide, and Decide has to run before LateUpdate, as
            // no world step does it here. Seen from z = 0, the friend at 4 stands right before the
            // enemy at 12.
            OcclusionControl.Instance.Decide();
            highlight.LateUpdate(0);
            return room.Copy(0, enemy)!.CharacterLodGroup.CurrentRenderer!.Outline;
        });
        // Value throws if there is no outline, so the enemy must still have one, only not through
        // walls.
        Assert.False(line!.Value.IsThroughWalls);
    }

    /// <summary>One had died behind a post: a name stood on bare timber, as if the shot had come through it. On a step before their feet, their line was a pair of empty boots.</summary>
    [Theory]
    [InlineData(3f, true)]
    [InlineData(0.6f, false)]
    public void A_killer_is_seen_from_the_first_frame_through_what_hides_their_face_but_not_in_their_picture(float wall, bool isThrough)
    {
        using var room = new PlayersInRoom(2);
        PlayerController killer = room.Join(0, Team.Tr);
        room.Join(1, Team.Ct);
        room.Give(killer, WeaponId.AKR);
        // The figure is made from the viewer's copy, so the gun must have reached that copy first,
        // or the figure could have no gun parts to check.
        room.RunUntil(() => room.Copy(1, killer)?.Weaponry.HasWeapon(WeaponId.AKR) == true);
        room.Place(killer, new Vector3(0, 0, 6), 180);
        room.Run(0.3);
        StillFigure figure = room.In(1, () =>
        {
            // The box is centred on the ground, so its top is at the height given by wall. At 3 m
            // it covers the killer from eyes at 1.6 m. At 0.6 m, the line of sight to the feet
            // passes z = 4 at about 0.53 m, so only the lowest 0.1 m or so is hidden.
            new SceneObject("Wall") { Layer = Layers.Bullet }.With(new BoxCollider { Size = new Vector3(4, 2 * wall, 0.2f), IsTrigger = true }).Transform.Position = new Vector3(0, 0, 4);
            HighlightEffect highlight = new SceneObject("Eyes").With(new Camera()).Add(new HighlightEffect());
            highlight.Transform.Position = new Vector3(0, 1.6f, 0);
            OcclusionControl.Instance.SetCamera(highlight.Owner.Require<Camera>());
            return highlight.Killer = StillFigure.Of(room.Copy(1, killer)!);
        });
        room[1].Step(1 / 60f);
        Assert.All(Parts(), part => Assert.Equal(isThrough, part.Outline!.Value.IsThroughWalls));
        using (room[1].Enter())
            figure.Stand();
        // Read before the next step, so Stand itself must have ended the view through walls. The
        // step after it shows that the highlight doesn't bring it back.
        Assert.False(figure.Body!.Outline!.Value.IsThroughWalls);
        room[1].Step(1 / 60f);
        Assert.All(Parts(), static part => Assert.False(part.Outline!.Value.IsThroughWalls));

        IEnumerable<Renderer> Parts() => [figure.Body!, .. figure.Gun];
    }

    /// <summary>Many white flashes on one enemy didn't tell whether they were near their end.</summary>
    [Fact]
    public void The_line_around_a_victim_is_wider_and_more_golden_the_less_they_have_left()
    {
        using var room = new PlayersInRoom(2);
        room.Join(0, Team.Tr);
        PlayerController victim = room.Join(1, Team.Ct);
        room.RunUntil(() => room.Copy(0, victim) != null);
        room.Place(victim, new Vector3(0, 0, 12), 180);
        room.Run(0.5);
        HighlightEffect highlight = room.In(0, static () => new SceneObject("Eyes").With(new Camera()).Add(new HighlightEffect()));

        Outline[] lines = [.. new[] { 100, 60, 10 }.Select(LineWith)];
        Assert.Equal(Color.White, lines[0].Color);
        // Gold has less blue than white, so falling blue stands for a more golden line. The gap of
        // 30 asks for a difference that can be seen, not just a rounding step.
        Assert.True(lines[0].Color.B > lines[1].Color.B + 30 && lines[1].Color.B > lines[2].Color.B + 30);
        Assert.True(lines[0].Width < lines[1].Width && lines[1].Width < lines[2].Width);

        // The health is set on the viewer's copy before the victim is marked and the line updated,
        // so the outline belongs to this value. The room doesn't run in between.
        Outline LineWith(int health) => room.In(0, () =>
        {
            PlayerController seen = room.Copy(0, victim)!;
            seen.OwnerPlayer!.SetHealth(health);
            highlight.MarkVictim(victim.OwnerId);
            highlight.LateUpdate(0);
            return seen.CharacterLodGroup.CurrentRenderer!.Outline!.Value;
        });
    }

    /// <summary>Behind a hedge, nothing told where the victim had fallen, and the player took whoever stood beside it for somebody unhurt.</summary>
    [Fact]
    public void Whoever_falls_to_the_players_shot_has_a_line_for_a_moment_though_something_hides_them()
    {
        using var room = new PlayersInRoom(2);
        room.Join(0, Team.Tr);
        PlayerController victim = room.Join(1, Team.Ct);
        room.RunUntil(() => room.Copy(0, victim) != null);
        room.Place(victim, new Vector3(0, 0, -30), 0);   // behind the eyes, nobody is drawn either
        room.Run(0.5);
        RagdollController body = room.In(0, () =>
        {
            HighlightEffect highlight = new SceneObject("Eyes").With(new Camera()).Add(new HighlightEffect());
            OcclusionControl.Instance.SetCamera(highlight.Owner.Require<Camera>());
            var ct = ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/ct.json");
            // The pools must exist before Simulate takes a body from them. The victim's owner id
            // then ties the steps together: the body is spawned, marked and found again by it.
            RagdollManager.Instance.CreatePools(ct, ct, countPerKey: 1);
            var hit = new HitData { Direction = Vector3.UnitZ, WeaponId = WeaponId.AKR, Hits = [new HitboxHit(default, default, 60, 100, 100, BoneId.Spine2, false)] };
            RagdollManager.Instance.Simulate(new RagdollSpawnInfo(victim.OwnerId, Team.Ct, ct.Skins[0], room.Copy(0, victim)!.BipedMap!, default, IsOwnVictim: true), hit);
            highlight.MarkFallen(victim.OwnerId);
            return RagdollManager.Instance.GetActive(victim.OwnerId)!;
        });
        room.Run(0.2);
        Assert.True(body.Owner.ActiveInHierarchy && body.LodGroup.CurrentRenderer is { Enabled: true, Outline.IsThroughWalls: true });
        // The line must be there after 0.2 s, and the body gone by 0.8 s in all.
        room.Run(0.6);
        Assert.False(body.Owner.ActiveInHierarchy);   // it serves the next one
    }
}
