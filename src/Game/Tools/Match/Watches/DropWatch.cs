using Quorvane.Engine;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>The same weapons lie on the ground for everybody, with the same rounds, and where somebody can reach them.</summary>
sealed class DropWatch : MatchWatch
{
    const float DeepestPlace = -40;

    public override void Describe(MatchDigest digest)
    {
        if (!WeaponDropManager.Exists)
            return;
        IReadOnlyList<WeaponDropController> drops = WeaponDropManager.Instance.Drops;
        for (int i = 0; i < drops.Count; i++)
        {
            WeaponDropState state = drops[i].State;
            digest.Add("weapon on the ground", drops[i].DropId, (double)state.WeaponId);
            digest.Add("its owner", drops[i].DropId, state.OwnerViewId);
            digest.Add("its rounds", drops[i].DropId, (state.MagazineAmmo * 1000) + state.ReserveAmmo);
        }
    }

    public override string? FindFault(float seconds)
    {
        if (!WeaponDropManager.Exists)
            return null;
        foreach (WeaponDropController drop in WeaponDropManager.Instance.Drops)
        {
            if (!drop.IsRunning || drop.Transform.Position.Y < DeepestPlace)
                return $"The {drop.WeaponId} {drop.DropId} on the ground is at {drop.Transform.Position}, where nobody finds it.";
        }

        return null;
    }

    public override string? FindFaultAtEnd()
    {
        if (RelayNetwork.Client.Room != null)
            return null;   // the line was lost before the room could be left: all goes with the scene
        int left = World.Current.FindComponents<WeaponDropController>().Count(static drop => drop.Owner.Parent?.Get<FallenWeapons>() == null);
        return left == 0 ? null : $"{left} weapons still lie on the ground when the match is left.";
    }
}
