using Quorvane.Engine;

namespace Quorvane.Zandrove.Controls;

/// <summary>The shop's key. It always answers, also while its button is hidden.</summary>
public sealed class ShopKey : Component
{
    public required Action Pressed { get; init; }

    public override void Update(float seconds)
    {
        if (World.Input.WentDown(Key.B))
            Pressed();
    }
}
