using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// Shows what a player's stream does to them, without a network: the state goes through its bytes into local copies, which
/// play it back like other clients.
/// </summary>
public sealed class TestPlayerSync : Component
{
    readonly NetWriter writer = new();
    double lastSend;

    public required PlayerController Source { get; init; }

    public required CharacterPlayer[] Replicas { get; init; }

    /// <summary>Updates a second.</summary>
    public int Rate { get; set; } = 10;

    /// <summary>They stand where the player stands, and must not push them away.</summary>
    public override void Start()
    {
        foreach (CharacterPlayer replica in Replicas)
            replica.Require<CharacterMover>().Enabled = false;
    }

    public override void Update(float seconds)
    {
        if (World.Clock.Time - lastSend <= 1.0 / Rate)
            return;
        lastSend = World.Clock.Time;
        writer.Clear();
        Source.BuildSnapshot().Serialize(writer);
        if (!NetRecord.TryRead(writer.Written, out PlayerSnapshot? snapshot))
            throw new InvalidOperationException($"{Source} has written a state that can't be read.");
        foreach (CharacterPlayer replica in Replicas)
            replica.AddSnapshot(snapshot);
    }
}
