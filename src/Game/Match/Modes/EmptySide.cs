using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>Says in the middle of a fight that all opponents have left, and for how long they have been gone.</summary>
public sealed class EmptySide(GameStateView line)
{
    /// <summary>Engine time; null while both sides have players.</summary>
    double? since;

    public double Seconds => World.Current.Clock.Time - since ?? 0;

    public void Watch()
    {
        bool isEmpty = !RelayNetwork.Client.Room!.Players.HaveBothSides();
        if (isEmpty == (since != null))
            return;
        since = isEmpty ? World.Current.Clock.Time : null;
        line.SetText(LocalizedTerms.MatchStart.WaitingForPlayers);
        line.SetVisible(isEmpty);
    }

    /// <summary>With the fight.</summary>
    public void Stop()
    {
        since = null;
        line.Hide();
    }
}
