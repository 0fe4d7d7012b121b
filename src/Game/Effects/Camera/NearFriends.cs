using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Effects;

/// <summary>
/// Lets players look through friends and their weapons. Whoever comes near before the camera turns to thin glass, the more the nearer they are.
/// Of those between it and an enemy at whom one aims, only a line is left. All others stay solid: whoever passed the crosshair became a ghost,
/// and one wondered where they had gone.
/// </summary>
public sealed class NearFriends : Component
{
    /// <summary>Metres from the camera to the middle of a body: between them, friends turn to glass.</summary>
    const float FadesFrom = 2.7f, GlassWithin = 1.4f;

    /// <summary>Metres from the middle of a body to where one aims. Who stands farther aside is no glass: they hide nothing that one looks at.</summary>
    const float SolidBeside = 0.9f, GlassBeside = 0.5f;

    /// <summary>How much one sees through glass. With all of it, one wondered where they had gone.</summary>
    const float Clearness = 0.78f;

    /// <summary>So near, one would look into their body.</summary>
    const float Touching = 0.6f;

    /// <summary>Metres from the middle of a body to its side.</summary>
    const float HalfBody = 0.4f;

    /// <summary>So far while the camera shows one's death and who it was.</summary>
    const float FadesWithinAfterDeath = 2.5f;

    /// <summary>Cosine of the angle between where one aims and the enemy who shall be seen: the next movement of the hand may go there.</summary>
    const float Aimed = 0.97f;

    /// <summary>Metres from the middle of an enemy to their side.</summary>
    const float HalfEnemy = 0.3f;

    /// <summary>Of the enemy, in metres: what one has to see.</summary>
    const float ChestHeight = 1.3f;

    const float SecondsToFade = 0.12f;

    /// <summary>Nobody shoots at whoever is behind: this may take its time.</summary>
    const float SecondsToGlass = 0.3f;

    /// <summary>All three walk, and the crosshair moves: who came back at once would flicker.</summary>
    const float SecondsToStay = 0.5f;

    /// <summary>Of the line.</summary>
    const byte Opacity = 230;

    /// <summary>Metres from the camera to the middle of a body: nearer, its line is a scribble across half of the picture, and farther away it is whole.</summary>
    const float LineFrom = 1, WholeLineFrom = 1.7f;

    readonly List<Friend> faded = [];

    public override void LateUpdate(float seconds)
    {
        if (!PlayerManager.IsCreated)
            return;
        foreach (PlayerController player in PlayerManager.Instance.RemotePlayers)
        {
            if (!IsFriend(player))
                continue;
            if (HidesEnemy(player))
                Find(player).HidesFor = SecondsToStay;
            else if (ClearnessOf(player) > 0)
                Find(player);
        }

        for (int i = faded.Count - 1; i >= 0; i--)
        {
            Friend friend = faded[i];
            friend.HidesFor -= seconds;
            if (IsFriend(friend.Player) && friend.Fade(ClearnessOf(friend.Player), seconds, Transform.Position))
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

    /// <summary>How much one shall see through a friend who is near: 0 is nothing, 1 all.</summary>
    float ClearnessOf(PlayerController player)
    {
        const float height = 1.8f;
        Vector3 way = player.Transform.Position - Transform.Position, level = way with { Y = 0 };
        float distance = level.Length();
        bool isDead = PlayerManager.Instance.LocalPlayer == null;
        float near = isDead ? FadesWithinAfterDeath : FadesFrom;
        if (distance > near || way.Y > 0 || way.Y < -height - near)
            return 0;
        if (isDead || distance < Touching)
            return 1;
        Vector3 ahead = Vector3.Normalize(Transform.Forward with { Y = 0 });
        float before = Vector3.Dot(level, ahead), beside = Vector3.Distance(level, ahead * before);
        return before <= 0 ? 0 : Clearness * Math.Clamp((FadesFrom - distance) / (FadesFrom - GlassWithin), 0, 1) * Math.Clamp((SolidBeside - beside) / (SolidBeside - GlassBeside), 0, 1);
    }

    /// <summary>Whether somebody stands behind the friend who would be seen without them.</summary>
    bool HidesEnemy(PlayerController friend)
    {
        Vector3 eye = Transform.Position;
        foreach (PlayerController enemy in PlayerManager.Instance.RemotePlayers)
        {
            if (enemy.Team == friend.Team || enemy.Health < 1)
                continue;
            Vector3 chest = enemy.Transform.Position + (Vector3.UnitY * ChestHeight), way = chest - eye;
            if (Vector3.Dot(way, Transform.Forward) > way.Length() * Aimed && IsOnWay(friend.Transform.Position - eye, way) && CameraRoom.Sees(World, eye, chest, HalfBody))
                return true;
        }

        return false;
    }

    /// <param name="feet">Of somebody, from the eyes.</param>
    /// <param name="way">From the eyes.</param>
    static bool IsOnWay(Vector3 feet, Vector3 way)
    {
        const float height = 1.8f;
        Vector3 level = way with { Y = 0 };
        float part = Vector3.Dot(feet with { Y = 0 }, level) / Math.Max(level.LengthSquared(), 0.01f);
        if (part is <= 0 or >= 1 || Vector3.Distance(feet with { Y = 0 }, level * part) > HalfBody + (HalfEnemy * part))
            return false;
        float above = (way.Y * part) - feet.Y;
        return above is > 0 and < height;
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
        readonly List<(Renderer Renderer, Material? Before, Material Glass, Material Ghost)> parts = [];
        readonly ContactShadow? shadow = player.Owner.Get<ContactShadow>();
        readonly float shadowSize = player.Owner.Get<ContactShadow>()?.Size ?? 0;
        object? weapon;
        float faded;

        public PlayerController Player => player;

        /// <summary>Seconds for which they still stand before an enemy.</summary>
        public float HidesFor { get; set; }

        /// <param name="clearness">Where they are.</param>
        /// <param name="seconds">Since the last time.</param>
        /// <param name="eye">Of whoever looks through them.</param>
        /// <returns>False once they look as before.</returns>
        public bool Fade(float clearness, float seconds, Vector3 eye)
        {
            float wanted = HidesFor > 0 ? 1 : clearness, most = seconds / (wanted == 1 || faded > Clearness ? SecondsToFade : SecondsToGlass);
            faded += Math.Clamp(wanted - faded, -most, most);
            if (faded == 0)
                return false;
            if (!IsComplete)
            {
                Restore();
                TakeParts();
            }

            // It tells whoever aims that a friend is there. In the picture of one's own death it would only be in the way.
            float distance = ((player.Transform.Position - eye) with { Y = 0 }).Length(), shown = Math.Clamp((distance - LineFrom) / (WholeLineFrom - LineFrom), 0, 1);
            bool isGhost = faded == 1 && HidesFor > 0 && shown > 0 && PlayerManager.Instance.LocalPlayer != null;
            Color line = HighlightEffect.ColorOf(player.Team) with { A = (byte)(Opacity * shown) };
            shadow?.Size = shadowSize * (1 - faded);
            Color tint = Color.White with { A = (byte)(byte.MaxValue * (1 - faded)) };
            foreach (var (renderer, _, glass, ghost) in parts)
            {
                glass.Tint = tint;
                ghost.Tint = line;
                renderer.Material = isGhost ? ghost : glass;
            }

            return true;
        }

        public void Restore()
        {
            shadow?.Size = shadowSize;
            foreach (var (renderer, before, glass, ghost) in parts)
            {
                if (renderer.Exists() && (renderer.Material == glass || renderer.Material == ghost))
                    renderer.Material = before;
                World.Current.Destroy(glass);
                World.Current.Destroy(ghost);
            }

            parts.Clear();
        }

        /// <summary>False once they have another weapon in hand, or somebody else has changed their look.</summary>
        bool IsComplete => parts.Count > 0 && player.Weaponry.CurrentWeapon == weapon && parts.TrueForAll(static part => part.Renderer.Material == part.Glass || part.Renderer.Material == part.Ghost);

        void TakeParts()
        {
            weapon = player.Weaponry.CurrentWeapon;
            foreach (Renderer renderer in player.Owner.GetAllBelow<Renderer>())
            {
                Material? before = renderer.Material;
                renderer.Material = GlassLook.Of(before);
                parts.Add((renderer, before, renderer.Material, new Material { Name = "Ghost", Shading = Shading.Ghost }));
            }
        }
    }
}
