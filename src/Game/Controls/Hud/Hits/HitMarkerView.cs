using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// Tells the shooter at the crosshair that a shot has hit, the larger the more it did, in yellow that it was the head, and in red that it has killed.
/// </summary>
public sealed class HitMarkerView : HudComponentView, HitListener
{
    /// <summary>A hit's mark is there and gone, before the next shot of most guns.</summary>
    const float HitSeconds = 0.1f, HitFadeSeconds = 0.03f;

    /// <summary>The mark of a kill comes down with weight, stays until one has seen it, and makes room for the next enemy.</summary>
    const float KillLands = 0.1f, KillSeconds = 0.2f, KillFadeSeconds = 0.05f;

    /// <summary>Size of the mark for a scratch, and for a hit that takes so much of 100.</summary>
    const float LeastSize = 0.85f, MostSize = 1.45f, MuchDamage = 90;

    /// <summary>The mark of a kill is smaller for a victim who stands lower in the picture than this part of it: else it would hide who is beside them.</summary>
    const float HighVictim = 0.22f, LeastSizeOfKill = 0.6f;

    HitMark hitMark = null!;
    HitMark headMark = null!;
    HitMark killMark = null!;
    AimView aim = null!;
    PlayerController? player;
    int playerNumber;

    public OwnKillView KillNote { get; private init; } = null!;

    /// <param name="aim">Its arms make way for the marks: white on white would be one star.</param>
    public static HitMarkerView Add(SceneObject canvas, AimView aim)
    {
        SceneObject root = canvas.AddElement("Hit marks", Rectangle.Fill());
        return root.Add(new HitMarkerView
        {
            KillNote = OwnKillView.Add(root),
            aim = aim,
            hitMark = HitMark.Add(root, "Hit", 4, 20, 15, Colors.Text),
            headMark = HitMark.Add(root, "Head", 5, 22, 16, Colors.Accent),
            killMark = HitMark.Add(root, "Kill", 7, 24, 32, Colors.Danger),
        });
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
        hitMark.Hide();
        headMark.Hide();
        killMark.Hide();
        KillNote.Hide();
    }

    /// <summary>On the bomb, the note would hide what the hands do there.</summary>
    public override void UpdateView(PlayerController player)
    {
        if (player.Weaponry.IsAtBomb)
            KillNote.Hide();
    }

    /// <summary>The mark of an own hit doesn't wait for the relay: this comes when it has counted.</summary>
    public void OnHitEvent(HitEventArgs hit)
    {
        int victim = hit.Victim.ActorNumber;
        if (hit.Shooter.ActorNumber != playerNumber || victim == playerNumber)
            return;
        if (hit.Victim.IsDead())
        {
            ShowKill(victim);
            KillNote.TellKill(hit.Victim, hit.Headshot);
            FindHighlight()?.MarkFallen(victim);
            return;
        }

        if (!hit.Shooter.IsLocal)
            ShowHit(hit.Headshot, hit.Damage, victim);
    }

    /// <param name="damage">Of 100.</param>
    /// <param name="victim">Actor number, or 0.</param>
    public void ShowHit(bool isHead, int damage, int victim = 0)
    {
        aim.MakeWay();
        (isHead ? hitMark : headMark).Hide();
        HitMark mark = isHead ? headMark : hitMark;
        mark.BelongTo(victim, fallen: false);
        float size = float.Lerp(LeastSize, MostSize, Math.Min(1, damage / MuchDamage));
        mark.Strokes.Scale(1.3f * size, size, HitSeconds / 2, Motion.Arrive);
        mark.Strokes.Fade(1, 0, HitFadeSeconds, Motion.Leave, delay: HitSeconds);
    }

    /// <param name="victim">Actor number, or 0.</param>
    public void ShowKill(int victim = 0)
    {
        aim.MakeWay();
        hitMark.Hide();
        headMark.Hide();
        killMark.BelongTo(victim, fallen: true);
        float size = Math.Clamp(killMark.HeightOfVictim / HighVictim, LeastSizeOfKill, 1);
        killMark.Strokes.Scale(1.8f * size, size, KillLands, Motion.Pop);
        killMark.Strokes.Fade(1, 0, KillFadeSeconds, Motion.Leave, delay: KillSeconds);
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
        int damage = 0;
        foreach (HitboxHit part in sent.Hits)
            damage += part.Damage;
        ShowHit(sent.IsHeadshot, damage, hit.ActorNumber);
        FindHighlight()?.MarkVictim(hit.ActorNumber);
    }

    static HighlightEffect? FindHighlight() => MainCamera.Exists ? MainCamera.Instance.Owner.Get<HighlightEffect>() : null;
}
