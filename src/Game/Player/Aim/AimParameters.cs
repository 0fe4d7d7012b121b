using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>How players look about: <c>assets/data/player/aim.json</c>. Angles in degrees, times in seconds, lengths in metres.</summary>
[DataIn(AimParameters.Path)]
public sealed record AimParameters
{
    public const string Path = "data/player/aim.json";

    [Between(-90, 0)]
    public required float MinElevation { get; init; }

    [Between(0, 90)]
    public required float MaxElevation { get; init; }

    /// <summary>The eyes of a player who stands, above the middle between the feet.</summary>
    public required Vector3 StandCameraPosition { get; init; }

    public required Vector3 CrouchCameraPosition { get; init; }

    /// <summary>Height of the eyes while standing up and crouching down, from 0 to 1.</summary>
    public required CurveParameter StandUpCurve { get; init; }

    public required CurveParameter CrouchDownCurve { get; init; }

    /// <summary>How quickly the eyes follow the feet over steps: at 25 they are at their height a tenth of a second after the last one.</summary>
    [Above(0)]
    public required float StepFollowRate { get; init; }

    /// <summary>From the hold of one weapon to that of the next.</summary>
    public required Curve TranslationCurve { get; init; }

    [Above(0)]
    public required float TranslationDuration { get; init; }

    /// <summary>How far the chest turns away from the legs.</summary>
    [Between(0, 180)]
    public required float HeadPitchLimit { get; init; }

    [Between(0, 180)]
    public required float HeadYawLimit { get; init; }

    /// <summary>Added to the head's direction: the cheek goes to the weapon.</summary>
    public Vector3 HeadAngleOffsets { get; init; }

    /// <summary>So far the chest of somebody who runs leans the way they go, and turns against the hips with each step.</summary>
    [Between(0, 30)]
    public float RunLean { get; init; }

    [Between(0, 30)]
    public float RunTwist { get; init; }

    /// <summary>Of the arms and the weapon in them, up and down with each step of a run.</summary>
    [Between(0, 0.1)]
    public float RunBob { get; init; }

    /// <summary>So far a gun points to the ground that nobody has used for a while.</summary>
    [Between(0, 60)]
    public float CarryAngle { get; init; }

    /// <summary>So far the chest of somebody who is hit jerks away from the shot, and three times as far the head if that is hit.</summary>
    [Between(0, 30)]
    public float Flinch { get; init; }

    /// <summary>So far the shoulder goes back on whose side the bullet came, or the head goes to the other side.</summary>
    [Between(0, 45)]
    public float FlinchTwist { get; init; }

    /// <summary>So far the arms swing aside, with the weapon in them.</summary>
    [Between(0, 45)]
    public float FlinchArms { get; init; }

    /// <summary>How much of the chest's jerk the arms don't share.</summary>
    [Between(0, 1)]
    public float FlinchHold { get; init; }

    /// <summary>So far thigh and shin of a leg that is hit fold.</summary>
    [Between(0, 45)]
    public float FlinchKnee { get; init; }

    /// <summary>So far the hips are pushed away by a hit, in metres.</summary>
    [Between(0, 0.2)]
    public float Stagger { get; init; }

    [Above(0)]
    public required float FlinchDuration { get; init; }

    /// <summary>So much lower are the hips of somebody who fights, and of somebody who has little health left. In metres.</summary>
    [Between(0, 0.2)]
    public float FightDepth { get; init; }

    [Between(0, 0.2)]
    public float HurtDepth { get; init; }

    /// <summary>So far behind their feet are the hips of somebody who fights, in metres, and so far do they lean over their gun, in degrees.</summary>
    [Between(0, 0.2)]
    public float FightBack { get; init; }

    [Between(0, 30)]
    public float FightLean { get; init; }

    /// <summary>So much farther apart are the feet of somebody who stands and fights, in metres.</summary>
    [Between(0, 0.3)]
    public float FightSpread { get; init; }

    /// <summary>How far the hips of somebody who fights sway to both sides, in metres, and how often in a second.</summary>
    [Between(0, 0.1)]
    public float Sway { get; init; }

    [Between(0, 3)]
    public float SwayRate { get; init; }

    /// <summary>So far the chest of somebody who has little health left is bent forward, and to the side on which they were hit.</summary>
    [Between(0, 30)]
    public float HurtBend { get; init; }

    [Between(0, 30)]
    public float HurtLean { get; init; }

    /// <summary>What the shot of a rifle does: it throws the chest back, the right shoulder behind the left one, and the gun up.</summary>
    [Between(0, 20)]
    public float KickBack { get; init; }

    [Between(0, 20)]
    public float KickTwist { get; init; }

    [Between(0, 20)]
    public float KickUp { get; init; }

    /// <summary>The hold of empty hands.</summary>
    public required string EmptyHandsFamily { get; init; }
}
