using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Effects;

/// <summary>
/// Stays with somebody: whoever has fallen sees how the fight goes on, with their killer in it. The camera goes on from where it is, and after them as on a
/// lead. Only when something hides them for a while, it is behind their shoulder at once.
/// </summary>
public sealed class ShoulderView : Component
{
    /// <summary>Above the feet, in metres: of the shoulders, and of what stands in the middle of the picture.</summary>
    const float Shoulders = 1.55f, Middle = 1.2f;

    /// <summary>From the shoulders to the camera, in metres.</summary>
    const float Nearest = 2.4f, Farthest = 3.4f, Up = 0.45f;

    /// <summary>Where they are a chest or a speck, in metres.</summary>
    const float TooNear = 1.7f, TooFar = 14;

    /// <summary>With less of the way free, their hood would fill the picture.</summary>
    const float LeastRoom = 0.6f, WholeWay = 0.95f;

    const float LongestUnseen = 0.3f, HalfOfBody = 0.5f;

    /// <summary>Of the picture, as a part of its width.</summary>
    const float Edge = 0.2f;

    /// <summary>How fast it turns to them, goes after them and out of their way, and widens its view again, as parts of the way in a second.</summary>
    const float Turning = 7, Following = 4, Retreating = 9;

    /// <summary>Others who are nearer to the camera than this are left out, in metres.</summary>
    const float ClearAround = 1;

    Transform pivot = null!;
    Camera eye = null!;
    float unseen;

    /// <summary>They may have run round a corner since they fired, or up to the camera. Nobody waits for them then.</summary>
    bool isNew;

    /// <summary>From behind somebody to where the camera may stand, in degrees, the best ones first: beside them, one sees past their back.</summary>
    static ReadOnlySpan<float> Turns => [-20, 20, -50, 50, -90, 90, 150, -150];

    /// <summary>The same from where it stands: a corner may come between.</summary>
    static ReadOnlySpan<float> Sidesteps => [0, 25, -25, 50, -50];

    public override void OnCreated()
    {
        pivot = new SceneObject("ShoulderPivot").Transform;
        eye = this.GetRequiredComponent<Camera>();
    }

    /// <summary>When they fall, it stays with their body, and with somebody else once that has gone: nothing but ground was left to look at.</summary>
    /// <param name="id">Their actor number. When they have fallen, the object may serve somebody else.</param>
    /// <param name="findNext">Whom to look at then, if anybody lives.</param>
    /// <param name="isWanted">False as soon as there is something else to be seen.</param>
    public IEnumerator<Wait> Follow(PlayerController player, int id, Func<PlayerController?> findNext, Func<bool> isWanted)
    {
        ArgumentNullException.ThrowIfNull(player);
        ArgumentNullException.ThrowIfNull(findNext);
        ArgumentNullException.ThrowIfNull(isWanted);
        return Steps();

        IEnumerator<Wait> Steps()
        {
            pivot.SetPose(Transform.Position, Transform.Rotation);
            Owner.SetParent(pivot.Owner, PoseChange.ResetLocal);
            OcclusionControl.Instance.KeepClear(ClearAround, player.Owner);
            isNew = true;
            try
            {
                while (isWanted())
                {
                    eye.FieldOfView = float.Lerp(eye.FieldOfView, MainCamera.FieldOfView, PartOf(Following));
                    if (player.Exists() && player.OwnerId == id && player.Health > 0)
                        GoAfter(player.Transform.Position, player.Transform.Angles.Y, Middle);
                    else if (RagdollManager.Instance.GetActive(id) is { } fallen)
                    {
                        OcclusionControl.Instance.KeepClear(ClearAround);   // it left their body out, which lies before where they stood
                        GoAfter(fallen.Biped.RequireBone(BoneId.Hip).Position, pivot.Angles.Y, 0);
                    }
                    else if (findNext() is { } next)
                    {
                        (player, id, isNew) = (next, next.OwnerId, true);
                        OcclusionControl.Instance.KeepClear(ClearAround, player.Owner);
                        GoAfter(player.Transform.Position, player.Transform.Angles.Y, Middle);
                    }

                    yield return Wait.Frame;
                }
            }
            finally
            {
                eye.FieldOfView = MainCamera.FieldOfView;
                if (OcclusionControl.IsCreated)
                    OcclusionControl.Instance.KeepClear(0);
            }
        }
    }

    /// <param name="middle">Of what is looked at, above the feet, in metres.</param>
    void GoAfter(Vector3 feet, float yaw, float middle)
    {
        Vector3 shoulders = feet + new Vector3(0, Shoulders, 0), way = pivot.Position - shoulders;
        float distance = (way with { Y = 0 }).Length();
        bool isLost = distance > TooFar || (isNew && distance < TooNear) || !CameraRoom.Sees(World, pivot.Position, shoulders, HalfOfBody);
        unseen = isLost ? unseen + World.Clock.FrameTime : 0;
        Vector3 target = feet + new Vector3(0, middle, 0);
        if (isLost && (isNew || unseen > LongestUnseen))
        {
            Vector3 behind = FindPlace(shoulders, yaw + 180, Turns, Nearest).Place;
            pivot.SetPose(behind, Rotations.Look(target - behind, Vector3.UnitY));
            unseen = 0;
        }
        else
        {
            var (place, room) = FindPlace(shoulders, float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)), Sidesteps, Math.Clamp(distance, Nearest, Farthest));
            if (room >= LeastRoom)
                pivot.Position = Vector3.Lerp(pivot.Position, place, PartOf(distance < Nearest ? Retreating : Following));
            bool isAside = isNew && eye.WorldToViewport(target) is not { X: > Edge and < 1 - Edge, Z: > 0 };
            pivot.Rotation = Quaternion.Slerp(pivot.Rotation, Rotations.Look(target - pivot.Position, Vector3.UnitY), isAside ? 1 : PartOf(Turning));
        }

        isNew = false;
    }

    /// <param name="yaw">From them to the camera, in degrees.</param>
    /// <param name="turns">From there, the best ones first.</param>
    /// <returns>The first place to which all of the way is free, or the one to which most of it is; and how much.</returns>
    (Vector3 Place, float Room) FindPlace(Vector3 shoulders, float yaw, ReadOnlySpan<float> turns, float distance)
    {
        (Vector3 Place, float Room) best = (shoulders, 0);
        foreach (float turn in turns)
        {
            Vector3 way = Vector3.Transform(new Vector3(0, Up, distance), Rotations.FromAngles(0, yaw + turn));
            float length = way.Length(), room = CameraRoom.FreeWay(World, shoulders, way / length, length) / length;
            if (room > best.Room + 0.1f)
                best = (shoulders + (way * room), room);
            if (room > WholeWay)
                break;
        }

        return best;
    }

    float PartOf(float speed) => Math.Min(1, World.Clock.FrameTime * speed);
}
