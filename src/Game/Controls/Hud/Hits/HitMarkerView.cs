using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Controls;

/// <summary>Tells the shooter that a shot has hit, and that it has killed.</summary>
public sealed class HitMarkerView : HudComponentView, HitListener
{
    const float KillSeconds = 0.4f;

    Pulse hitMark = null!;
    Pulse killMark = null!;
    PlayerController? player;
    int playerNumber;

    public static HitMarkerView Add(SceneObject canvas)
    {
        SceneObject root = canvas.AddElement("Hit marks", Rectangle.At(Corner.Center, 0, 0, 96, 96));
        SceneObject hit = root.AddElement("Hit", Rectangle.Fill()), kill = root.AddElement("Kill", Rectangle.Fill());
        AddStrokes(hit, 3, 11, 9, 1.5f, Colors.Night.WithAlpha(0.7f));
        AddStrokes(hit, 3, 11, 9, 0, Colors.Text);
        AddStrokes(kill, 4.5f, 14, 11, 2.5f, Colors.Night.WithAlpha(0.5f));
        AddStrokes(kill, 4.5f, 14, 11, 1.5f, Colors.Text);
        AddStrokes(kill, 4.5f, 14, 11, 0, Colors.Danger);
        hit.Add(new CanvasGroup { Alpha = 0 });
        kill.Add(new CanvasGroup { Alpha = 0 });
        return root.Add(new HitMarkerView { hitMark = hit.Add(new Pulse()), killMark = kill.Add(new Pulse()) });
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
            ShowKill();
        else if (!hit.Shooter.IsLocal)
            ShowHit();
    }

    public void ShowHit()
    {
        const float seconds = 0.26f;
        hitMark.Scale(1.3f, 1, seconds / 2, Motion.Arrive);
        hitMark.Fade(1, 0, seconds / 2, Motion.Leave, delay: seconds / 2);
    }

    public void ShowKill()
    {
        Hide(hitMark);
        killMark.Scale(0.6f, 1, KillSeconds / 2, Motion.Pop);
        killMark.Fade(1, 0, KillSeconds / 4, Motion.Leave, delay: KillSeconds * 3 / 4);
    }

    public override void OnDestroyed()
    {
        if (HitManager.IsCreated)
            HitManager.Instance.RemoveListener(this);
    }

    void OnHitSent(PlayerController victim)
    {
        if (victim.OwnerPlayer is not { } hit || player?.OwnerPlayer is not { } shooter)
            return;
        if (HitManager.Instance.CanHit(shooter, hit) && !hit.IsUntouchable(RelayNetwork.Client.ServerTime))
            ShowHit();
    }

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
