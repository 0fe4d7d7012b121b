using Quorvane.Engine;

namespace Quorvane.Zandrove.Matchmaking;

/// <summary>A region and how far away it is. A click chooses it.</summary>
public sealed class RegionSelectRow : View
{
    public required Text RegionNameText { get; set; }

    public required Text PingText { get; set; }

    [NotCloned]
    public Action? Clicked { get; set; }

    public override void OnCreated() => this.GetRequiredComponent<Button>().Clicked += () => Clicked?.Invoke();
}
