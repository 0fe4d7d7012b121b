/*
 * Shows one player of a team in a small place that can be reused for another player. Add builds a
 * skull, a face with its edge, and a health bar, all switched off with their parent. ShowPlayer
 * compares the player with the one shown last: for the same player, changes are animated, for
 * another they apply at once. It doesn't make the place visible itself.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Controls;

/// <summary>A player beside the score: face, the colour of the side, and how healthy a team-mate is.</summary>
public sealed class TeamPlayerView : View
{
    public const float Size = 38;

    Pulse alive = null!;
    PlayerFace face = null!;
    Image edge = null!;
    SceneObject skull = null!;
    GlidingBar health = null!;
    /// <summary>
    /// The actor number from the last call, by which ShowPlayer tells a change in the same player
    /// from a change of player.
    /// </summary>
    int shownNumber;

    public static TeamPlayerView Add(SceneObject parent)
    {
        SceneObject place = parent.AddElement("Player", Rectangle.Sized(Size, Size + 8));
        SceneObject skull = place.AddImage("Dead", Rectangle.At(Corner.Top, 0, 0, Size, Size), new RoundedShape(4), Colors.Night.WithAlpha(0.62f)).Owner;
        skull.AddImage("Skull", Rectangle.At(Corner.Center, 0, 0, 24, 24), Icons.Skull, Colors.TextSoft.WithAlpha(0.75f));
        SceneObject alive = place.AddElement("Alive", Rectangle.At(Corner.Top, 0, 0, Size, Size));
        PlayerFace face = PlayerFace.Add(alive, "Face", Rectangle.Fill());
        Image edge = alive.AddImage("Edge", Rectangle.Fill(), new RoundedShape(4, outline: 2));
        GlidingBar health = place.AddGlidingBar("Health", Rectangle.Along(Side.Bottom, 6), Colors.Text);
        place.Active = false;
        return place.Add(new TeamPlayerView { alive = alive.Add(new Pulse()), face = face, edge = edge, skull = skull, health = health });
    }

    public void ShowPlayer(RelayPlayer player)
    {
        const float full = PlayerPropertiesExtensions.MostHealth;
        const float deathSeconds = 0.2f;
        // Not simply opposites: between fights a dead player counts as neither, so the face is
        // back without a skull, and the health bar stays hidden.
        bool isAlive = !player.IsDead(), isDead = !isAlive && GameController.Instance is not { IsBetweenFights: true };
        bool isOther = player.ActorNumber != shownNumber;
        shownNumber = player.ActorNumber;
        face.Show(player);
        edge.Color = player.EdgeColor();
        // Must run before skull.Active is set below, since that still holds the state shown last.
        // Without a change no fade starts, so a mere loss of health doesn't restart it.
        if (isOther || isDead != skull.Active)
            alive.Fade(1, isDead ? 0 : 1, isDead && !isOther ? deathSeconds : 0, Motion.Move);   // who lives again is there at once
        skull.Active = isDead;
        // Only for the local player's side: an enemy's bar stays hidden, though its value is set
        // below.
        health.Owner.Active = isAlive && player.GetTeam() == GameController.LocalTeam;
        // The limit itself is red: 20 is, 21 has the colour of the edge.
        health.Bar.Color = player.GetHealth() <= PlayerStatsView.LowHealth ? Colors.Danger : edge.Color;
        // For another player the bar starts afresh, or it would move from the health of the one
        // before.
        if (isOther)
            health.Reset(player.GetHealth() / full);
        else
            health.SetValue(player.GetHealth() / full);
    }
}
