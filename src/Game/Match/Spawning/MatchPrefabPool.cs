using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match.Spawning;

/// <summary>Where all networked objects of a match come from: players from their own pools, the rest from the general one.</summary>
public sealed class MatchPrefabPool : NetworkObjectPool
{
    readonly HashSet<string> playerIds = [.. PlayerManager.Instance.AllPlayerIds];

    /// <summary>Bodies are characters, of which the relay lets each player have one. A second one would take the health of the first when it goes.</summary>
    public override bool Accepts(RelayObject created) => playerIds.Contains(created.Template) ? created.IsCharacter : base.Accepts(created);

    public override SceneObject? Instantiate(string key, Vector3 position, Quaternion rotation) =>
        playerIds.Contains(key) ? PlayerManager.Instance.GetFromPool(key, position, rotation) : base.Instantiate(key, position, rotation);

    public override void Destroy(SceneObject item)
    {
        if (playerIds.Contains(item.Name))
            PlayerManager.Instance.ReturnToPool(item);
        else
            base.Destroy(item);
    }
}
