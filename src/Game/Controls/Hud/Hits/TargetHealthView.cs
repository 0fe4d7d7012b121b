using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// What is left of somebody whom the player has just hit, above their head and as long as they are in sight. Only the own death told that one more shot
/// would have done.
/// </summary>
sealed class TargetHealthView : View
{
    /// <summary>Metres above the middle of the head.</summary>
    const float Above = 0.3f;

    const float Height = 9, Rim = 2;

    /// <summary>As wide as shoulders are seen from near, but never too small to read.</summary>
    const float MostWidth = 76, LeastWidth = 46, MetresWide = 0.9f;

    /// <summary>Of a body, in metres: so far from its middle it may be hidden.</summary>
    const float Half = 0.5f;

    const float HoldSeconds = 0.9f, FadeSeconds = 0.2f;

    Rectangle bar = null!;
    CanvasGroup group = null!;

    /// <summary>What the last hit took: it is seen for a moment, and then goes.</summary>
    GlidingBar lost = null!;

    Image left = null!;
    int player;
    float passed;

    public static TargetHealthView Add(SceneObject parent)
    {
        SceneObject root = parent.AddElement("Victim's health", Rectangle.Fill());
        SceneObject bar = root.AddImage("Bar", new Rectangle { Pivot = new(0.5f, 0), SizeDelta = new(MostWidth, Height) }, Shapes.Small, Colors.Night.WithAlpha(0.85f)).Owner;
        GlidingBar lost = bar.AddGlidingBar("Lost", Rectangle.Fill(Rim), Colors.Accent);
        Image left = lost.Owner.AddImage("Left", Rectangle.Fill(), null, Colors.Text);
        left.Fill = FillMode.FromLeft;
        root.Active = false;
        return root.Add(new TargetHealthView { bar = bar.Get<Rectangle>()!, group = bar.Add(new CanvasGroup()), lost = lost, left = left });
    }

    /// <param name="victim">Actor number.</param>
    /// <param name="health">That they have now.</param>
    /// <param name="damage">Of the hit.</param>
    public void ShowHealth(int victim, int health, int damage)
    {
        const float full = PlayerPropertiesExtensions.MostHealth;
        if (!IsVisible || victim != player)
            lost.Reset(Math.Min(1, (health + damage) / full));
        (player, passed) = (victim, 0);
        left.FillAmount = health / full;
        lost.SetValue(health / full);
        Show();
        LateUpdate(0);
    }

    public override void LateUpdate(float seconds)
    {
        passed += seconds;
        if (passed > HoldSeconds + FadeSeconds || PlayerManager.Instance.GetPlayer(player) is not { Health: > 0 } victim)
        {
            Hide();
            return;
        }

        group.Alpha = TryPlace(victim.Aim.BipedMap.RequireBone(BoneId.Head).Position) ? 1 - Motion.Leave((passed - HoldSeconds) / FadeSeconds) : 0;
    }

    bool TryPlace(Vector3 head)
    {
        if (!MainCamera.Exists)
            return false;
        Camera camera = MainCamera.Instance.Require<Camera>();
        Vector3 top = head + new Vector3(0, Above, 0), seen = camera.WorldToViewport(top), beside = camera.WorldToViewport(top + (camera.Transform.Right * MetresWide));
        bar.AnchorMin = bar.AnchorMax = new(seen.X, seen.Y);
        bar.SizeDelta = new(Math.Clamp((beside.X - seen.X) * Rectangle.Width, LeastWidth, MostWidth), Height);
        return seen.Z > 0 && CameraRoom.Sees(World, camera.Transform.Position, head, Half);
    }
}
