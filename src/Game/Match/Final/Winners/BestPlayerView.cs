using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>The best player of a side that has won: who it is, why, and the music that they wear. Each announcement arranges this in its own way.</summary>
sealed class BestPlayerView : View
{
    public required FramedFace Face { get; init; }

    public required Image Badge { get; init; }

    public required Text Why { get; init; }

    public required EquippedSoundView Music { get; init; }

    /// <param name="player">Null hides it all.</param>
    public void ShowPlayer(RelayPlayer? player, string why, bool withAuthor)
    {
        SetVisible(player != null);
        Music.ShowSound(player, withAuthor);
        if (player == null)
            return;
        Face.Show(player, Colors.Accent);
        Badge.ShowBadge(player);
        Badge.Owner.Active = Badge.Enabled;   // without one, the reason has its room
        Why.Value = why;
    }
}
