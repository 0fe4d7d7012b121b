using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Effects;

/// <summary>Looks on over somebody's shoulder: whoever has fallen sees how the fight goes on, with their killer in it.</summary>
public sealed class ShoulderView : Component
{
    /// <summary>Of the shoulders above the feet, and from there to the camera, in metres.</summary>
    const float Height = 1.55f, Back = 2.7f, Up = 0.35f, Aside = 0.75f;

    /// <summary>Degrees.</summary>
    const float Down = 12;

    /// <summary>With less of the way free, it stays where it was and looks after them: their hood would fill the picture.</summary>
    const float LeastRoom = 0.55f;

    /// <summary>How fast it turns after them, and goes to its place, as parts of the way in a second.</summary>
    const float Turning = 7, Following = 14;

    /// <summary>Others who are nearer to the camera than this are left out, in metres.</summary>
    const float ClearAround = 1;

    Transform pivot = null!;

    public override void OnCreated() => pivot = new SceneObject("ShoulderPivot").Transform;

    /// <summary>When they fall, it looks at them from where it is.</summary>
    /// <param name="id">Their actor number. When they have fallen, the object may serve somebody else.</param>
    /// <param name="isWanted">False as soon as there is something else to be seen.</param>
    public IEnumerator<Wait> Follow(PlayerController player, int id, Func<bool> isWanted)
    {
        ArgumentNullException.ThrowIfNull(player);
        ArgumentNullException.ThrowIfNull(isWanted);
        return Steps();

        IEnumerator<Wait> Steps()
        {
            yield return Wait.Frame;   // the frame that takes their picture shows nothing else
            if (!isWanted())
                yield break;
            float yaw = player.Transform.Angles.Y;
            bool isFirst = true;
            pivot.SetPose(Transform.Position, Transform.Rotation);
            Owner.SetParent(pivot.Owner, PoseChange.ResetLocal);
            OcclusionControl.Instance.KeepClear(ClearAround, player.Owner);
            try
            {
                for (; isWanted(); isFirst = false)
                {
                    if (player.Exists() && player.OwnerId == id && player.Health > 0)
                        LookOver(player.Transform, ref yaw, isFirst);
                    else if (RagdollManager.Instance.GetActive(id) is { } fallen)
                        LookAt(fallen.Biped.RequireBone(BoneId.Hip).Position, isFirst);
                    yield return Wait.Frame;
                }
            }
            finally
            {
                if (OcclusionControl.IsCreated)
                    OcclusionControl.Instance.KeepClear(0);
            }
        }
    }

    void LookOver(Transform player, ref float yaw, bool isFirst)
    {
        yaw = Rotations.BlendDegrees(yaw, player.Angles.Y, Math.Min(1, World.Clock.FrameTime * Turning));
        Quaternion look = Rotations.FromAngles(0, yaw);
        Vector3 shoulders = player.Position + new Vector3(0, Height, 0), way = Vector3.Transform(new Vector3(Aside, Up, -Back), look);
        float length = way.Length(), room = CameraRoom.FreeWay(World, shoulders, way / length, length) / length;
        if (room < LeastRoom && !isFirst)
        {
            LookAt(shoulders, isFirst);
            return;
        }

        float share = isFirst ? 1 : Math.Min(1, World.Clock.FrameTime * Following);
        pivot.SetPose(Vector3.Lerp(pivot.Position, shoulders + (way * room), share), Quaternion.Slerp(pivot.Rotation, look * Rotations.FromAngles(Down, 0), share));
    }

    void LookAt(Vector3 fallen, bool isFirst)
    {
        Quaternion look = Rotations.Look(fallen - pivot.Position, Vector3.UnitY);
        pivot.Rotation = isFirst ? look : Quaternion.Slerp(pivot.Rotation, look, Math.Min(1, World.Clock.FrameTime * Turning));
    }
}
