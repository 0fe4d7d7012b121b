using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Menu;

/// <summary>A soldier who doesn't fight but stands there with a weapon: in the menu's world, and in pictures.</summary>
public sealed class StandingSoldier : Component
{
    const int Body = 0, Hands = 1;
    const int FinestTier = 3;

    /// <summary>What the weapon's own parts do while hands change its magazine.</summary>
    static readonly int Reload = Animator.Hash("reload");

    static readonly int Rest = Animator.Hash("idle");

    static readonly int NoHands = Animator.Hash("Empty");

    Animator body = null!;
    SkinnedMeshRenderer skin = null!;
    SceneObject? weapon;
    Animator? parts;
    string family = "";
    int reloads;

    /// <param name="model">A file of <c>assets/models/characters</c>.</param>
    public static string PathOf(string model) => $"models/characters/{model}.glb";

    /// <summary>Whether somebody with this weapon can stand so; see <see cref="Play"/>.</summary>
    public static bool Knows(WeaponId weapon, string clip)
    {
        string name = $"{weapon.HoldFamilyOf()}_{clip}";
        return Assets.Load<Model>(PathOf("menu")).Clips.ContainsKey(name) || Assets.Load<Model>(PathOf("clips")).Clips.ContainsKey(name);
    }

    /// <summary>Somebody with empty hands: give them a weapon, then say how they stand.</summary>
    public static StandingSoldier Place(string model, SceneObject? parent = null)
    {
        SceneObject item = Assets.Load<Model>(PathOf(model)).Place(model, parent);
        item.Add(new ContactShadow { GroundLayers = (int)Layers.BulletMask });
        CharacterFace.AddTo(item);
        return item.Add(new StandingSoldier
        {
            body = item.Add(new Animator { Asset = Assets.Load<AnimatorAsset>("data/animators/menu-soldier.json") }),
            skin = item.GetBelow<SkinnedMeshRenderer>(includeInactive: true)!,
        });
    }

    /// <summary>Somebody at their place, with their weapon, as the data say.</summary>
    public static StandingSoldier Place(MenuPersonData person, SceneObject? parent = null)
    {
        StandingSoldier soldier = Place(person.Model, parent);
        soldier.Transform.SetPose(person.At, Rotations.FromAngles(0, person.Yaw));
        soldier.Hold(person.Weapon, person.SkinId);
        soldier.Play(person.Clip, person.Legs, seconds: 0);
        return soldier;
    }

    /// <summary>Reads the large files of somebody of whom nothing is left open, on any thread, so that placing them takes no time.</summary>
    public static void Read(MenuSoldier soldier)
    {
        Assets.Load<Model>(PathOf(soldier.Model!));
        Assets.Load<Model>($"models/weapons/{soldier.Weapon}.glb");
        Assets.Load<AnimatorAsset>("data/animators/menu-soldier.json");
        if (SkinFile.Load().ById.TryGetValue(soldier.Skin, out SkinDefinition? skin))
            Assets.Load<Picture>(skin.TexturePath);
        else
            WeaponResources.LoadDefaultMaterial(FinestTier);
    }

    /// <summary>A weapon by itself, as finely as it is seen in the own hands.</summary>
    /// <param name="id">Which one.</param>
    /// <param name="skinId">0 for the plain weapon.</param>
    /// <param name="parent">Where it hangs.</param>
    public static SceneObject PlaceWeapon(WeaponId id, int skinId, SceneObject? parent = null)
    {
        SceneObject made = Assets.Load<Model>($"models/weapons/{id}.glb").Place("Weapon", parent);
        SkinDefinition? look = SkinFile.Load().ById.GetValueOrDefault(skinId);
        SetMaterial(made, look == null
            ? WeaponResources.LoadDefaultMaterial(FinestTier)
            : new Material { Name = look.Name, Texture = look.LoadTexture(FinestTier), CoversColors = true });
        return made;
    }

    /// <summary>Takes the place of what the soldier holds.</summary>
    /// <param name="id">What the soldier holds from now on.</param>
    /// <param name="skinId">0 for the plain weapon.</param>
    public void Hold(WeaponId id, int skinId = 0)
    {
        World.Destroy(weapon);
        family = id.HoldFamilyOf();
        reloads = Animator.Hash(family, "_reload");
        weapon = PlaceWeapon(id, skinId, Owner.FindBelow("WeaponSocket"));
        Model model = Assets.Load<Model>($"models/weapons/{id}.glb");
        parts = model.Clips.Count > 0 ? weapon.Add(new Animator { Asset = AnimatorAsset.OfClips(model) }) : null;
    }

    /// <summary>
    /// How the soldier stands: "upright", "low" and "port" for all weapons but bomb and kit, or what hands do with this kind of weapon,
    /// such as "idle" and "reload". Whoever has nothing to reload looks at their weapon instead.
    /// </summary>
    /// <param name="clip">The clip's name without the family of the weapon.</param>
    /// <param name="legs">What the legs do if the clip moves only the hands.</param>
    /// <param name="seconds">How long the change takes.</param>
    public void Play(string clip, string legs = "idle", float seconds = 0.3f)
    {
        if (body.CrossFade(Animator.Hash(family, "_" + clip), seconds, Body))
        {
            body.CrossFade(NoHands, seconds, Hands);
            return;
        }

        if (!body.CrossFade(Animator.Hash(family, "_" + clip), seconds, Hands) && !body.CrossFade(Animator.Hash(family, "_inspect"), seconds, Hands))
            throw new ArgumentException($"Nobody can do \"{clip}\" with a weapon of the family {family}.", nameof(clip));
        body.CrossFade(Animator.Hash(legs), seconds, Body);
    }

    /// <summary>Makes the soldier and their weapon of glass: somebody who isn't there yet.</summary>
    /// <param name="density">How well they are seen, up to 1.</param>
    public void BecomeGlass(float density)
    {
        var glass = new Material { Name = "Glass", Shading = Shading.Glass, Tint = Color.Hex(0xFFFFFF, density) };
        skin.Material = glass;
        if (weapon != null)
            SetMaterial(weapon, glass);
    }

    public override void Update(float seconds)
    {
        if (parts == null)
            return;
        AnimatorStateInfo hands = body.CurrentState(Hands);
        if (hands.Hash == reloads)
            parts.Play(Reload, time: Math.Min(hands.Time, 1));
        else
            parts.Play(Rest);
    }

    static void SetMaterial(SceneObject weapon, Material? material)
    {
        foreach (MeshRenderer part in weapon.GetAllBelow<MeshRenderer>(includeInactive: true))
            part.Material = material;
    }
}
