using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// A small mark in the side's colour above each friend in sight. In the shade, or before a wall in the enemies' colours, they were taken for one.
/// </summary>
public sealed class FriendMarksView : HudComponentView
{
    const int MostMarks = 9;

    /// <summary>Metres above the middle of the head.</summary>
    const float Above = 0.34f;

    /// <summary>Metres. Nearer, a friend needs none; it grows smaller up to the last distance, and is gone beyond the farthest.</summary>
    const float From = 3, SmallFrom = 25, Farthest = 70;

    const float MostSize = 22, LeastSize = 15;

    static readonly Icon Shape = new("M4 7L12 15L20 7", 4.5f), Rim = new("M4 7L12 15L20 7", 8);

    readonly (Image Rim, Image Mark)[] marks = new (Image, Image)[MostMarks];
    PlayerController? player;

    public static FriendMarksView Add(SceneObject canvas)
    {
        SceneObject root = canvas.AddElement("Friends", Rectangle.Fill());
        var view = new FriendMarksView();
        for (int i = 0; i < MostMarks; i++)
        {
            Image rim = root.AddImage("Friend", new Rectangle { Pivot = new(0.5f, 0) }, Rim, Colors.Night.WithAlpha(0.7f));
            view.marks[i] = (rim, rim.Owner.AddImage("Mark", Rectangle.Fill(), Shape));
            rim.Owner.Active = false;
        }

        return root.Add(view);
    }

    public override void SetPlayer(PlayerController? player) => this.player = player;

    public override void UpdateView(PlayerController player)
    {
    }

    /// <summary>When the camera has followed the player.</summary>
    public override void LateUpdate(float seconds)
    {
        int used = 0;
        if (MainCamera.Exists && player.Exists())
        {
            Camera camera = MainCamera.Instance.Require<Camera>();
            foreach (PlayerController friend in PlayerManager.Instance.RemotePlayers)
            {
                if (used < MostMarks && friend != player && friend.Team == player.Team && friend.Health > 0 && friend.Occlusion.IsSeen && Show(marks[used], friend, camera))
                    used++;
            }
        }

        for (int i = used; i < MostMarks; i++)
            marks[i].Rim.Owner.Active = false;
    }

    static bool Show((Image Rim, Image Mark) mark, PlayerController friend, Camera camera)
    {
        Vector3 seen = camera.WorldToViewport(friend.Aim.BipedMap.RequireBone(BoneId.Head).Position + new Vector3(0, Above, 0));
        if (seen is not { X: > 0 and < 1, Y: > 0 and < 1, Z: > From and < Farthest })
            return false;
        Rectangle place = mark.Rim.Rectangle;
        place.AnchorMin = place.AnchorMax = new(seen.X, seen.Y);
        place.SizeDelta = new(float.Lerp(MostSize, LeastSize, Math.Min(1, seen.Z / SmallFrom)));
        mark.Mark.Color = friend.Team.Colors().Light;
        mark.Rim.Owner.Active = true;
        return true;
    }
}
