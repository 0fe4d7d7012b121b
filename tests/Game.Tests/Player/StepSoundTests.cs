/*
 * Measures how loud a footstep is on client 0, whose sound goes into memory instead of a device. A
 * friend's step is measured while the listener lives and again after their body is destroyed, and
 * then an enemy's step.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player;

public sealed class StepSoundTests
{
    /// <summary>Enemies are much louder. Whoever watches a friend would look round for them at every step of another friend.</summary>
    [Fact]
    public void The_dead_hear_friends_as_the_living_do()
    {
        using var room = new PlayersInRoom(3);
        using var output = SoundOutput.OpenMemory();
        room[0].Audio.Output = output;
        PlayerController own = room.Join(0, Team.Tr);
        PlayerController friend = room.Join(1, Team.Tr);
        PlayerController enemy = room.Join(2, Team.Ct);
        room.RunUntil(() => room.Copy(0, friend) != null && room.Copy(0, enemy) != null);
        double alive = LoudnessOfSteps(friend);
        using (room[0].Enter())
            own.DestroyPlayer();
        room.RunUntil(() => room.Own(0) == null);
        // Half to double leaves room for variation between two steps, while an enemy has to lie
        // above that band.
        Assert.InRange(LoudnessOfSteps(friend), alive / 2, alive * 2);
        Assert.True(LoudnessOfSteps(enemy) > alive * 2);

        double LoudnessOfSteps(PlayerController player)
        {
            PlayerController copy = room.Copy(0, player)!;
            using (room[0].Enter())
            {
                // The copy is put at the origin first, so friend and enemy step at the same place.
                copy.Transform.Position = default;
                copy.Owner.Require<PlayerSoundController>().OnFootstepA();
            }

            double sum = 0;
            for (int frame = 0; frame < 20; frame++)
            {
                // World and sound advance together by a sixtieth of a second. The sum is not
                // divided by the number of samples, so results compare only because they cover the
                // same 20 frames.
                room.Run(1.0 / 60);
                foreach (short sample in output.Render(1f / 60))
                    sum += (double)sample * sample;
            }

            return Math.Sqrt(sum);
        }
    }
}
