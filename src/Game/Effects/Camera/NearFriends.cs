using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Effects;

/// <summary>Lets players look through friends who stand right before the camera, and through their weapons: one aims past them at somebody.</summary>
public sealed class NearFriends : Component
{
    /// <summary>Metres from the camera to the middle of a body. Between the two, nothing changes: who stands there would flicker.</summary>
    const float FadesWithin = 1.5f, ReturnsFrom = 1.7f;

    /// <summary>So many times farther off, they are looked through where one aims, and while the camera shows one's death and who it was.</summary>
    const float FartherInMiddle = 1.7f;

    /// <summary>Cosine of the angle to each side that counts as the middle of the picture.</summary>
    const float Middle = 0.95f;

    const float SecondsToFade = 0.12f;

    const byte Clearest = 70;

    readonly List<Friend> faded = [];

    public override void LateUpdate(float seconds)
    {
        for (int i = faded.Count - 1; i >= 0; i--)
        {
            if (IsNear(faded[i].Player, ReturnsFrom) && faded[i].IsComplete)
            {
                faded[i].Fade(seconds / SecondsToFade);
                continue;
            }

            faded[i].Restore();
            faded.RemoveAt(i);
        }

        if (!PlayerManager.IsCreated)
            return;
        foreach (PlayerController player in PlayerManager.Instance.RemotePlayers)
        {
            if (IsNear(player, FadesWithin) && !IsFaded(player))
                faded.Add(new Friend(player));
        }
    }

    public override void OnDisabled()
    {
        foreach (Friend friend in faded)
            friend.Restore();
        faded.Clear();
    }

    bool IsNear(PlayerController player, float distance)
    {
        if (!player.Exists() || player.Health <= 0 || player.ViewMode == ViewMode.FPS || player.Team != RelayNetwork.Client.LocalPlayer.GetTeam())
            return false;
        const float height = 1.8f;
        Vector3 way = Transform.Position - player.Transform.Position;
        if (way.Y < 0 || way.Y > height + distance)
            return false;
        way.Y = 0;
        if (PlayerManager.Instance.LocalPlayer == null || Vector3.Dot(-way, Transform.Forward) > way.Length() * Middle)
            distance *= FartherInMiddle;
        return way.LengthSquared() < distance * distance;
    }

    bool IsFaded(PlayerController player)
    {
        foreach (Friend friend in faded)
        {
            if (friend.Player == player)
                return true;
        }

        return false;
    }

    /// <summary>Body and weapon, and how they looked before.</summary>
    sealed class Friend
    {
        readonly (Renderer Renderer, Material? Before, Material Glass)[] parts;
        readonly object? weapon;
        float faded;

        public Friend(PlayerController player)
        {
            Player = player;
            weapon = player.Weaponry.CurrentWeapon;
            parts = [.. player.Owner.GetAllBelow<Renderer>().Select(static renderer =>
            {
                Material? before = renderer.Material;
                renderer.Material = new Material { Name = "Near", Shading = Shading.Glass, Texture = before?.Texture, CoversColors = before?.CoversColors == true };
                return (renderer, before, renderer.Material);
            })];
            Fade(0);
        }

        public PlayerController Player { get; }

        /// <summary>False once they have another weapon in hand, or somebody else has changed their look.</summary>
        public bool IsComplete => Player.Weaponry.CurrentWeapon == weapon && Array.TrueForAll(parts, static part => part.Renderer.Material == part.Glass);

        /// <param name="more">Of all the way.</param>
        public void Fade(float more)
        {
            if (faded >= 1 && more > 0)
                return;
            faded = Math.Min(1, faded + more);
            foreach (var (_, _, glass) in parts)
                glass.Tint = Color.White with { A = (byte)float.Lerp(byte.MaxValue, Clearest, faded) };
        }

        public void Restore()
        {
            foreach (var (renderer, before, glass) in parts)
            {
                if (renderer.Exists() && renderer.Material == glass)
                    renderer.Material = before;
                World.Current.Destroy(glass);
            }
        }
    }
}
