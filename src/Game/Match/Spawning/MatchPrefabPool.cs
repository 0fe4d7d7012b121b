using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match.Spawning;

/// <summary>Where all networked objects of a match come from: players from their own pools, the rest from the general one.</summary>
public sealed class MatchPrefabPool : NetworkObjectPool
{
    readonly HashSet<string> playerIds = [.. PlayerManager.Instance.AllPlayerIds];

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
