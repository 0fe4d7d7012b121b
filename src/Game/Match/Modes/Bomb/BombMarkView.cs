using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// The bomb's sign above the place where it lies: nobody took the small box on the ground for what the round is about. It tells no more than the radar. While
/// the bomb ticks, both sides find it by that through walls, as attackers do when it has fallen; defenders have to see it then.
/// </summary>
public sealed class BombMarkView : HudComponentView
{
    const float Size = 34, Picture = 23;

    /// <summary>Metres.</summary>
    const float Above = 0.5f;

    Image plate = null!;
    Image picture = null!;
    CanvasGroup group = null!;
    PlayerController? player;

    /// <summary>Where it ticks.</summary>
    public Vector3? Planted { get; set; }

    public static BombMarkView Add(SceneObject canvas)
    {
        SceneObject root = canvas.AddElement("Bomb on the ground", Rectangle.Fill());
        Image plate = root.AddImage("Mark", new Rectangle { SizeDelta = new(Size) }, RoundedShape.Pill);
        Image picture = plate.Owner.AddImage("Picture", Rectangle.At(Corner.Center, 0, 0, Picture, Picture), Icons.Bomb);
        plate.Owner.Active = false;
        return root.Add(new BombMarkView { plate = plate, picture = picture, group = plate.Owner.Add(new CanvasGroup()) });
    }

    public override void SetPlayer(PlayerController? player) => this.player = player;

    public override void UpdateView(PlayerController player)
    {
    }

    /// <summary>When the camera has followed the player. Whoever plants or defuses has the bomb before them, and would see the mark on the words about their work.</summary>
    public override void LateUpdate(float seconds) =>
        plate.Owner.Active = player.Exists() && !player.Weaponry.IsAtBomb && (Planted ?? FindFallen(player.Team)) is { } bomb && TryShow(bomb, player.Team, seconds);

    /// <returns>False where it is out of the picture, or would lie before whom the player aims at.</returns>
    bool TryShow(Vector3 bomb, Team side, float seconds)
    {
        if (!InPicture.TryFind(bomb + new Vector3(0, Above, 0), out Vector2 seen, out _) || !InPicture.Holds(seen) || InPicture.IsAtCrosshair(seen, Rectangle.Size))
            return false;
        plate.Color = Planted == null ? Colors.Dock : Colors.Danger;
        picture.Color = Planted == null ? side.Colors().Light : Colors.Text;
        plate.Rectangle.StandAt(seen);
        group.FadeOnPlayers(seen, Rectangle.Size, seconds);
        return true;
    }

    /// <returns>Null if nobody has let it fall, or the side may not know where.</returns>
    static Vector3? FindFallen(Team side) =>
        WeaponDropManager.Exists && WeaponDropManager.Instance.Bomb is { } drop && (side == Team.Tr || drop.Occlusion.IsSeen) ? drop.Transform.Position : null;
}
