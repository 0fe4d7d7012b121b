using Quorvane.Engine;

namespace Quorvane.Zandrove.Controls;

/// <summary>A key that always answers, also while its button is hidden: then it says why there is nothing to open.</summary>
public sealed class AnsweringKey : Component
{
    public required Key Key { get; init; }

    public required Action Pressed { get; init; }

    public override void Update(float seconds)
    {
        if (World.Input.WentDown(Key))
            Pressed();
    }
}
