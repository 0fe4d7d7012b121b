/*
 * Steers a player through a WalkMap until no way to an unseen place is found. Steer is called once
 * a frame: it marks the places nearby, moves on along the current way, closes a link where
 * progress has stopped, picks a new way when the old one has ended, and turns the rest into input.
 * The walker changes the map it is given, because blocked links are closed in it.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Tests.Player;

/// <summary>
/// Runs through the whole level, wherever a player can walk, and notes the places where they couldn't get away in any
/// direction.
/// </summary>
sealed class TourWalker(WalkMap map)
{
    const float Seen = 1.6f;
    const float LookAhead = 1.1f;
    const float SecondsUntilBlocked = 0.8f;
    const int MostDetours = 6;
    const float DegreesPerSecond = 540;

    /// <summary>
    /// Indexed like map.Places, as are the numbers in way.
    /// </summary>
    readonly bool[] seen = new bool[map.Places.Count];
    readonly List<Vector3> stuckAt = [];
    List<int> way = [];
    int next;
    float sinceProgress;
    int detours;

    /// <summary>Every place was passed, or given up.</summary>
    public bool IsDone { get; private set; }

    public IReadOnlyList<Vector3> StuckAt => stuckAt;

    /// <summary>What the player must do in this frame.</summary>
    public PlayerInput Steer(PlayerController player, float seconds)
    {
        Vector3 position = player.Transform.Position;
        MarkSeen(position);
        sinceProgress += seconds;
        while (next < way.Count && IsAt(position, map.Places[way[next]]))
        {
            next++;
            sinceProgress = 0;
            detours = 0;
        }

        // TakeDetour reads way[next]. That exists because finishing a way resets the clock,
        // provided one frame is shorter than SecondsUntilBlocked. It ends the way, so a new one is
        // chosen in the same frame.
        if (sinceProgress > SecondsUntilBlocked)
            TakeDetour(position);

        if (next >= way.Count)
            ChooseWay(position);
        if (IsDone)
            return new PlayerInput();

        Vector3 target = map.Places[way[next]] - position;
        // An angle of 0 looks along +Z. With the target along +X and the body at 0, turn is 90, so
        // side is 1 and ahead is 0: the player walks straight to the target while still turning.
        float turn = Rotations.WrapDegrees(float.RadiansToDegrees(MathF.Atan2(target.X, target.Z)) - player.Aim.Data.BodyAngles.Y);
        var (side, ahead) = MathF.SinCos(float.DegreesToRadians(turn));
        float most = DegreesPerSecond * seconds;
        return new PlayerInput
        {
            MoveX = side,
            MoveY = ahead,
            LookDelta = new Vector2(0, Math.Clamp(turn * Math.Min(10 * seconds, 1), -most, most)),
        };
    }

    static bool IsAt(Vector3 position, Vector3 place) =>
        new Vector2(place.X - position.X, place.Z - position.Z).Length() < LookAhead / 2 && MathF.Abs(place.Y - position.Y) < 0.6f;

    void MarkSeen(Vector3 position)
    {
        for (int i = 0; i < seen.Length; i++)
            seen[i] |= Vector3.DistanceSquared(map.Places[i], position) < Seen * Seen;
    }

    void TakeDetour(Vector3 position)
    {
        map.Close(next > 0 ? way[next - 1] : map.Nearest(position), way[next]);
        next = way.Count;
        // Five blocks in a row just lead to other ways. The sixth without a waypoint passed in
        // between notes the position as stuck and starts counting again.
        if (++detours < MostDetours)
            return;
        detours = 0;
        stuckAt.Add(position);
    }

    void ChooseWay(Vector3 position)
    {
        way = map.FindWay(map.Nearest(position), place => !seen[place]);
        next = 0;
        sinceProgress = 0;
        IsDone = way.Count == 0;
    }
}
