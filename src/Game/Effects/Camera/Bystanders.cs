using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Effects;

/// <summary>
/// Lets a friend fade out of the picture who would fill it: players pass through doors side by side, and can walk through each other. Nobody stays half
/// there, and all others are solid: a face before a wall whose bricks shone through it looked like a fault.
/// </summary>
public sealed class Bystanders : Component
{
    /// <summary>
    /// Metres from the camera to the middle of a body, so that shoulders and hats keep out of the own gun. Who is gone comes back a little farther away
    /// than they went, and not at once.
    /// </summary>
    const float GoneWithin = 1.35f, BackFrom = 1.65f, SecondsGone = 0.3f;

    /// <summary>So long they take to go, and to come back: between one picture and the next, friends vanished and stood there again.</summary>
    const float SecondsToFade = 0.11f;

    /// <summary>The line fades between these distances. Whoever is in somebody would see it from inside, and all over the picture. Metres.</summary>
    const float NoLineWithin = 0.6f, LineFrom = 0.9f;

    /// <summary>In pixels, and from 0 to 1.</summary>
    const float LineWidth = 2, LineOpacity = 0.6f;

    /// <summary>By so much a gun in the hands brings its owner nearer to whoever is before them, in metres.</summary>
    const float ArmsAhead = 0.4f;

    readonly List<Bystander> fading = [];

    public override void LateUpdate(float seconds)
    {
        if (!PlayerManager.IsCreated)
            return;
        foreach (PlayerController player in PlayerManager.Instance.RemotePlayers)
        {
            if (MayGo(player) && IsWithin(player, GoneWithin) && !IsFading(player))
                fading.Add(new Bystander(player));
        }

        for (int i = fading.Count - 1; i >= 0; i--)
        {
            Bystander bystander = fading[i];
            if (MayGo(bystander.Player) && bystander.Fade(IsWithin(bystander.Player, bystander.ComesBack ? GoneWithin : BackFrom), seconds))
            {
                float metres = ((bystander.Player.Transform.Position - Transform.Position) with { Y = 0 }).Length();
                bystander.DrawLine(Math.Clamp((metres - NoLineWithin) / (LineFrom - NoLineWithin), 0, 1));
                continue;
            }

            bystander.Restore();
            fading.RemoveAt(i);
        }
    }

    public override void OnDisabled()
    {
        foreach (Bystander bystander in fading)
            bystander.Restore();
        fading.Clear();
    }

    static bool MayGo(PlayerController player) => player.Exists() && player.Health > 0 && player.ViewMode != ViewMode.FPS && player.Team.IsOwn();

    bool IsFading(PlayerController player)
    {
        foreach (Bystander bystander in fading)
        {
            if (bystander.Player == player)
                return true;
        }

        return false;
    }

    bool IsWithin(PlayerController player, float metres)
    {
        const float height = 1.8f;
        Vector3 way = player.Transform.Position - Transform.Position;
        way += player.Transform.Forward * Math.Clamp(-Vector3.Dot(way, player.Transform.Forward), 0, ArmsAhead);
        return way.Y <= 0 && way.Y >= -height - metres && (way with { Y = 0 }).Length() < metres;
    }

    /// <summary>Body and weapon, and how they looked before.</summary>
    sealed class Bystander(PlayerController player)
    {
        readonly List<(Renderer Renderer, Material? Before, Material Glass)> parts = [];
        readonly ContactShadow? shadow = player.Owner.Get<ContactShadow>();
        readonly float shadowSize = player.Owner.Get<ContactShadow>()?.Size ?? 0;
        object? weapon;
        float secondsLeft;
        float opacity = 1;

        public PlayerController Player => player;

        public bool ComesBack => secondsLeft <= 0;

        /// <returns>False once they are back.</returns>
        public bool Fade(bool isNear, float seconds)
        {
            secondsLeft = isNear ? SecondsGone : secondsLeft - seconds;
            opacity = Math.Clamp(opacity + ((ComesBack ? seconds : -seconds) / SecondsToFade), 0, 1);
            if (ComesBack && opacity >= 1)
                return false;
            if (!IsComplete)
            {
                Restore();
                TakeParts();
            }

            player.IsOutOfPicture = !ComesBack;
            shadow?.Size = shadowSize * opacity;
            foreach (var (_, before, glass) in parts)
                glass.Tint = (before?.Tint ?? Color.White) with { A = (byte)(byte.MaxValue * opacity) };
            return true;
        }

        /// <summary>Round the body alone: their gun may reach the eye.</summary>
        public void DrawLine(float share)
        {
            Color color = (player.Team == Team.Ct ? Colors.Ct : Colors.Tr).Light with { A = (byte)(byte.MaxValue * LineOpacity * share * (1 - opacity)) };
            foreach (var (renderer, _, _) in parts)
            {
                if (renderer is SkinnedMeshRenderer)
                    renderer.Outline = color.A == 0 ? null : new Outline(color, LineWidth, player.OwnerId);
            }
        }

        public void Restore()
        {
            player.IsOutOfPicture = false;
            shadow?.Size = shadowSize;
            foreach (var (renderer, before, glass) in parts)
            {
                if (!renderer.Exists())
                    continue;
                renderer.Outline = null;
                if (renderer.Material == glass)
                    renderer.Material = before;
            }

            parts.Clear();
        }

        /// <summary>False once they have another weapon in hand, or somebody else has changed their look.</summary>
        bool IsComplete
        {
            get
            {
                foreach (var (renderer, _, glass) in parts)
                {
                    if (renderer.Material != glass)
                        return false;
                }

                return parts.Count > 0 && player.Weaponry.CurrentWeapon == weapon;
            }
        }

        void TakeParts()
        {
            weapon = player.Weaponry.CurrentWeapon;
            foreach (Renderer renderer in player.Owner.GetAllBelow<Renderer>())
            {
                Material? before = renderer.Material;
                var glass = new Material { Name = "Bystander", Shading = Shading.Glass, Texture = before?.Texture, CoversColors = before?.CoversColors == true };
                parts.Add((renderer, before, glass));
                renderer.Material = glass;
            }
        }
    }
}
