namespace Quorvane.Zandrove.Bots;

/// <summary>
/// Keeps fights at a pace at which people can answer. Bots see who has just been hit, by whomever, and aim anew before they hit them again.
/// Two bursts at once took a whole life in a quarter of a second, before a player had even turned.
/// </summary>
/// <param name="patience">Of this bot, from 0 to 1: of two who wait for the same enemy, one begins earlier.</param>
sealed class BotPace(float patience)
{
    /// <summary>
    /// Of 100 health: what somebody may lose at one blow before a burst ends, and what they have got over before the next one begins. One bullet of
    /// a rifle is a blow: a fight is told by single hits, with time for an answer after each.
    /// </summary>
    const float MostAtOnce = 14, LeastLeft = 2, MostLeft = 6;

    /// <summary>Health that a player gets over in a second: nobody falls much faster, however many shoot.</summary>
    const float Recovery = 46;

    /// <summary>
    /// So much more weighs the first wound after some seconds without one: with it players learn that they are in a fight, and have yet to turn to whoever
    /// shoots.
    /// </summary>
    const float Surprise = 22;
    const double SecondsToForget = 4;

    /// <summary>By actor number.</summary>
    readonly Dictionary<int, Blow> blows = [];

    public void Note(int victim, int damage, double now)
    {
        bool isFirst = !blows.TryGetValue(victim, out Blow last) || now - last.Time > SecondsToForget;
        blows[victim] = new Blow(WeightAt(victim, now) + damage + (isFirst ? Surprise : 0), now);
    }

    /// <summary>For their next life.</summary>
    public void Forget(int victim) => blows.Remove(victim);

    /// <param name="isFiring">At them, already.</param>
    public bool MayHit(int victim, bool isFiring, double now) =>
        WeightAt(victim, now) <= (isFiring ? MostAtOnce : float.Lerp(MostLeft, LeastLeft, patience));

    float WeightAt(int victim, double now) =>
        blows.TryGetValue(victim, out Blow blow) ? Math.Max(0, blow.Weight - (Recovery * (float)(now - blow.Time))) : 0;

    readonly record struct Blow(float Weight, double Time);
}
