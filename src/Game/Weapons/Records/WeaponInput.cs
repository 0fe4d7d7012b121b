namespace Quorvane.Zandrove.Weapons;

/// <summary>What the player wants of the weapon in one frame.</summary>
/// <param name="Fire">The fire control is held.</param>
/// <param name="Aim">The aim control was pressed.</param>
/// <param name="Reload">The reload control was pressed.</param>
/// <param name="Action">The action control is held: plant, defuse.</param>
/// <param name="Inspect">The inspect control was pressed.</param>
public record struct WeaponInput(bool Fire, bool Aim, bool Reload, bool Action, bool Inspect) : INetRecord
{
    public readonly void Serialize(NetWriter writer)
    {
        writer.Bool(Fire);
        writer.Bool(Aim);
        writer.Bool(Reload);
        writer.Bool(Action);
        writer.Bool(Inspect);
    }

    public void Deserialize(ref NetReader reader)
    {
        Fire = reader.Bool();
        Aim = reader.Bool();
        Reload = reader.Bool();
        Action = reader.Bool();
        Inspect = reader.Bool();
    }
}
