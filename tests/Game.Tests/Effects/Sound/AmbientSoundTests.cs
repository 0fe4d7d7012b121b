/*
 * Walks a listener through a zone of two overlapping boxes and checks after each stop whether the
 * zone is active.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Effects;
using Xunit;

namespace Quorvane.Zandrove.Tests.Effects.Sound;

public class AmbientSoundTests
{
    [Fact]
    public void A_zone_sounds_while_the_player_is_in_any_of_its_boxes()
    {
        using var test = new TestWorld();
        Layers.SetUp(test.World.Physics);
        // Along X the boxes reach from -2 to 2 and from 1 to 5, so they share 1 to 2.
        LevelBounds[] boxes = [new() { Centre = new Vector3(0, 1, 0), Size = new Vector3(4) }, new() { Centre = new Vector3(3, 1, 0), Size = new Vector3(4) }];
        var ambience = new AmbienceEntry { Type = nameof(AmbientType.LevelDefault), Zones = [new AmbienceZoneEntry { Type = nameof(AmbientType.Birds), Boxes = boxes }] };
        var holder = new SceneObject("Ambience");
        holder.Add(new AmbientSound { Ambience = ambience });
        AmbientSoundZone zone = Assert.Single(holder.GetAllBelow<AmbientSoundZone>());

        var body = new SceneObject("Body");
        AmbientSoundTrigger listener = AmbientSoundTrigger.Create(body.Add(new CharacterMover()));
        // From 1.5 to 4 the listener leaves the first box but stays in the second, which must not
        // silence the zone. The last stop enters both at once.
        foreach (var (x, isHeard) in new[] { (-6f, false), (-1, true), (1.5f, true), (4, true), (8, false), (1.5f, true) })
        {
            body.Transform.Position = new Vector3(x, 0, 0);
            test.Step(4);
            Assert.Equal((x, isHeard), (x, zone.IsActive));
        }

        // The body still stands at 1.5, inside both boxes, so switching off the listener is what
        // has to end the sound.
        listener.Owner.Active = false;   // out of the player's own eyes
        test.Step(4);
        Assert.False(zone.IsActive);
    }
}
