/*
 * Checks three kinds of records that describe a player to others: aim samples gathered between
 * updates, animator layers blended between two snapshots, and health kept in player properties.
 * The first two work on plain objects; the last needs a relay world with one client, whose scope
 * must be entered before the network is used.
 */
using Quorvane.Relay;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player;

public sealed class PlayerRecordTests
{
    [Theory]
    [InlineData(60)]
    [InlineData(144)]
    [InlineData(500)]
    public void Updates_hold_the_whole_turn_at_every_frame_rate(int frameRate)
    {
        const float update = 1 / 15f;
        var samples = new AimSampleBuffer();
        // Cuts fractions off: at 144 frames a second 9.6 becomes 9. The yaw equals the frame's
        // index, so a lost part of the turn shows in the last value.
        int frames = (int)(update * frameRate);
        for (int i = 0; i < frames; i++)
            samples.Add(i / (float)frameRate, 0, i);
        samples.AddLast(update, 0, frames);

        Assert.Equal(0, samples.Times[0]);
        Assert.Equal(frames, samples.Yaws[^1]);
        // Samples may be thinned out at high frame rates, but gaps must stay within 0.02 s.
        for (int i = 1; i < samples.Count; i++)
            Assert.InRange(samples.Times[i] - samples.Times[i - 1], 0, 0.02f);
    }

    [Theory]
    [InlineData(10.02f, "Walk", 0.3f)]     // before the change the old state runs on
    [InlineData(10.06f, "Jump", 0.2f)]     // after it the new one, from where it began
    [InlineData(10.1f, "Jump", 0.6f)]
    public void A_layer_changes_its_state_when_the_owners_did(float time, string state, float place)
    {
        var walk = new AnimatorLayerState { SampleTime = 10, StateHash = 1, NormalizedTime = 0.1f, StateRate = 10 };
        var jump = new AnimatorLayerState { SampleTime = 10.1f, StateHash = 2, NormalizedTime = 0.6f, StateRate = 10, StateEnteredTime = 10.04f };
        var result = new AnimatorLayerState();
        // At 10.02 the walk has gone on from 0.1 by 0.02 s at rate 10, to 0.3. At 10.06 the jump,
        // entered at 10.04, is 0.02 s old and stands at 0.2.
        BodyAnimInterpolator.BlendLayer(walk, jump, (time - 10) / 0.1f, result);
        Assert.Equal(state == "Walk" ? 1 : 2, result.StateHash);
        Assert.Equal(place, result.NormalizedTime, 0.001f);
    }

    [Fact]
    public void Listeners_hear_of_a_players_health_and_of_his_death()
    {
        using var worlds = new RelayWorlds(1);
        using var scope = worlds[0].Enter();
        var listener = new Listener();
        RelayNetworkExtension.Listeners.Add(listener);
        RelayPlayer player = RelayNetwork.Client.LocalPlayer;
        // A player whose health was never set counts as dead, which is why the first value also
        // announces a change of `.dead`.
        Assert.True(player.IsDead());
        player.SetHealth(30);
        player.SetHealth(30);
        player.SetHealth(-5);
        // The repeated 30 is not announced, and -5 arrives as 0.
        Assert.Equal([".health 30", ".dead False", ".health 0", ".dead True"], listener.Heard);
    }

    sealed class Listener : IRelayCallbacks
    {
        public List<string> Heard { get; } = [];

        public void OnPlayerPropertiesChanged(RelayPlayer player, PropertyTable changes) =>
            Heard.AddRange(changes.Select(c => $"{c.Key} {c.Value}"));
    }
}
