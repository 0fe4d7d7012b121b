using System.Collections.Immutable;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Settings.Controls;

/// <summary>Keeps on a cap what the player presses there, also when they choose another key during a match.</summary>
public sealed class PlayerKeyCap : Component
{
    /// <summary>One, or a few that belong together.</summary>
    public required ImmutableArray<Key> Usual { get; init; }

    public override void OnCreated()
    {
        ControlsSettingsStore.Instance.Changed += Show;
        Show(ControlsSettingsStore.Instance.Current);
    }

    public override void OnDestroyed() => ControlsSettingsStore.Instance.Changed -= Show;

    void Show(ControlsSettings settings) => Owner.NameKey(string.Join(' ', Usual.Select(PlayerKeys.NameFor)));
}

public static class PlayerKeyParts
{
    /// <summary>The cap of the key that the player has chosen in place of the usual one.</summary>
    public static SceneObject AddPlayerKey(this SceneObject parent, string name, params ImmutableArray<Key> usual)
    {
        SceneObject cap = parent.AddKey(name, new Rectangle(), "");
        cap.Add(new PlayerKeyCap { Usual = usual });
        return cap;
    }
}
