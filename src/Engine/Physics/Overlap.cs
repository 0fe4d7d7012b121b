namespace Quorvane.Engine;

/// <summary>Two colliders that overlap, at least one of them a trigger.</summary>
sealed class Overlap(Collider a, Collider b)
{
    public Collider A => a;

    public Collider B => b;

    /// <summary>Found again in the search that is running.</summary>
    public bool IsSeen { get; set; }

    public bool HasEnded { get; set; }

    public Collider Other(Collider own) => own == a ? b : a;
}
