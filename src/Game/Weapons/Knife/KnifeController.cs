namespace Quorvane.Zandrove.Weapons;

/// <summary>The weapon that everybody has.</summary>
public sealed class KnifeController : WeaponController
{
    readonly KnifeSnapshot snapshot = new();

    public override WeaponCategory Category => WeaponCategory.Knife;

    public new KnifeParameters Parameters => (KnifeParameters)base.Parameters;

    public override bool CanDrop() => false;

    public override WeaponSnapshot BuildSnapshot()
    {
        snapshot.Time = Time;
        return snapshot;
    }
}
