using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// Tells from where the player was shot by a red rim on that side of the picture, and by a piece of a ring around the crosshair for each shooter. It is
/// the larger the more damage it was, and keeps pointing there while the player turns. Whoever is in sight also has their name above their head: any of them
/// may be the one who kills. Nobody who has fallen is a danger any more.
/// </summary>
public sealed class HitIndicatorView : HudComponentView, HitListener
{
    const int MostShooters = 6;

    const float Width = 224;

    /// <summary>Of its size, for a scratch and for what takes most of a life.</summary>
    const float LeastScale = 0.62f, MostScale = 1.1f, MuchDamage = 70;

    /// <summary>The same for a shooter near by and in plain view, and how soon it is so small: the player has found them, and aims.</summary>
    const float PlainScale = 0.5f, SecondsToShrink = 0.25f;

    /// <summary>
    /// From the crosshair to the mark, at the sides and at most upwards and downwards: nearer, it lay over the enemy whom the player aimed at. Above, it stays
    /// below what is told under the scores. Through a telescope it stands beside the glass, and where the picture has no room for that, on its rim.
    /// </summary>
    static readonly Vector2 Reach = new(270, 172), ReachInScope = new(346, 240);

    /// <summary>What a hit has done counts half after so many seconds: the mark goes over to whoever shoots now.</summary>
    const float SecondsToHalf = 0.5f;

    /// <summary>Radians. Marks on the ring that are nearer to each other lie on each other, and neither is read: the one of the worse shooter stands for both.</summary>
    const float WidthOnRing = 0.85f;

    /// <summary>Radians. After a death, a killer so near the middle of the picture is seen without a mark, which would only lie over them.</summary>
    const float Ahead = 0.6f;

    /// <summary>It strikes in from the shooter's side.</summary>
    const float BeginsFarther = 1.45f, ArriveSeconds = 0.12f;

    const float HoldSeconds = 1;
    const float FadeSeconds = 0.5f;

    /// <summary>So much of the red is left for a scratch.</summary>
    const float LeastRed = 0.45f;

    /// <summary>The deadly shot's mark goes while the view turns to whoever fired it.</summary>
    const float DeadlyHoldSeconds = 0.15f, DeadlyFadeSeconds = 0.2f;

    readonly Slot[] slots = new Slot[MostShooters];
    HurtRim rim = null!;
    PlayerController? player;
    Slot? last;
    bool isScoped;

    internal KillSpot? LastKill { get; set; }

    public static HitIndicatorView Add(SceneObject canvas)
    {
        SceneObject root = canvas.AddElement("Shot from", Rectangle.Fill());
        var view = new HitIndicatorView { rim = new HurtRim(root) };
        Texture picture = HudPictures.HitDirection;
        float shape = (float)picture.Height / picture.Width;
        for (int i = 0; i < MostShooters; i++)
        {
            Image mark = root.AddImage("Mark", new Rectangle(), picture);
            mark.Owner.Active = false;
            view.slots[i] = new Slot(mark, mark.Owner.Add(new Pulse()), ShooterMark.Add(root), shape);
        }

        return root.Add(view);
    }

    public override void SetPlayer(PlayerController? player)
    {
        HitManager.Instance.AddListener(this);
        if (this.player != null)
            this.player.HitController.HitReceived -= OnHit;
        this.player = player;
        if (player != null)
            player.HitController.HitReceived += OnHit;
        isScoped = false;
        foreach (Slot slot in slots)
        {
            if (player == null)
                slot.LeaveWithPlayer(isDeadly: slot == last, World.Clock.Time);
            else
                slot.Clear();
        }

        PaintRim();
    }

    /// <summary>After a death the camera turns to the killer, and the marks with it.</summary>
    public override void LateUpdate(float seconds)
    {
        if (player == null && MainCamera.Exists)
            PointMarks(MainCamera.Instance.CachedTransform, isDead: true);
        for (int i = 0; i < slots.Length; i++)
        {
            slots[i].Forget(seconds);
            slots[i].FindShooter(isSought: player != null, isLast: slots[i] == last, isScoped ? ScopeOverlay.Radius : float.PositiveInfinity, World.Clock.Time);
        }

        SortNames();
    }

    public override void UpdateView(PlayerController player)
    {
        isScoped = player.Weaponry.CurrentWeapon is GunController { IsScoped: true };
        PointMarks(player.MainCameraHolder);
    }

    public void OnHitEvent(HitEventArgs hit)
    {
        if (hit.Victim.IsDead())
            EndDanger(hit.Victim);
    }

    public void OnSuicideEvent(RelayPlayer player) => EndDanger(player);

    public override void OnDestroyed()
    {
        if (HitManager.IsCreated)
            HitManager.Instance.RemoveListener(this);
    }

    /// <param name="shooter">Their actor number: another hit by the same player moves the same mark.</param>
    /// <param name="direction">From the shooter to the player.</param>
    /// <param name="damage">Of 100.</param>
    /// <param name="eyes">Of the player.</param>
    public void ShowHit(int shooter, Vector3 direction, int damage, Transform eyes)
    {
        Slot slot = Array.Find(slots, s => s.IsUsed && s.Shooter == shooter) ?? Array.Find(slots, static s => !s.IsUsed) ?? Oldest();
        slot.Use(shooter, direction, damage, World.Clock.Time);
        last = slot;
        PointMarks(eyes);
    }

    /// <param name="eyes">Of the player.</param>
    /// <param name="isDead">The picture turns to the killer.</param>
    public void PointMarks(Transform eyes, bool isDead = false)
    {
        foreach (Slot slot in slots)
        {
            if (slot.IsUsed)
                slot.PointAt(eyes, isScoped ? ReachInScope : Reach, hidesAhead: isDead);
        }

        Untangle();
        PaintRim();
    }

    /// <summary>The worst shooter comes first, and of marks that would lie on each other only theirs is shown.</summary>
    void Untangle()
    {
        Array.Sort(slots, static (a, b) => b.Weight.CompareTo(a.Weight));
        for (int i = 1; i < slots.Length; i++)
        {
            for (int worse = 0; worse < i && slots[i].IsShown; worse++)
                slots[i].IsShown = !slots[worse].IsShown || !slots[i].IsBeside(slots[worse]);
        }
    }

    /// <summary>Of names that would lie on each other, the latest stands lowest, and the others in rows above it. Near the player's last victim there are none.</summary>
    void SortNames()
    {
        foreach (Slot slot in slots)
        {
            if (slot.Above is not { } name)
                continue;
            int below = 0;
            foreach (Slot other in slots)
                below += other.Time > slot.Time && other.Above?.IsBeside(name) == true ? 1 : 0;
            name.RaiseName(below);
            if (LastKill?.Covers(name.Rectangle.AnchorMin, Rectangle.Size) == true)
                name.Owner.Active = false;
        }
    }

    void EndDanger(RelayPlayer fallen)
    {
        foreach (Slot slot in slots)
        {
            if (slot.Shooter == fallen.ActorNumber)
                slot.EndDanger();
        }
    }

    void PaintRim()
    {
        foreach (Slot slot in slots)
        {
            if (slot.IsUsed)
                rim.Add(float.Lerp(LeastRed, 1, slot.Severity) * HurtRim.LeftAfter((float)(World.Clock.Time - slot.Time)), slot.Angle);
        }

        rim.Paint();
    }

    void OnHit(HitData hit)
    {
        int shooter = player!.HitController.LastAttacker?.ActorNumber ?? 0, damage = 0;
        foreach (HitboxHit part in hit.Hits)
            damage += part.Damage;
        ShowHit(shooter, hit.Direction, damage, player.MainCameraHolder);
        if (MainCamera.Exists)
            MainCamera.Instance.Owner.Get<HighlightEffect>()?.MarkAttacker(shooter);
    }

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

    /// <param name="shape">The picture's height as a part of its width.</param>
    sealed class Slot(Image picture, Pulse mark, ShooterMark above, float shape)
    {
        /// <summary>Only the red rim still tells that there was a hit.</summary>
        bool isOver;

        int damage;
        Vector3 direction;

        /// <summary>How far the mark has shrunk for a shooter in plain view, from 0 to 1.</summary>
        float shrunk;

        public bool IsUsed => mark.Owner.Active && mark.IsPlaying;

        public int Shooter { get; private set; }

        /// <summary>To the shooter, clockwise from ahead.</summary>
        public float Angle { get; private set; }

        /// <summary>How hard the player is hit, from 0 to 1.</summary>
        public float Severity => Math.Min(1, damage / MuchDamage);

        /// <summary>Null while nothing stands above their head.</summary>
        public ShooterMark? Above => above.Owner.Active ? above : null;

        public double Time { get; private set; }

        /// <summary>What the shooter has done to the player just now.</summary>
        public float Weight { get; private set; }

        public bool IsShown
        {
            get => IsUsed && picture.Enabled;
            set => picture.Enabled = value;
        }

        public void Use(int shooter, Vector3 from, int lost, double now)
        {
            if (!IsUsed || shooter != Shooter)
            {
                (damage, Weight, shrunk) = (0, 0, 0);
                mark.Scale(BeginsFarther, 1, ArriveSeconds, Motion.Arrive);
            }

            damage += lost;
            Weight += lost;
            isOver = false;
            (Shooter, direction, Time) = (shooter, from, now);
            mark.Owner.Active = true;
            mark.Fade(1, 0, FadeSeconds, Motion.Leave, delay: HoldSeconds);
        }

        public void Clear()
        {
            mark.Owner.Active = false;
            Weight = 0;
            above.Hide();
        }

        /// <summary>The shooter has fallen.</summary>
        public void EndDanger()
        {
            isOver = true;
            picture.Enabled = false;
            Weight = 0;
            above.Hide();
        }

        /// <summary>Names them above their head as long as the player sees them.</summary>
        public void FindShooter(bool isSought, bool isLast, float sight, double now)
        {
            if (!isSought || !IsUsed || isOver || now > Time + HoldSeconds)
                above.Hide();
            else
                above.TryShow(Shooter, isLast, sight);
        }

        public void Forget(float seconds)
        {
            Weight = IsUsed ? Weight * MathF.Pow(0.5f, seconds / SecondsToHalf) : 0;
            if (above.IsPlain)
                shrunk = Math.Min(1, shrunk + (seconds / SecondsToShrink));
        }

        /// <summary>Their marks would lie on each other.</summary>
        public bool IsBeside(Slot other) => MathF.Cos(Angle - other.Angle) > MathF.Cos(WidthOnRing);

        /// <summary>Where the deadly shot came from is what the player wants to know. Other marks would lie over the killer, and only the red rim stays for its time.</summary>
        public void LeaveWithPlayer(bool isDeadly, double now)
        {
            float age = (float)(now - Time);
            if (!IsUsed || age >= HoldSeconds)
                return;
            if (isDeadly)
                mark.Fade(1, 0, DeadlyFadeSeconds, Motion.Leave, delay: DeadlyHoldSeconds);
            else
                mark.Fade(0, 0, HurtRim.FadeSeconds, Motion.Leave, delay: Math.Max(0, HurtRim.HoldSeconds - age));
        }

        /// <summary>Turns the mark towards the shooter, seen from above.</summary>
        public void PointAt(Transform eyes, Vector2 reach, bool hidesAhead)
        {
            Vector3 ahead = Vector3.Normalize(eyes.Forward with { Y = 0 });
            Angle = MathF.Atan2(Vector3.Dot(-direction, eyes.Right), Vector3.Dot(-direction, ahead));
            float scale = float.Lerp(LeastScale, MostScale, Severity), shown = scale * float.Lerp(1, PlainScale, shrunk);
            float away = Math.Min(reach.X, reach.Y / MathF.Abs(MathF.Cos(Angle))) + (Width * shape * (scale - shown));   // it shrinks away from the crosshair
            mark.Rectangle.SizeDelta = new Vector2(Width, Width * shape) * shown;
            mark.Rectangle.Pivot = new(0.5f, -away / mark.Rectangle.SizeDelta.Y);   // it turns around the crosshair
            mark.Rectangle.Rotation = -float.RadiansToDegrees(Angle);
            picture.Enabled = !isOver && (!hidesAhead || MathF.Abs(Angle) > Ahead);
        }
    }
}
