/*
 * Checks how BotPace holds back the hits of bots so that a victim has time to answer. The first
 * test simulates a fight frame by frame: each shooter asks MayHit, notes its own hit at once, and
 * learns of the others' hits only after a delay.
 */
using Quorvane.Zandrove.Bots;
using Xunit;

namespace Quorvane.Zandrove.Tests.Bots;

public sealed class BotPaceTests
{
    /// <summary>Two who fired at once killed within a quarter of a second, and the player had seen nobody.</summary>
    /// <param name="hitsPerSecond">Of each, as long as they fire: nobody misses.</param>
    /// <param name="late">Seconds after which the room has told everybody of a hit.</param>
    [Theory]
    [InlineData(1, 10, 24, 0.1f)]
    [InlineData(2, 10, 24, 0.1f)]
    [InlineData(3, 10, 24, 0.05f)]
    [InlineData(2, 12, 20, 0.1f)]
    public void Nobody_falls_before_they_can_answer(int shooters, int hitsPerSecond, int damage, float late)
    {
        const int victim = 7, frameRate = 60;
        // Spreads the values evenly up to 1: two shooters get 0.5 and 1.
        BotPace[] paces = [.. Enumerable.Range(0, shooters).Select(number => new BotPace((number + 1f) / shooters))];
        double[] next = new double[shooters];
        var news = new Queue<(double Time, int Shooter)>();
        int health = 100;
        double time = 0;
        for (; health > 0 && time < 5; time += 1.0 / frameRate)
        {
            for (; news.TryPeek(out var hit) && time - hit.Time >= late; news.Dequeue())
                Array.ForEach(paces, pace => NoteUnlessOwn(pace, hit.Shooter));
            for (int i = 0; i < shooters; i++)
            {
                // True only if the shot comes as soon as the weapon is ready. Whoever was held
                // back for a frame or more no longer counts as firing.
                bool isFiring = time - next[i] < 0.01;
                if (time < next[i] || !paces[i].MayHit(victim, isFiring, time))
                    continue;
                next[i] = time + (1.0 / hitsPerSecond);
                news.Enqueue((time, i));
                paces[i].Note(victim, damage, time);
                health -= damage;
            }
        }

        // Five hits kill in each case. One shooter with ten hits a second would need only 0.4 s if
        // nothing held it back.
        Assert.InRange(time, 1.05, 2.8);

        void NoteUnlessOwn(BotPace pace, int shooter)
        {
            // The shooter has noted this hit already and would count it twice.
            if (pace != paces[shooter])
                pace.Note(victim, damage, time);
        }
    }

    [Fact]
    public void The_next_life_begins_unhurt()
    {
        var pace = new BotPace(0.5f);
        pace.Note(1, 90, 0);
        // The damage blocks further hits on victim 1 only, until Forget clears it.
        Assert.False(pace.MayHit(1, isFiring: true, 0.1));
        Assert.True(pace.MayHit(2, isFiring: true, 0.1));
        pace.Forget(1);
        Assert.True(pace.MayHit(1, isFiring: false, 0.1));
    }
}
