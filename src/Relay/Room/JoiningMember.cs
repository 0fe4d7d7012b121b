/*
 * Reads one member's entry field by field in wire order, advancing the caller's reader by ref so
 * that it stands behind the entry afterwards.
 */
namespace Quorvane.Relay;

/// <summary>A member as the relay describes them.</summary>
readonly struct JoiningMember
{
    public JoiningMember(ref WireReader reader)
    {
        ActorNumber = (int)reader.UInt();
        UserId = reader.Text(Limits.NameBytes);
        IsInactive = reader.Bool();
        Properties = WireValue.ReadTable(ref reader);
    }

    public int ActorNumber { get; }

    public string UserId { get; }

    public bool IsInactive { get; }

    public PropertyTable Properties { get; }
}
