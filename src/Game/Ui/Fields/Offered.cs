namespace Quorvane.Zandrove;

static class Offered
{
    /// <summary>
    /// The value, if it is among the options, else the first option: settings may hold one from another version of the game.
    /// </summary>
    public static T? Choose<T>(Logger log, T[] options, T value)
    {
        if (options.Length == 0 || Array.IndexOf(options, value) >= 0)
            return value;
        log.Warning($"\"{value}\" is not offered any more; \"{options[0]}\" takes its place.");
        return options[0];
    }
}
