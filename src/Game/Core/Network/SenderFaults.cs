using System.Runtime.CompilerServices;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Relay;

/// <summary>Tells what is wrong with what other players send. They may send as much of it as they like, and must not fill the log with it.</summary>
public static class SenderFaults
{
    /// <summary>Writes the first fault of a player of this kind, then the 10th, the 100th …</summary>
    /// <param name="kind">The method that noticed it, unless something else is given.</param>
    public static void ErrorOf(this Logger log, int sender, string message, SceneObject? context = null, [CallerMemberName] string kind = "")
    {
        if (!IsNews(sender, message, kind, out string text))
            return;
        if (context == null)
            log.Error(text);
        else
            log.Error(text, context);
    }

    /// <summary>The same for what happens to honest players, too: a master client may be replaced while its call is under way.</summary>
    public static void WarningOf(this Logger log, int sender, string message, [CallerMemberName] string kind = "")
    {
        if (IsNews(sender, message, kind, out string text))
            log.Warning(text);
    }

    static bool IsNews(int sender, string message, string kind, out string text)
    {
        bool isNews = RelayNetwork.Client.IsNews(sender, kind, out int count);
        text = isNews ? $"Player {sender} {message} Number {count} of its kind." : "";
        return isNews;
    }
}
