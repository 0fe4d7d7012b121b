using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>Tells the shooter that a shot has hit, in yellow that it was the head, and in red that it has killed.</summary>
public sealed class HitMarkerView : HudComponentView, HitListener
{
    const float HitSeconds = 0.26f;
    const float KillSeconds = 0.5f;

    /// <summary>The mark of a kill comes down on the crosshair with weight, and has settled by then.</summary>
    const float KillLands = 0.12f;

    Pulse hitMark = null!;
    Pulse headMark = null!;
    Pulse killMark = null!;
    AimView aim = null!;
    PlayerController? player;
    int playerNumber;

    /// <param name="aim">Its arms make way for the marks: white on white would be one star.</param>
    public static HitMarkerView Add(SceneObject canvas, AimView aim)
    {
        SceneObject root = canvas.AddElement("Hit marks", Rectangle.At(Corner.Center, 0, 0, 96, 96));
        return root.Add(new HitMarkerView
        {
            aim = aim,
            hitMark = AddMark("Hit", 4, 20, 15, Colors.Text),
            headMark = AddMark("Head", 5, 22, 16, Colors.Accent),
            killMark = AddMark("Kill", 8, 30, 16, Colors.Danger),
        });

        Pulse AddMark(string name, float width, float length, float from, Color color)
        {
            SceneObject mark = root.AddElement(name, Rectangle.Fill()).With(new CanvasGroup { Alpha = 0 });
            AddStrokes(mark, width, length, from, 1.5f, Colors.Night.WithAlpha(0.75f));
            AddStrokes(mark, width, length, from, 0, color);
            return mark.Add(new Pulse());
        }
    }

    public override void SetPlayer(PlayerController? player)
    {
        HitManager.Instance.AddListener(this);
        if (this.player != null)
            this.player.HitController.PlayerHit -= OnHitSent;
        this.player = player;
        playerNumber = player?.OwnerId ?? 0;
        if (player != null)
            player.HitController.PlayerHit += OnHitSent;
        Hide(hitMark);
        Hide(headMark);
        Hide(killMark);
    }

    public override void UpdateView(PlayerController player)
    {
    }

    /// <summary>The mark of an own hit doesn't wait for the relay: this comes when it has counted.</summary>
    public void OnHitEvent(HitEventArgs hit)
    {
        if (hit.Shooter.ActorNumber != playerNumber || hit.Victim.ActorNumber == playerNumber)
            return;
        if (hit.Victim.IsDead())
        {
            ShowKill();
            FindHighlight()?.MarkFallen(hit.Victim.ActorNumber);
        }
        else if (!hit.Shooter.IsLocal)
            ShowHit(hit.Headshot);
    }

    public void ShowHit(bool isHead)
    {
        aim.MakeWay();
        Hide(isHead ? hitMark : headMark);
        Pulse mark = isHead ? headMark : hitMark;
        mark.Scale(1.3f, 1, HitSeconds / 2, Motion.Arrive);
        mark.Fade(1, 0, HitSeconds / 2, Motion.Leave, delay: HitSeconds / 2);
    }

    public void ShowKill()
    {
        aim.MakeWay();
        Hide(hitMark);
        Hide(headMark);
        killMark.Scale(1.8f, 1, KillLands, Motion.Pop);
        killMark.Fade(1, 0, KillSeconds / 4, Motion.Leave, delay: KillSeconds * 3 / 4);
    }

    public override void OnDestroyed()
    {
        if (HitManager.IsCreated)
            HitManager.Instance.RemoveListener(this);
    }

    void OnHitSent(PlayerController victim, HitData sent)
    {
        if (victim.OwnerPlayer is not { } hit || player?.OwnerPlayer is not { } shooter)
            return;
        if (!HitManager.Instance.CanHit(shooter, hit) || hit.IsUntouchable(RelayNetwork.Client.ServerTime))
            return;
        ShowHit(sent.IsHeadshot);
        FindHighlight()?.MarkVictim(hit.ActorNumber);
    }

    static HighlightEffect? FindHighlight() => MainCamera.Exists ? MainCamera.Instance.Owner.Get<HighlightEffect>() : null;

    static void Hide(Pulse mark) => mark.Fade(0, 0, 0, Motion.Arrive);

    /// <summary>Four strokes that lead away from the crosshair.</summary>
    static void AddStrokes(SceneObject parent, float width, float length, float from, float rim, Color color)
    {
        for (int i = 0; i < 4; i++)
        {
            Vector2 size = new(width + (2 * rim), length + (2 * rim));
            parent.AddImage("Stroke", new Rectangle { Pivot = new(0.5f, (rim - from) / size.Y), Position = default, SizeDelta = size, Rotation = 45 + (90 * i) }, RoundedShape.Pill, color);
        }
    }
}
