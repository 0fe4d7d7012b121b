using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>The layers of scene objects, for cameras, rays and triggers.</summary>
public static class Layers
{
    public const int Default = 0;

    /// <summary>Arms and weapon in front of the player's own eyes.</summary>
    public const int FirstPerson = 8;

    /// <summary>Probes that find out whether there is room for a player's head.</summary>
    public const int HeadProbe = 9;

    /// <summary>Weapons that lie about.</summary>
    public const int DroppedWeapon = 10;

    /// <summary>The parts of a player's body that a bullet can hit.</summary>
    public const int PlayerHitbox = 11;

    /// <summary>The body around a player, which rays meet before the hitboxes are opened.</summary>
    public const int PlayerBody = 12;

    /// <summary>Rails, balustrades and invisible walls: they stop players and what lies loose, but neither bullets nor looks.</summary>
    public const int Fence = 13;

    /// <summary>What stops or slows a bullet, and what feet stand on.</summary>
    public const int Bullet = 14;

    /// <summary>The dead.</summary>
    public const int FallenBody = 15;

    /// <summary>Thick boxes under floors and stairs. What lies loose would sink through anything thinner; nothing else meets them.</summary>
    public const int LooseGround = 16;

    /// <summary>What hides players from each other.</summary>
    public const int DynamicOcclusion = 19;

    /// <summary>Zones that listeners walk into.</summary>
    public const int ZoneTrigger = 20;

    /// <summary>Who hears zones.</summary>
    public const int ZoneListener = 21;

    /// <summary>Fire, dust and trails of bullets. In a picture that stands, they would hang in the air.</summary>
    public const int Bursts = 22;

    // For whoever looks layers up by their names.
    public const string PlayerHitboxName = "PlayerHitbox";

    public const string BulletName = "BulletLayer";

    public const string DynamicOcclusionName = "DynamicOcclusion";

    public const uint DefaultMask = 1u << Default;

    public const uint BulletMask = 1u << Bullet;

    /// <summary>All that stands in a player's way.</summary>
    public const uint SolidMask = BulletMask | (1u << Fence);

    public const uint LooseGroundMask = 1u << LooseGround;

    public const uint DynamicOcclusionMask = 1u << DynamicOcclusion;

    /// <summary>Says what stops what. Before players and bodies are there.</summary>
    public static void SetUp(Physics physics)
    {
        for (int layer = 0; layer < 32; layer++)
        {
            physics.SetLayersMeet(PlayerBody, layer, false);   // only rays look for these two
            physics.SetLayersMeet(DynamicOcclusion, layer, false);
            physics.SetLayersMeet(ZoneTrigger, layer, layer == ZoneListener);
            physics.SetLayersMeet(ZoneListener, layer, layer == ZoneTrigger);
            physics.SetLayersMeet(LooseGround, layer, layer is FallenBody or DroppedWeapon);
            physics.SetLayersMeet(DroppedWeapon, layer, layer is Bullet or Fence or LooseGround);
            physics.SetLayersMeet(FallenBody, layer, layer is Bullet or Fence or FallenBody or LooseGround);
        }
    }
}
