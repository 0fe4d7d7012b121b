using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Effects;

/// <summary>
/// Takes friends out of the picture who are so near that they would fill it: players can walk through each other. All others are solid. As
/// glass or lines they were a muddle with whoever stood behind them.
/// </summary>
public sealed class NearFriends : Component
{
    /// <summary>Metres from the camera to the middle of a body. Who is gone comes back a little farther away than they went.</summary>
    const float GoneWithin = 1.25f, BackFrom = 1.55f;

    /// <summary>So far while the camera shows one's death and who it was.</summary>
    const float GoneWithinAfterDeath = 2.5f;

    const float SecondsToFade = 0.15f;

    readonly List<Friend> faded = [];

    public override void LateUpdate(float seconds)
    {
        if (!PlayerManager.IsCreated)
            return;
        foreach (PlayerController player in PlayerManager.Instance.RemotePlayers)
        {
            if (IsFriend(player) && IsWithin(player, GoneWithin) && !IsFading(player))
                faded.Add(new Friend(player));
        }

        for (int i = faded.Count - 1; i >= 0; i--)
        {
            Friend friend = faded[i];
            if (IsFriend(friend.Player) && friend.Fade(IsWithin(friend.Player, BackFrom), seconds))
                continue;
            friend.Restore();
            faded.RemoveAt(i);
        }
    }

    public override void OnDisabled()
    {
        foreach (Friend friend in faded)
            friend.Restore();
        faded.Clear();
    }

    static bool IsFriend(PlayerController player) =>
        player.Exists() && player.Health > 0 && player.ViewMode != ViewMode.FPS && player.Team.IsOwn();

    bool IsFading(PlayerController player)
    {
        foreach (Friend friend in faded)
        {
            if (friend.Player == player)
                return true;
        }

        return false;
    }

    /// <param name="metres">While the player lives.</param>
    bool IsWithin(PlayerController player, float metres)
    {
        const float height = 1.8f;
        if (PlayerManager.Instance.LocalPlayer == null)
            metres = GoneWithinAfterDeath;
        Vector3 way = player.Transform.Position - Transform.Position;
        return way.Y <= 0 && way.Y >= -height - metres && (way with { Y = 0 }).Length() < metres;
    }

    /// <summary>Body and weapon, and how they looked before.</summary>
    sealed class Friend(PlayerController player)
    {
        readonly List<(Renderer Renderer, Material? Before, Material Glass)> parts = [];
        readonly ContactShadow? shadow = player.Owner.Get<ContactShadow>();
        readonly float shadowSize = player.Owner.Get<ContactShadow>()?.Size ?? 0;
        object? weapon;
        float faded;

        public PlayerController Player => player;

        /// <returns>False once they look as before.</returns>
        public bool Fade(bool isNear, float seconds)
        {
            faded = Math.Clamp(faded + ((isNear ? seconds : -seconds) / SecondsToFade), 0, 1);
            if (faded == 0)
                return false;
            if (!IsComplete)
            {
                Restore();
                TakeParts();
            }

            shadow?.Size = shadowSize * (1 - faded);
            Color tint = Color.White with { A = (byte)(byte.MaxValue * (1 - faded)) };
            foreach (var (_, _, glass) in parts)
                glass.Tint = tint;
            return true;
        }

        public void Restore()
        {
            shadow?.Size = shadowSize;
            foreach (var (renderer, before, glass) in parts)
            {
                if (renderer.Exists() && renderer.Material == glass)
                    renderer.Material = before;
                World.Current.Destroy(glass);
            }

            parts.Clear();
        }

        /// <summary>False once they have another weapon in hand, or somebody else has changed their look.</summary>
        bool IsComplete => parts.Count > 0 && player.Weaponry.CurrentWeapon == weapon && parts.TrueForAll(static part => part.Renderer.Material == part.Glass);

        void TakeParts()
        {
            weapon = player.Weaponry.CurrentWeapon;
            foreach (Renderer renderer in player.Owner.GetAllBelow<Renderer>())
            {
                Material? before = renderer.Material;
                renderer.Material = GlassLook.Of(before);
                parts.Add((renderer, before, renderer.Material));
            }
        }
    }
}
