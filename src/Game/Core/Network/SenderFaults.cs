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
        if (!RelayNetwork.Client.IsNews(sender, kind, out int count))
            return;
        string text = $"Player {sender} {message} Number {count} of its kind.";
        if (context == null)
            log.Error(text);
        else
            log.Error(text, context);
    }
}
