using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Bots;

public sealed class BotEyesTests
{
    /// <summary>An enemy passes 3 m behind the back. Nobody turns round to one who sneaks.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(0.4f, false)]
    public void Whoever_runs_behind_a_bot_is_heard(float pace, bool isHeard)
    {
        using var room = new PlayersInRoom(2);
        PlayerController own = room.Join(0, Team.Ct), enemy = room.Join(1, Team.Tr);
        room.RunUntil(() => room.Copy(0, enemy) != null);
        room.Place(own, default, 0);
        room.Place(enemy, new Vector3(-1.2f, 0, -3), 90);
        BotEyes eyes = room.In(0, static () => new BotEyes(Assets.Load<BotSkills>(BotSkills.Path).Best, new WorldRandom(1)));
        bool hasHeard = false;
        room.Play(enemy, 0.7, new PlayerInput { MoveY = pace }, () => hasHeard |= room.In(0, () =>
        {
            eyes.Update(own, 1 / 60f);
            return eyes.IsStartled(own, 5) || eyes.Enemy != null;
        }));
        Assert.Equal(isHeard, hasHeard);
    }

    /// <summary>Players fired at orange specks between leaves, and hit nobody. Whoever is shot at answers.</summary>
    [Theory]
    [InlineData(20, 0, false, true)]
    [InlineData(20, 1, false, false)]    // behind a hedge
    [InlineData(10, 1, false, true)]
    [InlineData(32, 0, false, false)]
    [InlineData(32, 0, true, true)]
    public void Nobody_fights_a_speck(float metres, float hedge, bool isFiring, bool isFought)
    {
        using var room = new PlayersInRoom(2);
        PlayerController own = room.Join(0, Team.Ct), enemy = room.Join(1, Team.Tr);
        room.RunUntil(() => room.Copy(0, enemy) != null);
        room.Give(enemy, WeaponId.AKR);
        room.Place(own, default, 0);
        room.Place(enemy, new Vector3(0, 0, metres), 180);
        BotEyes eyes = room.In(0, () =>
        {
            if (hedge > 0)
            {
                var bush = new SceneObject("Hedge") { Layer = Layers.Bullet };
                bush.Transform.Position = new Vector3(0, hedge / 2, metres - 1);
                bush.Add(new BoxCollider { Size = new Vector3(4, hedge, 0.5f) });
            }

            return new BotEyes(BotSkills.Of(1), new WorldRandom(1));
        });
        bool hasFought = false;
        room.Play(enemy, 1, new PlayerInput());   // a new gun has just been silent for as long as it is there
        room.Play(enemy, 1.5, new PlayerInput { Fire = isFiring }, () => hasFought |= room.In(0, () =>
        {
            eyes.Update(own, 1 / 60f);
            return eyes.Enemy != null;
        }));
        Assert.Equal(isFought, hasFought);
        Assert.NotNull(eyes.Clue);
    }

    /// <summary>Players lost half of their health to a sliver of orange behind a chimney. Whoever is fired at answers from anywhere.</summary>
    /// <param name="wall">Height of what the bot stands behind, in metres. It sees over it.</param>
    [Theory]
    [InlineData(0.6f, false, true)]
    [InlineData(1.45f, false, false)]
    [InlineData(1.45f, true, true)]
    public void Nobody_opens_fire_from_where_the_enemy_cant_see_them(float wall, bool isFiring, bool mayFire)
    {
        using var room = new PlayersInRoom(2);
        PlayerController own = room.Join(0, Team.Ct), enemy = room.Join(1, Team.Tr);
        room.RunUntil(() => room.Copy(0, enemy) != null);
        room.Give(enemy, WeaponId.AKR);
        room.Place(own, default, 0);
        room.Place(enemy, new Vector3(0, 0, 10), 180);
        BotEyes eyes = room.In(0, () =>
        {
            var cover = new SceneObject("Cover") { Layer = Layers.Bullet };
            cover.Transform.Position = new Vector3(0, wall / 2, 0.6f);
            cover.Add(new BoxCollider { Size = new Vector3(4, wall, 0.1f) });
            return new BotEyes(BotSkills.Of(1), new WorldRandom(1));
        });
        room.Play(enemy, 1, new PlayerInput());   // a new gun has just been silent for as long as it is there
        room.Play(enemy, 1, new PlayerInput { Fire = isFiring }, () => room.In(0, () =>
        {
            eyes.Update(own, 1 / 60f);
            return 0;
        }));
        Assert.NotNull(eyes.Enemy);
        Assert.Equal(mayFire, eyes.MayOpenFire);
    }

    /// <summary>Whoever came round a corner was dead before they could turn, and whoever looked elsewhere never learnt who killed them.</summary>
    /// <param name="angle">Where the enemy looks, in degrees. At 180 they face the bot.</param>
    [Theory]
    [InlineData(180, 0.6, false)]
    [InlineData(180, 1.4, true)]
    [InlineData(0, 1.4, false)]
    public void An_enemy_has_a_chance_once_they_have_seen_the_bot(float angle, double seconds, bool hadChance)
    {
        using var room = new PlayersInRoom(2);
        PlayerController own = room.Join(0, Team.Ct), enemy = room.Join(1, Team.Tr);
        room.RunUntil(() => room.Copy(0, enemy) != null);
        room.Place(own, default, 0);
        room.Place(enemy, new Vector3(0, 0, 10), angle);
        room.Run(0.5);
        BotEyes eyes = room.In(0, static () => new BotEyes(BotSkills.Of(1), new WorldRandom(1)));
        room.Play(enemy, seconds, new PlayerInput(), () => room.In(0, () =>
        {
            eyes.Update(own, 1 / 60f);
            return 0;
        }));
        Assert.NotNull(eyes.Enemy);
        Assert.Equal(hadChance, eyes.HadChance);
    }

    /// <summary>An enemy ran through a doorway, and the bot walked on as if it were blind.</summary>
    [Fact]
    public void Whoever_is_seen_for_a_moment_is_looked_for()
    {
        using var room = new PlayersInRoom(2);
        PlayerController own = room.Join(0, Team.Ct), enemy = room.Join(1, Team.Tr);
        room.RunUntil(() => room.Copy(0, enemy) != null);
        room.Place(own, default, 0);
        room.Place(enemy, new Vector3(0, 0, 12), 90);
        room.Run(0.5);
        BotEyes eyes = room.In(0, static () => new BotEyes(BotSkills.Of(0), new WorldRandom(1)));
        Look(0.2f);
        room.In(0, static () =>
        {
            var wall = new SceneObject("Wall") { Layer = Layers.Bullet };
            wall.Transform.Position = new Vector3(0, 1, 9);
            return wall.Add(new BoxCollider { Size = new Vector3(6, 4, 0.5f) });
        });
        room.Run(0.05);
        Look(1);
        Assert.Null(eyes.Enemy);
        Assert.True(eyes.IsAlert && eyes.Clue is { Z: > 11 }, $"It knows of somebody at {eyes.Clue}.");

        void Look(float seconds) => room.In(0, () =>
        {
            for (float time = 0; time < seconds; time += 1 / 60f)
                eyes.Update(own, 1 / 60f);
            return 0;
        });
    }

    /// <summary>With a post between them, two who stood face to face were surprised by each other again and again, and nobody fired.</summary>
    [Fact]
    public void Whoever_was_hidden_for_a_moment_surprises_nobody()
    {
        using var room = new PlayersInRoom(2);
        PlayerController own = room.Join(0, Team.Ct), enemy = room.Join(1, Team.Tr);
        room.RunUntil(() => room.Copy(0, enemy) != null);
        room.Place(own, default, 0);
        room.Place(enemy, new Vector3(0, 0, 5), 180);
        room.Run(0.5);
        BotEyes eyes = room.In(0, static () => new BotEyes(Assets.Load<BotSkills>(BotSkills.Path).Weakest, new WorldRandom(1)));
        Assert.False(Look(0.3f), "It has answered before it could.");
        Assert.True(Look(0.7f), "It sees nobody.");
        SceneObject post = room.In(0, static () =>
        {
            var post = new SceneObject("Post") { Layer = Layers.Bullet };
            post.Transform.Position = new Vector3(0, 1, 2.5f);
            post.Add(new BoxCollider { Size = new Vector3(1, 4, 0.5f) });
            return post;
        });
        room.Run(0.05);
        Assert.False(Look(0.4f), "It sees through a post.");
        post.World.Destroy(post);
        room.Run(0.05);
        Assert.True(Look(0.15f), "It is surprised again.");

        bool Look(float seconds) => room.In(0, () =>
        {
            for (float time = 0; time < seconds; time += 1 / 60f)
                eyes.Update(own, 1 / 60f);
            return eyes.Enemy != null;
        });
    }
}
