using System.Collections.Immutable;
using Quorvane.Engine;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// Lets soldiers lower their weapons while nobody may fire, each in their own way: aiming in a row, they looked like dolls. Only others see it,
/// so every client does it by itself.
/// </summary>
public sealed class RestController : Controller, WeaponChangeListener
{
    /// <summary>Of the animator of whole characters; arms have none.</summary>
    const int Layer = 2;

    const float SecondsDown = 0.6f, SecondsUp = 0.2f;

    static readonly int Nothing = Animator.Hash("Empty");

    /// <summary>With the family of the weapon before them, the names of the layer's states.</summary>
    static readonly ImmutableArray<string> Poses = ["_low", "_port", "_upright"];

    BodyAnimController bodyAnim = null!;
    PlayerOcclusionController occlusion = null!;
    string weapon = "";
    string family = "";
    bool isResting;

    /// <summary>How far the weapon is lowered, from 0 to 1. So much less do spine and chest aim.</summary>
    public float Share
    {
        get
        {
            if (IsFps)
                return 0;
            Animator animator = bodyAnim.Animator;
            float before = animator.CurrentState(Layer).Hash == Nothing ? 0 : 1;
            if (!animator.IsInTransition(Layer))
                return before;
            float after = animator.NextState(Layer).Hash == Nothing ? 0 : 1;
            float progress = animator.Transition(Layer).Progress;
            return float.Lerp(before, after, progress * progress * (3 - (2 * progress)));
        }
    }

    public override void SetUpController()
    {
        base.SetUpController();
        bodyAnim = this.GetRequiredComponent<BodyAnimController>();
        occlusion = this.GetRequiredComponent<PlayerOcclusionController>();
    }

    public override void SetBipedMap(BipedMap map)
    {
        base.SetBipedMap(map);
        isResting = false;
    }

    public void OnWeaponChanged(WeaponController weapon)
    {
        this.weapon = weapon.Name;
        family = weapon.Id.HoldFamilyOf();
    }

    public override void LateFrameTick()
    {
        if (IsFps || !occlusion.IsVisible)
            return;
        bool mayRest = PlayerManager.Instance.AreWeaponsLowered && bodyAnim.StandsStill && bodyAnim.IsInLowDetailState(weapon);
        if (mayRest == isResting)
            return;
        isResting = mayRest;

        // The bomb and the kit have no such pose: who holds them stands as they are.
        int player = OwnerPlayer.ActorNumber;
        if (mayRest)
            bodyAnim.Animator.CrossFade(Animator.Hash(family, Poses[player % Poses.Length]), SecondsDown, Layer, offset: player * 0.37f % 1);
        else
            bodyAnim.Animator.CrossFade(Nothing, SecondsUp, Layer);
    }
}
