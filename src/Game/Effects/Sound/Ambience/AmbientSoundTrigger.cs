using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>Whoever carries it hears the zones that they walk into.</summary>
public sealed class AmbientSoundTrigger : Component
{
    /// <summary>Gives a player's body a listener as large as the body.</summary>
    public static AmbientSoundTrigger Create(CharacterMover body)
    {
        ArgumentNullException.ThrowIfNull(body);
        var item = new SceneObject("AmbientSoundTrigger", body.Owner) { Layer = Layers.ZoneListener };
        item.Add(new CapsuleCollider { Radius = body.Radius, Height = body.Height, Center = body.Center });
        item.Add(new RigidBody { IsKinematic = true, UsesGravity = false });
        return item.Add(new AmbientSoundTrigger());
    }
}
