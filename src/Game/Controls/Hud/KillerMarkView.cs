using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.Controls;

/// <summary>Names the killer above their head while the camera shows a death, also where a wall hides them; and whoever had hurt the player more, if they are seen.</summary>
public sealed class KillerMarkView : View
{
    /// <summary>Above the bone of the killer's head, in metres: higher than any hat.</summary>
    const float Above = 0.6f;

    /// <summary>With its middle so far out of the picture, a part of a body is still in it. In parts of its width.</summary>
    const float Cut = 0.04f;

    const float SecondsToFade = 0.1f;

    /// <summary>As a part of the way from a killer's feet to their name.</summary>
    const float Broad = 0.6f;

    /// <summary>
    /// The mark stays between the scores and the killer's card, in parts of the picture from its lower left corner. Where the scores leave no room above the
    /// killer, it goes: it lay across their forehead.
    /// </summary>
    static readonly Vector2 Lowest = new(0.045f, 0.14f), Highest = new(0.955f, 0.83f);

    Rectangle place = null!;
    CanvasGroup group = null!;
    Image plate = null!;
    Image tip = null!;
    Text name = null!;
    ShooterMark helper = null!;
    StillFigure? killer;

    public static KillerMarkView Add(SceneObject parent)
    {
        SceneObject root = parent.AddElement("Killer's name", Rectangle.Fill());
        ShooterMark helper = ShooterMark.Add(root, isDanger: false);
        SceneObject mark = root.AddElement("Mark", Rectangle.At(Corner.Center, 0, 0, 0, 0));
        Image tip = mark.AddImage("Tip", new Rectangle { SizeDelta = new(12, 12), Position = new(0, 10), Rotation = 45 });
        SceneObject plate = mark.AddPlate("Plate", new Rectangle { Pivot = new(0.5f, 0), Position = new(0, 10), SizeDelta = new(0, 28) }, Colors.Panel, new Edges(10, 0), 0);
        Text name = plate.AddText("Name", Rectangle.Fitted(), "", TextStyles.Strong);
        root.Active = false;
        return root.Add(new KillerMarkView { place = mark.Get<Rectangle>()!, group = mark.Add(new CanvasGroup()), plate = plate.Require<Image>(), tip = tip, name = name, helper = helper });
    }

    public void ShowKiller(RelayPlayer player, StillFigure figure)
    {
        killer = figure;
        name.Value = player.ShortName();
        plate.Color = tip.Color = player.GetTeam().Colors().Wide;
        Show();
        LateUpdate(SecondsToFade);
    }

    public override void LateUpdate(float seconds)
    {
        bool isSeen = false;
        if (killer.Exists())
        {
            Vector3 top = killer.Transform.Position + new Vector3(0, killer.Height + Above, 0);
            isSeen = InPicture.TryFind(top, out Vector2 seen, out _) && seen.X is > -Cut and < 1 + Cut && seen.Y < Highest.Y;
            if (isSeen)
                place.StandAt(Vector2.Clamp(seen, Lowest, Highest));
        }

        // Beside the killer only: above them, or in their picture, it named the wrong one, and of whoever is behind them nothing is seen.
        if (!isSeen || killer?.Helper is not { } other || killer.IsPictured)
            helper.Hide();
        else if (helper.TryShow(other.OwnerId, isLast: true))
            helper.Owner.Active = !helper.IsAround(place.AnchorMin.X, Math.Max(plate.Rectangle.Width, WidthOf(killer)));
        group.Alpha = Math.Clamp(group.Alpha + ((isSeen ? seconds : -seconds) / SecondsToFade), 0, 1);
    }

    /// <summary>Of the killer's body with their arms and gun, in canvas units.</summary>
    float WidthOf(StillFigure figure) =>
        InPicture.TryFind(figure.Transform.Position, out Vector2 feet, out _) ? (place.AnchorMin.Y - feet.Y) * Rectangle.Height * Broad : 0;
}
