using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Vorn;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Controls;

/// <summary>Names the killer where they stand, also behind walls and others, while the camera shows a death.</summary>
public sealed class KillerMarkView : View
{
    /// <summary>Above the middle of the killer's body, in metres.</summary>
    const float Above = 1.1f;

    /// <summary>The mark stays between the scores and the killer's card, in parts of the picture from its lower left corner.</summary>
    static readonly Vector2 Lowest = new(0.045f, 0.32f), Highest = new(0.955f, 0.83f);

    Rectangle place = null!;
    Image plate = null!;
    Image tip = null!;
    Text name = null!;
    int killer;

    public static KillerMarkView Add(SceneObject parent)
    {
        SceneObject root = parent.AddElement("Killer's name", Rectangle.Fill());
        SceneObject mark = root.AddElement("Mark", Rectangle.At(Corner.Center, 0, 0, 0, 0));
        Image tip = mark.AddImage("Tip", new Rectangle { SizeDelta = new(12, 12), Position = new(0, 10), Rotation = 45 });
        SceneObject plate = mark.AddPlate("Plate", new Rectangle { Pivot = new(0.5f, 0), Position = new(0, 10), SizeDelta = new(0, 28) }, Colors.Panel, new Edges(10, 0), 0);
        Text name = plate.AddText("Name", Rectangle.Fitted(), "", TextStyles.Strong);
        root.Active = false;
        return root.Add(new KillerMarkView { place = mark.Get<Rectangle>()!, plate = plate.Require<Image>(), tip = tip, name = name });
    }

    public void ShowKiller(RelayPlayer player)
    {
        killer = player.ActorNumber;
        name.Value = player.ShortName();
        plate.Color = tip.Color = player.GetTeam().Colors().Wide;
        Show();
        LateUpdate(0);
    }

    public override void LateUpdate(float seconds)
    {
        if (!MainCamera.Exists || HighlightEffect.FindBody(killer).Renderer is not { } body)
            return;
        Vector3 seen = MainCamera.Instance.Require<Camera>().WorldToViewport(body.Bounds.Centre + (Vector3.UnitY * Above));
        if (seen.Z > 0)
            place.AnchorMin = place.AnchorMax = Vector2.Clamp(new(seen.X, seen.Y), Lowest, Highest);
    }
}
