namespace Quorvane.Engine;

/// <summary>Two colliders that overlap, at least one of them a trigger.</summary>
sealed class Overlap(Collider a, Collider b)
{
    public Collider A => a;

    public Collider B => b;

    /// <summary>Found again in the search that is running.</summary>
    public bool IsSeen { get; set; }

    public bool HasEnded { get; set; }

    /// <summary>Whether each side heard that it began. Only then does it hear of the end, so that both always balance.</summary>
    public bool IsKnownToA { get; set; }

    public bool IsKnownToB { get; set; }

    public Collider Other(Collider own) => own == a ? b : a;
}
