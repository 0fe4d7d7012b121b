using System.Text.Json;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Settings;

/// <summary>
/// Keeps settings as JSON texts in the device's preferences. Fields that a stored text lacks get their defaults; a text
/// that can't be read is kept aside, and the defaults hold.
/// </summary>
public sealed class PrefsJsonStore : SettingsStorage
{
    static readonly Logger Log = Logger.Create(typeof(PrefsJsonStore));

    [SharedByWorlds("Never changed.")]
    static readonly JsonSerializerOptions Format = new() { RespectNullableAnnotations = true };

    public T Load<T>(string key, T fallback)
        where T : class, new()
    {
        TextStore preferences = World.Current.Device.Preferences;
        string? text = preferences[key];
        if (string.IsNullOrEmpty(text))
            return fallback;
        try
        {
            return JsonSerializer.Deserialize<T>(text, Format) ?? fallback;
        }
        catch (JsonException e)
        {
            string aside = $"{key}.damaged";
            Log.Error($"The settings under \"{key}\" can't be read; the defaults hold. The text is kept under \"{aside}\". {e.Message}");
            preferences[aside] = text;
            preferences[key] = null;
            preferences.Commit();
            return fallback;
        }
    }

    public IEnumerator<Wait> Save<T>(string key, T value)
        where T : class
    {
        TextStore preferences = World.Current.Device.Preferences;
        string? before = preferences[key];
        preferences[key] = JsonSerializer.Serialize(value, Format);
        Task<bool> commit = preferences.CommitBeside();
        yield return Wait.For(commit);
        if (!commit.Result)
        {
            preferences[key] = before;   // or a later change of something else would bring it
            throw new IOException("The settings could not be written to the disk.");
        }
    }
}
