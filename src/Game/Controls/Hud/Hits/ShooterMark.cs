using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// Stands above whoever hits the player, and names them: the same name stands on the card if they win. It is there only as long as the player
/// really sees them, also past other people: above a friend's helmet, it made an enemy of the friend. Who stands near and in plain view needs none: the line
/// around them tells enough, and a name was one thing more before a player who aims.
/// </summary>
public sealed class ShooterMark : CanvasElement
{
    /// <summary>Above the feet, in metres.</summary>
    const float Above = 2.02f, Head = 1.65f, Chest = 1.2f;

    /// <summary>Between that place and the mark's tip, in canvas units.</summary>
    const float Gap = 14;

    /// <summary>Half of a body, in metres.</summary>
    const float Half = 0.5f;

    /// <summary>Metres up to which nobody has to look for a shooter who is seen whole.</summary>
    const float Near = 14;

    /// <summary>In the picture, as a part of its height: above it are the scores. In its corners, a quarter of its width, are radar and kills.</summary>
    const float Highest = 0.83f, HighestInCorner = 0.66f, Corners = 0.25f;

    /// <summary>Whoever hit last is the nearest to win, and seen best.</summary>
    const float OpacityOfOthers = 0.7f;

    /// <summary>Of a name, and of the room that it keeps free around it, in canvas units.</summary>
    const float PlateHeight = 22, Between = 3;

    /// <summary>Of most names: nearer to the crosshair, it is moved up.</summary>
    const float Width = 64;

    /// <summary>It comes down onto them, so that the eye follows it.</summary>
    const float BeginsLarger = 1.6f, ArriveSeconds = 0.14f;

    Rectangle plate = null!;
    Text name = null!;
    Pulse pulse = null!;
    CanvasGroup group = null!;

    /// <summary>Actor number, or 0.</summary>
    int shown;

    float plateBottom;
    bool isDanger;

    /// <summary>They have stood near and in plain view since they hit the player: names that come and go would flicker.</summary>
    public bool IsPlain { get; private set; }

    /// <param name="isDanger">Has a red tip. Else it is for the look back after a death: no radar is in the corner then, and nobody is drawn who stands between.</param>
    public static ShooterMark Add(SceneObject parent, bool isDanger = true)
    {
        SceneObject root = parent.AddElement("Shooter", new Rectangle { Pivot = new(0.5f, 0), Position = new(0, Gap), SizeDelta = new(Width, 0) });
        Texture picture = HudPictures.Shooter;
        Vector2 size = new Vector2(picture.Width, picture.Height) / 3;
        float bottom = isDanger ? size.Y + 1 : 0;
        if (isDanger)
            root.AddImage("Tip", new Rectangle { Pivot = new(0.5f, 0), SizeDelta = size }, picture);
        SceneObject plate = root.AddPlate("Plate", new Rectangle { Pivot = new(0.5f, 0), Position = new(0, bottom), SizeDelta = new(0, PlateHeight) }, Colors.Dock, new Edges(8, 0), 0);
        Text name = plate.AddText("Name", Rectangle.Fitted(), "", TextStyles.Small with { Weight = FontWeight.SemiBold });
        ShooterMark mark = root.Add(new ShooterMark { isDanger = isDanger, plate = plate.Get<Rectangle>()!, name = name, pulse = root.Add(new Pulse()), group = root.Add(new CanvasGroup()), plateBottom = bottom });
        mark.Hide();
        return mark;
    }

    public void Hide()
    {
        Owner.Active = IsPlain = false;
        shown = 0;
    }

    /// <param name="shooter">Actor number.</param>
    /// <param name="isLast">Nobody has hit the player since.</param>
    /// <param name="sight">How far around the crosshair the player sees anything, in canvas units.</param>
    /// <returns>False, and nothing is seen of it, if the player doesn't see them.</returns>
    public bool TryShow(int shooter, bool isLast, float sight = float.PositiveInfinity)
    {
        IsPlain &= shown == shooter;
        if (!PlayerManager.IsCreated || PlayerManager.Instance.GetPlayer(shooter) is not { Health: > 0 } body || FindPlace(body, sight) is not { } place)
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

        group.Alpha = isLast ? 1 : OpacityOfOthers;
        Owner.Active = !IsPlain;
        Rectangle.StandAt(place);
        RaiseName(0);
        return true;
    }

    /// <summary>Two names on each other can't be read.</summary>
    public bool IsBeside(ShooterMark other) =>
        IsAround(other.Rectangle.AnchorMin.X, other.plate.Width) && MathF.Abs(Rectangle.AnchorMin.Y - other.Rectangle.AnchorMin.Y) * Rectangle.Parent!.Height < PlateHeight + Between;

    /// <summary>Whether it is above, below or on another name.</summary>
    /// <param name="middle">Of that, in parts of the picture from its left edge.</param>
    public bool IsAround(float middle, float width) => MathF.Abs(Rectangle.AnchorMin.X - middle) * Rectangle.Parent!.Width < ((plate.Width + width) / 2) + Between;

    /// <summary>Above the names of others; the tip stays where it is.</summary>
    /// <param name="rows">Of names.</param>
    public void RaiseName(int rows) => plate.Position = new(0, plateBottom + (rows * (PlateHeight + Between)));

    Vector2? FindPlace(PlayerController shooter, float sight)
    {
        Vector3 feet = shooter.Transform.Position, top = feet + new Vector3(0, Above, 0);
        if (!InPicture.TryFind(top, out Vector2 seen, out _) || !InPicture.Holds(seen) || ((seen - new Vector2(0.5f)) * Rectangle.Parent!.Size).Length() > sight)
            return null;
        bool isHeadSeen = IsSeen(Head), isChestSeen = IsSeen(Chest);
        if (!(isHeadSeen || isChestSeen) || IsBehindSomebody(top))
            return null;
        IsPlain |= isDanger && isHeadSeen && isChestSeen && Vector3.Distance(feet, MainCamera.Instance.CachedTransform.Position) < Near;
        bool isInCorner = isDanger && MathF.Abs(seen.X - 0.5f) > 0.5f - Corners;
        return InPicture.AboveCrosshair(seen with { Y = Math.Min(seen.Y, isInCorner ? HighestInCorner : Highest) }, Rectangle);

        bool IsSeen(float height)
        {
            Vector3 part = feet + new Vector3(0, height, 0);
            return CameraRoom.Sees(World, MainCamera.Instance.CachedTransform.Position, part, Half) && !IsBehindSomebody(part);
        }

        bool IsBehindSomebody(Vector3 part) => isDanger && CameraRoom.IsPlayerBefore(MainCamera.Instance.CachedTransform.Position, part, shooter);
    }
}
