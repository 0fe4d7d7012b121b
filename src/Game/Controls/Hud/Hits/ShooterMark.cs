using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// Stands above whoever shoots at the player, and names them: the same name stands on the card if they win. It is there only as long as the player
/// really sees them, also past other people: above a friend's helmet, it made an enemy of the friend.
/// </summary>
public sealed class ShooterMark : CanvasElement
{
    /// <summary>Above the feet, in metres.</summary>
    const float Above = 2.02f, Head = 1.65f, Chest = 1.2f;

    /// <summary>Between that place and the mark's tip, in canvas units.</summary>
    const float Gap = 14;

    /// <summary>Half of a body, in metres.</summary>
    const float Half = 0.5f;

    /// <summary>In the picture, as a part of its height: above it are the scores.</summary>
    const float Highest = 0.83f;

    /// <summary>It comes down onto them, so that the eye follows it.</summary>
    const float BeginsLarger = 1.6f, ArriveSeconds = 0.14f;

    SceneObject plate = null!;
    Text name = null!;
    Pulse pulse = null!;

    /// <summary>Actor number, or 0.</summary>
    int shown;

    public static ShooterMark Add(SceneObject parent)
    {
        SceneObject root = parent.AddElement("Shooter", new Rectangle { Pivot = new(0.5f, 0), Position = new(0, Gap) });
        Texture picture = HudPictures.Shooter;
        Vector2 size = new Vector2(picture.Width, picture.Height) / 3;
        root.AddImage("Tip", new Rectangle { Pivot = new(0.5f, 0), SizeDelta = size }, picture);
        SceneObject plate = root.AddPlate("Plate", new Rectangle { Pivot = new(0.5f, 0), Position = new(0, size.Y + 1), SizeDelta = new(0, 22) }, Colors.Dock, new Edges(8, 0), 0);
        Text name = plate.AddText("Name", Rectangle.Fitted(), "", TextStyles.Small with { Weight = FontWeight.SemiBold });
        ShooterMark mark = root.Add(new ShooterMark { plate = plate, name = name, pulse = root.Add(new Pulse()) });
        mark.Hide();
        return mark;
    }

    public void Hide()
    {
        Owner.Active = false;
        shown = 0;
    }

    /// <param name="shooter">Actor number.</param>
    /// <param name="isNamed">Two names beside each other can't be read.</param>
    /// <returns>False, and nothing is seen of it, if the player doesn't see them.</returns>
    public bool TryShow(int shooter, bool isNamed)
    {
        if (!PlayerManager.IsCreated || PlayerManager.Instance.GetPlayer(shooter) is not { Health: > 0 } body || FindPlace(body) is not { } place)
        {
            Owner.Active = false;
            return false;
        }

        if (shown != shooter)
        {
            shown = shooter;
            name.Value = body.OwnerPlayer?.ShortName() ?? "";
            pulse.Scale(BeginsLarger, 1, ArriveSeconds, Motion.Arrive);
        }

        plate.Active = isNamed;
        Owner.Active = true;
        Rectangle.StandAt(place);
        return true;
    }

    Vector2? FindPlace(PlayerController shooter)
    {
        Vector3 feet = shooter.Transform.Position, top = feet + new Vector3(0, Above, 0);
        if (!InPicture.TryFind(top, out Vector2 seen, out _) || !InPicture.Holds(seen) || !(IsSeen(Head) || IsSeen(Chest)) || CameraRoom.IsPlayerBefore(MainCamera.Instance.CachedTransform.Position, top, shooter))
            return null;
        return InPicture.AboveCrosshair(seen with { Y = Math.Min(seen.Y, Highest) }, Rectangle);

        bool IsSeen(float height)
        {
            Vector3 eye = MainCamera.Instance.CachedTransform.Position, part = feet + new Vector3(0, height, 0);
            return CameraRoom.Sees(World, eye, part, Half) && !CameraRoom.IsPlayerBefore(eye, part, shooter);
        }
    }
}
