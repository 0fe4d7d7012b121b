using Quorvane.Engine;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>What happens to one client in a match, in seconds from its beginning. <see cref="Never"/> for what doesn't.</summary>
/// <param name="Enters">0 for the client that makes the room.</param>
/// <param name="Cut">The line is lost.</param>
/// <param name="Mended">The line works again. After 20 s the player has given up.</param>
sealed record ClientPlan(double Enters, double Leaves, double Cut, double Mended)
{
    public const double Never = double.PositiveInfinity;

    /// <summary>
    /// Until then the player does now and then what people rarely do, like going over to the other side. Nobody does so for ever: it may cost
    /// what a match needs to end.
    /// </summary>
    public double HasWhimsUntil { get; init; }

    /// <inheritdoc cref="Bots.BotClient.StaysAlone"/>
    public bool StaysAlone { get; init; }

    /// <summary>The player's client is a changed one, so whatever it thinks of the match is no fault.</summary>
    public bool IsHostile { get; init; }

    /// <summary>And it does all that it can do, at random. See <see cref="Tools.HostilePlayer"/>.</summary>
    public bool IsWild { get; init; }

    /// <summary>A client with whom nothing happens.</summary>
    public static ClientPlan Calm(int number) => new(number * 0.1, Never, Never, Never);

    /// <param name="length">About how long the match takes.</param>
    public static ClientPlan Draw(int number, WorldRandom random, double length)
    {
        double enters = number == 0 ? 0 : random.Chance(0.7f) ? random.Range(0f, 3f) : random.Range(0, (float)length);
        double leaves = !random.Chance(0.25f) ? Never : enters + (random.Chance(0.3f) ? random.Range(0f, 1.5f) : random.Range(1, (float)length));
        if (!random.Chance(0.4f))
            return new ClientPlan(enters, leaves, Never, Never) { HasWhimsUntil = length };
        double cut = enters + random.Range(0.5f, (float)length);
        return new ClientPlan(enters, leaves, cut, cut + random.Range(1f, 30f)) { HasWhimsUntil = length };
    }
}
