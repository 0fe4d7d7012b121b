using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Effects;

/// <summary>
/// Takes a friend out of the picture who would fill it: players pass through doors side by side, and can walk through each other. All others are
/// solid. A face before a wall whose bricks shone through it looked like a fault, and so did somebody who went and came back with each step.
/// </summary>
public sealed class Bystanders : Component
{
    /// <summary>
    /// Metres from the camera to the middle of a body, so that shoulders and hats keep out of the own gun. Who is gone comes back a little farther away
    /// than they went, and not at once.
    /// </summary>
    const float GoneWithin = 1.5f, BackFrom = 1.85f, SecondsGone = 0.5f;

    /// <summary>By so much a gun in the hands brings its owner nearer to whoever is before them, in metres.</summary>
    const float ArmsAhead = 0.4f;

    /// <summary>Nothing of it is drawn.</summary>
    readonly Material unseen = new() { Name = "Unseen", Shading = Shading.Glass, Tint = Color.White with { A = 0 } };

    readonly List<Bystander> gone = [];

    public override void LateUpdate(float seconds)
    {
        if (!PlayerManager.IsCreated)
            return;
        foreach (PlayerController player in PlayerManager.Instance.RemotePlayers)
        {
            if (MayGo(player) && IsWithin(player, GoneWithin) && !IsGone(player))
                gone.Add(new Bystander(player, unseen));
        }

        for (int i = gone.Count - 1; i >= 0; i--)
        {
            Bystander bystander = gone[i];
            if (MayGo(bystander.Player) && bystander.StaysAway(IsWithin(bystander.Player, BackFrom), seconds))
                continue;
            bystander.Restore();
            gone.RemoveAt(i);
        }
    }

    public override void OnDisabled()
    {
        foreach (Bystander bystander in gone)
            bystander.Restore();
        gone.Clear();
    }

    static bool MayGo(PlayerController player) => player.Exists() && player.Health > 0 && player.ViewMode != ViewMode.FPS && player.Team.IsOwn();

    bool IsGone(PlayerController player)
    {
        foreach (Bystander bystander in gone)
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
    sealed class Bystander(PlayerController player, Material unseen)
    {
        readonly List<(Renderer Renderer, Material? Before)> parts = [];
        readonly ContactShadow? shadow = player.Owner.Get<ContactShadow>();
        readonly float shadowSize = player.Owner.Get<ContactShadow>()?.Size ?? 0;
        object? weapon;
        float secondsLeft;

        public PlayerController Player => player;

        /// <returns>False once they come back.</returns>
        public bool StaysAway(bool isNear, float seconds)
        {
            secondsLeft = isNear ? SecondsGone : secondsLeft - seconds;
            if (secondsLeft <= 0)
                return false;
            if (!IsComplete)
            {
                Restore();
                TakeParts();
            }

            shadow?.Size = 0;
            return true;
        }

        public void Restore()
        {
            player.IsOutOfPicture = false;
            shadow?.Size = shadowSize;
            foreach (var (renderer, before) in parts)
            {
                if (renderer.Exists() && renderer.Material == unseen)
                    renderer.Material = before;
            }

            parts.Clear();
        }

        /// <summary>False once they have another weapon in hand, or somebody else has changed their look.</summary>
        bool IsComplete
        {
            get
            {
                foreach (var (renderer, _) in parts)
                {
                    if (renderer.Material != unseen)
                        return false;
                }

                return parts.Count > 0 && player.Weaponry.CurrentWeapon == weapon;
            }
        }

        void TakeParts()
        {
            player.IsOutOfPicture = true;
            weapon = player.Weaponry.CurrentWeapon;
            foreach (Renderer renderer in player.Owner.GetAllBelow<Renderer>())
            {
                parts.Add((renderer, renderer.Material));
                renderer.Material = unseen;
            }
        }
    }
}
