using Quorvane.Engine;
using Quorvane.Vorn;

namespace Quorvane.Zandrove.Inventory;

/// <summary>What is heard while things come into being.</summary>
static class ThingSounds
{
    const int Variants = 3;

    public static void PlayShake() => Play("interface/case_shake");

    public static void PlayLid() => Play("interface/case_open");

    /// <summary>One thing passes the marker of a case.</summary>
    public static void PlayPass() => Play($"interface/case_pass_{World.Current.Random.Range(1, Variants + 1)}");

    /// <summary>One of the ten flies to the middle.</summary>
    public static void PlayFlight() => Play($"interface/craft_{World.Current.Random.Range(1, Variants + 1)}");

    /// <summary>The rarer, the more there is to hear.</summary>
    public static void PlayWon(ItemRarity rarity)
    {
        if (rarity != ItemRarity.None)
            Play($"interface/won_{rarity.ToString().ToLowerInvariant()}");
    }

    static void Play(string clip) => AudioManager.Instance.Play(clip);
}
