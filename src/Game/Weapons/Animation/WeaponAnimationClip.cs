using System.Text;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Weapons;

/// <summary>What a weapon does while its carrier's hands are in one state of their animator.</summary>
/// <param name="SourceState">The hands' state, by its hash.</param>
/// <param name="State">The clip of the weapon's own parts, by its hash.</param>
/// <param name="Seconds">How long it takes.</param>
/// <param name="IsRest">Nothing moves in it.</param>
public sealed record WeaponAnimationClip(int SourceState, int State, float Seconds, bool IsRest, AnimationEventMarker[] Events, AnimationPartToggle[] PartToggles)
{
    public const string RestClip = "idle";
    const string TakeClip = "take";

    /// <summary>The states of the hands' animator begin with these and end with the weapon's name; the clips are named so.</summary>
    static readonly System.Collections.Immutable.ImmutableArray<(string State, string Clip)> Actions =
    [
        ("Idle", RestClip), ("Take", TakeClip), ("Shoot", "fire"), ("Reload", "reload"), ("Inspect", "inspect"), ("Action", "action"), ("Finish", "finish"), ("Aim", "aim"),
    ];

    /// <summary>Everything that hands can do with a weapon.</summary>
    /// <param name="hands">The model with the clips of the hands, whose notes tell when something sounds.</param>
    /// <param name="weapon">The weapon's model. Where it has no clip of its own, its parts rest.</param>
    public static WeaponAnimationClip[] Of(WeaponId id, Model hands, Model weapon)
    {
        var clips = new List<WeaponAnimationClip>();
        foreach (var (state, clip) in Actions)
        {
            string name = $"{id.HoldFamilyOf()}_{clip}";
            if (!hands.Clips.TryGetValue(name, out AnimationClip? found))
                continue;
            HandlingNotes notes = found.Notes == null ? new HandlingNotes() : DataFile.Parse<HandlingNotes>(Encoding.UTF8.GetBytes(found.Notes), $"{hands.Name}, {name}");
            clips.Add(new WeaponAnimationClip(
                Animator.Hash(state, id.ToString()),
                Animator.Hash(clip != TakeClip && weapon.Clips.ContainsKey(clip) ? clip : RestClip),
                found.Seconds,
                clip == RestClip,
                [.. notes.Events.Select(e => new AnimationEventMarker(e.Value, e.Key)).OrderBy(e => e.Time)],
                [
                    .. notes.MagazineAway.Select(span => new AnimationPartToggle(WeaponPart.Magazine1, span[0], span[1], PartToggleAction.Disable)),
                    .. notes.RoundInHand.Select(span => new AnimationPartToggle(WeaponPart.Cartridge1, span[0], span[1], PartToggleAction.Enable)),
                ]));
        }

        return [.. clips];
    }
}

/// <summary>A sound of a clip.</summary>
/// <param name="Time">Share of the clip.</param>
public readonly record struct AnimationEventMarker(float Time, ReloadAnimationEvent EventType);

/// <summary>Shows or hides a part of the weapon for some of a clip, both ends included.</summary>
public readonly record struct AnimationPartToggle(WeaponPart Part, float StartTime, float EndTime, PartToggleAction Action);

public enum PartToggleAction
{
    Enable = 0,
    Disable = 1,
}
