using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// Tells from where the player was shot: a mark on a ring around the crosshair for each shooter, which keeps pointing there while the
/// player turns.
/// </summary>
public sealed class HitIndicatorView : HudComponentView
{
    const int MostShooters = 6;

    /// <summary>From the middle to the lower edge of the picture.</summary>
    const float InnerRadius = 110;

    const float HoldSeconds = 0.6f;
    const float FadeSeconds = 0.5f;
    const float HurtSeconds = 0.35f;

    /// <summary>So that only the outer sixth of the picture is red: whoever is shot at has to see who shoots.</summary>
    const float BeyondScreen = 130;

    static readonly Color Blood = Color.Hex(0x800A06, 0.6f);

    readonly Slot[] slots = new Slot[MostShooters];
    Pulse hurt = null!;
    PlayerController? player;

    public static HitIndicatorView Add(SceneObject canvas)
    {
        SceneObject root = canvas.AddElement("Shot from", Rectangle.Fill());
        Image edge = root.AddImage("Hurt", Rectangle.Fill(-BeyondScreen), Shades.Vignette, Blood);
        edge.Owner.Add(new CanvasGroup { Alpha = 0 });
        var view = new HitIndicatorView { hurt = edge.Owner.Add(new Pulse()) };
        Texture picture = HudPictures.HitDirection;
        const float width = 128;
        float height = width * picture.Height / picture.Width;
        for (int i = 0; i < MostShooters; i++)
        {
            Rectangle place = new() { Pivot = new(0.5f, -InnerRadius / height), SizeDelta = new(width, height) };
            Image mark = root.AddImage("Mark", place, picture);
            mark.Owner.Active = false;
            view.slots[i] = new Slot(mark.Owner.Add(new Pulse()));
        }

        return root.Add(view);
    }

    public override void SetPlayer(PlayerController? player)
    {
        if (this.player != null)
            this.player.HitController.HitReceived -= OnHit;
        this.player = player;
        if (player != null)
            player.HitController.HitReceived += OnHit;
        foreach (Slot slot in slots)
            slot.Clear();
        hurt.Fade(0, 0, 0, Motion.Leave);
    }

    public override void UpdateView(PlayerController player) => PointMarks(player.MainCameraHolder);

    /// <param name="shooter">Their actor number: another hit by the same player moves the same mark.</param>
    /// <param name="direction">From the shooter to the player.</param>
    /// <param name="eyes">Of the player.</param>
    public void ShowHit(int shooter, Vector3 direction, Transform eyes)
    {
        Slot slot = Array.Find(slots, s => s.IsUsed && s.Shooter == shooter) ?? Array.Find(slots, static s => !s.IsUsed) ?? Oldest();
        slot.Use(shooter, direction, World.Clock.Time);
        slot.PointAt(eyes);
        hurt.Fade(1, 0, HurtSeconds, Motion.Leave);
    }

    /// <param name="eyes">Of the player.</param>
    public void PointMarks(Transform eyes)
    {
        foreach (Slot slot in slots)
        {
            if (slot.IsUsed)
                slot.PointAt(eyes);
        }
    }

    void OnHit(HitData hit) => ShowHit(player!.HitController.LastAttacker?.ActorNumber ?? 0, hit.Direction, player.MainCameraHolder);

    Slot Oldest()
    {
        Slot oldest = slots[0];
        foreach (Slot slot in slots)
        {
            if (slot.Time < oldest.Time)
                oldest = slot;
        }

        return oldest;
    }

    sealed class Slot(Pulse mark)
    {
        Vector3 direction;

        public bool IsUsed => mark.Owner.Active && mark.IsPlaying;

        public int Shooter { get; private set; }

        public double Time { get; private set; }

        public void Use(int shooter, Vector3 from, double now)
        {
            (Shooter, direction, Time) = (shooter, from, now);
            mark.Owner.Active = true;
            mark.Fade(1, 0, FadeSeconds, Motion.Leave, delay: HoldSeconds);
        }

        public void Clear() => mark.Owner.Active = false;

        /// <summary>Turns the mark towards the shooter, seen from above.</summary>
        public void PointAt(Transform eyes)
        {
            Vector3 ahead = Vector3.Normalize(eyes.Forward with { Y = 0 });
            mark.Rectangle.Rotation = -float.RadiansToDegrees(MathF.Atan2(Vector3.Dot(-direction, eyes.Right), Vector3.Dot(-direction, ahead)));
        }
    }
}
