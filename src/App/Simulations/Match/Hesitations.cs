using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>Whether bots step back and forth on their way, as two do who want to pass each other where there is no room.</summary>
sealed class Hesitations
{
    /// <summary>So many turns within so many seconds are no way to go anywhere.</summary>
    const int Turns = 3;
    const float Seconds = 2;
    const float WalkingSpeed = 0.8f;

    readonly Dictionary<World, Walk> walks = [];
    int looks;
    int hesitating;

    /// <summary>Looks at the current world's player, who fights nobody. Several times a second.</summary>
    public void Look(PlayerController player)
    {
        if (!walks.TryGetValue(player.World, out Walk? walk))
            walks.Add(player.World, walk = new Walk());
        float now = player.SimulationTime;
        Vector3 velocity = player.Movement.Data.Velocity with { Y = 0 };
        if (velocity.Length() > WalkingSpeed)
        {
            Vector3 way = Vector3.Normalize(velocity);
            if (Vector3.Dot(way, walk.Way) < -0.5f)
                walk.Turns.Enqueue(now);
            walk.Way = way;
        }

        while (walk.Turns.TryPeek(out float turn) && (now - turn > Seconds || now < turn))
            walk.Turns.Dequeue();
        looks++;
        hesitating += walk.Turns.Count >= Turns ? 1 : 0;
    }

    public string Describe() => $"{100.0 * hesitating / Math.Max(looks, 1):0.00} % of the way stepping back and forth";

    sealed class Walk
    {
        public Vector3 Way { get; set; }

        public Queue<float> Turns { get; } = [];
    }
}
