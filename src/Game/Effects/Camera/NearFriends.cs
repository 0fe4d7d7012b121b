using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Effects;

/// <summary>Lets players look through friends who stand right before the camera or where one aims, and through their weapons.</summary>
public sealed class NearFriends : Component
{
    /// <summary>Metres from the camera to the middle of a body.</summary>
    const float FadesWithin = 1.5f;

    /// <summary>So far while the camera shows one's death and who it was.</summary>
    const float FadesWithinAfterDeath = 2.5f;

    /// <summary>Metres. Farther off, a friend under the crosshair hides little, and one would wonder where they have gone.</summary>
    const float AimsPastWithin = 8;

    /// <summary>Metres from the middle of a body to where one aims: half of the body, and somebody beside it.</summary>
    const float NearAim = 0.65f;

    const float SecondsToFade = 0.15f;

    /// <summary>Both walk, and the crosshair moves: who came back at once would flicker.</summary>
    const float SecondsToStay = 0.5f;

    const byte Clearest = 70;

    readonly List<Friend> faded = [];

    public override void LateUpdate(float seconds)
    {
        if (!PlayerManager.IsCreated)
            return;
        foreach (PlayerController player in PlayerManager.Instance.RemotePlayers)
        {
            if (IsFriend(player) && IsInTheWay(player))
                Find(player).SecondsLeft = SecondsToStay;
        }

        for (int i = faded.Count - 1; i >= 0; i--)
        {
            Friend friend = faded[i];
            friend.SecondsLeft -= seconds;
            if (IsFriend(friend.Player) && friend.Fade(friend.SecondsLeft > 0 ? seconds / SecondsToFade : -seconds / SecondsToFade))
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
        player.Exists() && player.Health > 0 && player.ViewMode != ViewMode.FPS && player.Team == RelayNetwork.Client.LocalPlayer.GetTeam();

    bool IsInTheWay(PlayerController player)
    {
        const float height = 1.8f;
        Vector3 way = player.Transform.Position - Transform.Position;
        float distance = (way with { Y = 0 }).Length();
        float near = PlayerManager.Instance.LocalPlayer == null ? FadesWithinAfterDeath : FadesWithin;
        if (distance < near && way.Y <= 0 && way.Y > -height - near)
            return true;

        // Where one aims, beside the middle of the body.
        Vector3 aim = Transform.Forward;
        float level = (aim with { Y = 0 }).Length();
        float along = Vector3.Dot(way with { Y = 0 }, aim with { Y = 0 }) / Math.Max(level, 0.01f);
        if (along <= 0 || along > AimsPastWithin || (distance * distance) - (along * along) > NearAim * NearAim)
            return false;
        float above = (aim.Y / Math.Max(level, 0.01f) * along) - way.Y;
        return above > -NearAim && above < height + NearAim;
    }

    Friend Find(PlayerController player)
    {
        foreach (Friend friend in faded)
        {
            if (friend.Player == player)
                return friend;
        }

        var added = new Friend(player);
        faded.Add(added);
        return added;
    }

    /// <summary>Body and weapon, and how they looked before.</summary>
    sealed class Friend(PlayerController player)
    {
        readonly List<(Renderer Renderer, Material? Before, Material Glass)> parts = [];
        object? weapon;
        float faded;

        public PlayerController Player => player;

        public float SecondsLeft { get; set; }

        /// <param name="more">Of all the way; less than 0 on the way back.</param>
        /// <returns>False once they look as before.</returns>
        public bool Fade(float more)
        {
            faded = Math.Clamp(faded + more, 0, 1);
            if (faded == 0)
                return false;
            if (!IsComplete)
            {
                Restore();
                TakeParts();
            }

            Color tint = Color.White with { A = (byte)float.Lerp(byte.MaxValue, Clearest, faded) };
            foreach (var (_, _, glass) in parts)
                glass.Tint = tint;
            return true;
        }

        public void Restore()
        {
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
