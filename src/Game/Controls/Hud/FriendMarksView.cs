using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// A small mark in the side's colour above each friend in sight. In the shade, or before a wall in the enemies' colours, they were taken for one. None lies
/// over an enemy, beside the crosshair, or where somebody has just fallen to the player.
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

    /// <summary>Where the enemies in sight are, in canvas units from the picture's lower left corner.</summary>
    readonly List<Area> enemies = [];
    PlayerController? player;

    internal KillSpot? LastKill { get; set; }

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
        if (player.Exists())
        {
            FindEnemies(player.Team);
            foreach (PlayerController friend in PlayerManager.Instance.RemotePlayers)
            {
                if (used < MostMarks && friend != player && friend.Team == player.Team && friend.Health > 0 && friend.Occlusion.IsSeen && Show(marks[used], friend))
                    used++;
            }
        }

        for (int i = used; i < MostMarks; i++)
            marks[i].Rim.Owner.Active = false;
    }

    void FindEnemies(Team own)
    {
        enemies.Clear();
        Vector2 picture = Rectangle.Size;
        foreach (PlayerController enemy in PlayerManager.Instance.RemotePlayers)
        {
            if (enemy.Team != own && InPicture.TryFindBody(enemy, picture, out Area body))
                enemies.Add(body);
        }
    }

    bool Show((Image Rim, Image Mark) mark, PlayerController friend)
    {
        Vector3 top = friend.Aim.BipedMap.RequireBone(BoneId.Head).Position + new Vector3(0, Above, 0);
        if (!InPicture.TryFind(top, out Vector2 seen, out float ahead) || !InPicture.Holds(seen) || ahead is < From or > Farthest
            || InPicture.IsAtCrosshair(seen, Rectangle.Size) || LastKill?.Covers(seen, Rectangle.Size) == true)
            return false;
        float size = float.Lerp(MostSize, LeastSize, Math.Min(1, ahead / SmallFrom));
        Vector2 place = seen * Rectangle.Size;
        foreach (Area enemy in enemies)
        {
            if (place.X > enemy.X - (size / 2) && place.X < enemy.Right + (size / 2) && place.Y > enemy.Y - size && place.Y < enemy.Top)
                return false;
        }

        mark.Rim.Rectangle.StandAt(seen);
        mark.Rim.Rectangle.SizeDelta = new(size);
        mark.Mark.Color = friend.Team.Colors().Light;
        mark.Rim.Owner.Active = true;
        return true;
    }
}
