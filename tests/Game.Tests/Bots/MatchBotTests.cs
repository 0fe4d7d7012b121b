using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Bots;

public sealed class MatchBotTests
{
    /// <summary>Players died by the first bullet at them, which nothing had announced. Then bots aimed far past whoever stood before them.</summary>
    [Theory]
    [InlineData(0, 2.5f, 0.56f)]
    [InlineData(1, 2.5f, 0.56f)]
    [InlineData(1, 20, 2.1f)]
    public void A_bots_gun_comes_up_beside_its_enemy(float strength, float metres, float most)
    {
        var hands = new BotHands(BotSkills.Of(strength), new WorldRandom(5));
        var sides = new HashSet<int>();
        for (int i = 0; i < 50; i++)
        {
            Vector2 miss = hands.MissAtFirst(metres);
            sides.Add(MathF.Sign(miss.Y));
            Assert.InRange(MathF.Tan(float.DegreesToRadians(MathF.Abs(miss.Y))) * metres, 0.41f, most);
        }

        Assert.Equal(2, sides.Count);
    }

    /// <summary>The gun hung metres behind whoever ran past, and fired there.</summary>
    [Theory]
    [InlineData(0, 5, WeaponId.M40)]
    [InlineData(1, 5, WeaponId.M40)]
    [InlineData(0, 12, WeaponId.AKR)]
    [InlineData(1, 4, WeaponId.AKR)]
    public void A_bot_fires_at_whoever_runs_past_and_not_beside_them(float strength, float metres, WeaponId weapon)
    {
        using var duel = new Duel(strength, weapon, new Vector3(-4, 0, metres), angle: 90);
        List<float> misses = duel.Fight(1.8, new PlayerInput { MoveY = 1 }, wasHitEnough: false);
        Assert.True(misses.Count > 0, "It never fires.");
        Assert.True(misses.Max() < 0.9f, $"It fires {misses.Max():0.0} m beside them.");
    }

    /// <summary>Bots fired two rounds and waited a second, so that nobody fell too soon: with a whole magazine they seemed to be afraid.</summary>
    [Theory]
    [InlineData(0, 8, WeaponId.P90)]
    [InlineData(1, 15, WeaponId.AKR)]
    public void A_bot_goes_on_firing_past_whoever_has_just_been_hit(float strength, float metres, WeaponId weapon)
    {
        const float halfBody = 0.25f;
        using var duel = new Duel(strength, weapon, new Vector3(0, 0, metres), angle: 180);
        List<float> misses = duel.Fight(3, new PlayerInput(), wasHitEnough: true);
        int shots = misses.Count, hits = misses.Count(static miss => miss < halfBody);
        Assert.True(shots >= 8, $"It fires {shots} times in 3 s.");
        Assert.Equal(0, hits);
    }

    /// <summary>Every third death came out of nowhere. Whoever is wounded and looks elsewhere hears bullets pass first.</summary>
    [Theory]
    [InlineData(0, 7, WeaponId.UMP45)]
    [InlineData(1, 15, WeaponId.AKR)]
    [InlineData(1, 6, WeaponId.G22)]
    public void A_bot_that_only_warns_fires_and_hits_nobody(float strength, float metres, WeaponId weapon)
    {
        const float arms = 0.45f;
        using var duel = new Duel(strength, weapon, new Vector3(0, 0, metres), angle: 0) { OnlyWarns = true };
        List<float> misses = duel.Fight(2.5, new PlayerInput(), wasHitEnough: false);
        Assert.True(misses.Count >= 3, $"It fires {misses.Count} times in 2.5 s.");
        Assert.True(misses.Min() > arms, $"It fires {misses.Min():0.00} m beside their middle.");
    }

    /// <summary>Whoever had held fire for a moment fired two bursts in one: whom they had spared until then fell at once.</summary>
    [Fact]
    public void A_burst_that_rested_is_followed_by_its_pause()
    {
        const float frame = 1 / 60f, longestBurst = 0.55f;
        const int framesOfRest = 60;
        using var duel = new Duel(1, WeaponId.AKR, new Vector3(0, 0, 12), angle: 180);
        int sinceFirstShot = 0, inFire = 0;
        bool hasCeased = false;
        duel.FightWithoutBullets(5, holdsFire: () => sinceFirstShot is > 3 and <= framesOfRest, fires =>
        {
            sinceFirstShot += sinceFirstShot > 0 || fires ? 1 : 0;
            hasCeased |= sinceFirstShot > framesOfRest + 1 && !fires;
            inFire += fires && !hasCeased ? 1 : 0;
        });
        Assert.True(hasCeased && inFire > 3, "It doesn't go on.");
        Assert.True(inFire * frame < longestBurst, $"It fires for {inFire * frame:0.00} s.");
    }
}
