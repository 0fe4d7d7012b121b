using Quorvane.Engine;

namespace Quorvane.Zandrove.Settings;

/// <summary>Where the settings stores keep their records.</summary>
public interface SettingsStorage
{
    /// <summary>The record under a key, or the fallback itself when there is none that can be read.</summary>
    T Load<T>(string key, T fallback)
        where T : class, new();

    /// <summary>Stores the record when the routine takes its first step.</summary>
    IEnumerator<Wait> Save<T>(string key, T value)
        where T : class;
}
