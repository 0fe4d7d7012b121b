/*
 * Keeps fallen bodies ready for each skin of one side. The constructor stores the characters and
 * the root and then populates the pool, for which LoadTemplates supplies a model by skin and
 * Create turns it into a body under the root. The bodies share one rig, one set of clips and one
 * set of parameters, so a change to any of these objects reaches them all.
 */
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>The bodies of one side, by skin.</summary>
public sealed class RagdollPool : KeyedObjectPool<string, RagdollController, Model, SkinnedMeshLodGroup>
{
    readonly PlayerCharacters characters;
    readonly SceneObject root;
    readonly RagdollRig rig = Assets.Load<RagdollRig>(RagdollRig.Path);
    readonly RagdollParameters parameters = Assets.Load<RagdollParameters>(RagdollParameters.Path);
    readonly Model clips = Assets.Load<Model>("models/characters/clips.glb");

    /// <param name="root">The pool's bodies lie under it.</param>
    public RagdollPool(PlayerCharacters characters, int countPerKey, SceneObject root)
    {
        ArgumentNullException.ThrowIfNull(characters);
        this.characters = characters;
        this.root = root;
        // Comes last because LoadTemplates reads the characters and Create the root.
        Populate(countPerKey);
    }

    public void RefreshLodGroups()
    {
        foreach (RagdollController body in GetAllItems())
            body.LodGroup.ApplyQualityLimit();
    }

    public override void ReturnToPool(RagdollController item)
    {
        // The pool takes the body back first; only then does the body clear up after itself.
        base.ReturnToPool(item);
        item.OnReturnToPool();
    }

    protected override Dictionary<string, Model> LoadTemplates() => CharacterKeys.LoadCharacterModels(characters);

    protected override PoolEntry Create(string key, Model template)
    {
        BipedMap map = PlayerTemplate.PlaceModel(template, $"Fallen {key}", Layers.Default, isDead: true);
        map.Owner.SetParent(root, PoseChange.KeepLocal);
        RagdollController body = map.Owner.Add(new RagdollController());
        body.Setup(rig, clips, parameters);
        // The LOD group is read after Setup and kept as the entry's data beside the body.
        return new PoolEntry(body, body.LodGroup);
    }

    protected override void SetUpTemplate(Model template)
    {
    }

    protected override void SetUpItem(RagdollController item, SkinnedMeshLodGroup itemData, Model template)
    {
    }
}
