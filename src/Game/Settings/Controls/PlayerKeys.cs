using System.Collections.Immutable;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Settings.Controls;

/// <summary>
/// Which key does what, where players want it otherwise. All code asks for the usual keys, and <see cref="Input.ChosenKeys"/> answers for the
/// chosen ones. Numbers, Enter, Escape and F11 mean the same for everybody.
/// </summary>
public static class PlayerKeys
{
    /// <summary>The usual keys that a player can change, in the order of the settings.</summary>
    public static ImmutableArray<(Key Usual, Func<string> Meaning)> All { get; } =
    [
        (Key.W, static () => LocalizedTerms.Keys.Forward),
        (Key.S, static () => LocalizedTerms.Keys.Back),
        (Key.A, static () => LocalizedTerms.Keys.Left),
        (Key.D, static () => LocalizedTerms.Keys.Right),
        (Key.Space, static () => LocalizedTerms.Tutorial.Jump),
        (Key.LeftControl, static () => LocalizedTerms.Tutorial.Crouch),
        (Key.R, static () => LocalizedTerms.Tutorial.Reload),
        (Key.F, static () => LocalizedTerms.Keys.Inspect),
        (Key.E, static () => LocalizedTerms.Keys.Use),
        (Key.G, static () => LocalizedTerms.Keys.Drop),
        (Key.B, static () => LocalizedTerms.Keys.Shop),
        (Key.Q, static () => LocalizedTerms.Keys.Map),
        (Key.Tab, static () => LocalizedTerms.Keys.Scores),
        (Key.M, static () => LocalizedTerms.Keys.Chat),
        (Key.V, static () => LocalizedTerms.Keys.Talk),
    ];

    public static bool IsFree(Key key) =>
        key is not (Key.None or Key.Escape or Key.Enter or Key.KeypadEnter or Key.F11 or Key.PrintScreen or Key.LeftSuper or Key.RightSuper)
        && key is not (>= Key.D0 and <= Key.D9) && Enum.IsDefined(key);

    /// <summary>Gives a meaning to another key. What that key meant before moves to the one that is left.</summary>
    public static ImmutableDictionary<Key, Key> Change(IReadOnlyDictionary<Key, Key> chosen, Key usual, Key wanted)
    {
        Key left = chosen.GetValueOrDefault(usual, usual);
        var changed = chosen.ToImmutableDictionary();
        foreach (var (other, _) in All)
        {
            if (chosen.GetValueOrDefault(other, other) == wanted)
                changed = changed.SetItem(other, left);
        }

        return changed.SetItem(usual, wanted);
    }

    /// <summary>Of what was stored, which may hold anything: the usual keys hold unless each meaning has a key of its own.</summary>
    public static ImmutableDictionary<Key, Key> Valid(IReadOnlyDictionary<Key, Key> stored)
    {
        Key[] keys = [.. All.Select(entry => stored.GetValueOrDefault(entry.Usual, entry.Usual))];
        return keys.All(IsFree) && keys.Distinct().Count() == keys.Length
            ? All.Zip(keys).Where(static pair => pair.First.Usual != pair.Second).ToImmutableDictionary(static pair => pair.First.Usual, static pair => pair.Second)
            : ImmutableDictionary<Key, Key>.Empty;
    }

    /// <summary>What stands on the cap of the key that the player has chosen in place of a usual one.</summary>
    public static string NameFor(Key usual) => NameOf(World.Current.Input.ChosenKeys.GetValueOrDefault(usual, usual));

    public static string NameOf(Key key) => key switch
    {
        Key.MouseMiddle => LocalizedTerms.Keys.MouseButton.With(3),
        Key.MouseSide => LocalizedTerms.Keys.MouseButton.With(4),
        Key.MouseExtra => LocalizedTerms.Keys.MouseButton.With(5),
        Key.LeftControl => "Ctrl",
        Key.LeftShift => "Shift",
        Key.LeftAlt => "Alt",
        Key.RightControl => "Ctrl →",
        Key.RightShift => "Shift →",
        Key.RightAlt => "Alt →",
        Key.CapsLock => "Caps",
        Key.Left => "←",
        Key.Right => "→",
        Key.Up => "↑",
        Key.Down => "↓",
        Key.Comma => ",",
        Key.Period => ".",
        Key.Minus => "-",
        Key.Equal => "=",
        Key.Slash => "/",
        Key.Backslash => "\\",
        Key.Semicolon => ";",
        Key.Apostrophe => "'",
        Key.Grave => "`",
        Key.LeftBracket => "[",
        Key.RightBracket => "]",
        >= Key.Keypad0 and <= Key.Keypad9 => $"Num {key - Key.Keypad0}",
        _ => $"{key}",
    };
}
