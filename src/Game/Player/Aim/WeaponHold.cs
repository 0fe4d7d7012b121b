using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>How one kind of weapon is held, relative to the chest (the bone Spine2).</summary>
/// <param name="SpineDirector">The chest of the first-person arms, relative to the eyes.</param>
/// <param name="CameraOffset">The first-person camera.</param>
/// <param name="DirectorOnStand">The weapon's direction while standing.</param>
/// <param name="DirectorOnCrouch">The same while crouched.</param>
/// <param name="Aslant">So many degrees to the left of that the barrel points. Who is aimed at sees the gun's side, where its end alone is no gun.</param>
public sealed record WeaponHold(PoseRecord SpineDirector, PoseRecord CameraOffset, PoseRecord DirectorOnStand, PoseRecord DirectorOnCrouch, float Aslant)
{
    /// <summary>The hold of a weapon family, as the characters' clips have it.</summary>
    public static WeaponHold Of(string family)
    {
        HoldsFile file = Assets.Load<HoldsFile>(HoldsFile.Path);
        HoldEntry director = Array.Find(file.WeaponDirector, e => e.Family == family)
            ?? throw new AssetException($"assets/{HoldsFile.Path} has no weapon family \"{family}\". It has: {string.Join(", ", file.WeaponDirector.Select(e => e.Family))}.");
        var hold = new PoseRecord(director.Position, director.Angles);
        return new WeaponHold(file.Spine.ToRecord(), file.Camera.ToRecord(), hold, hold, director.Aslant);
    }

    /// <summary>Made with the clips: places against the bone Spine2.</summary>
    [DataIn(HoldsFile.Path)]
    sealed record HoldsFile
    {
        public const string Path = "models/characters/holds.json";

        [NotEmpty]
        public required HoldEntry[] WeaponDirector { get; init; }

        public required PoseEntry Camera { get; init; }

        public required PoseEntry Spine { get; init; }
    }

    sealed record HoldEntry
    {
        public required string Family { get; init; }

        public required Vector3 Position { get; init; }

        public required Vector3 Angles { get; init; }

        public float Aslant { get; init; }
    }

    sealed record PoseEntry
    {
        public required Vector3 Position { get; init; }

        public required Vector3 Angles { get; init; }

        public PoseRecord ToRecord() => new(Position, Angles);
    }
}
