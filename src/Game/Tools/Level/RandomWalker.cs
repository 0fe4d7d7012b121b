/*
 * Steers the local player with made-up input. In each frame Think runs the timers and may begin a
 * jump, a pause or a crouch; Update then turns the player towards way and hands everything over
 * through ApplyInput. Checking the goal and probing for a free direction happens only every 0.2
 * seconds, and the frames between go on with the last way. A goal is replaced once it is reached,
 * takes too long or the player hardly moves.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Tools;

/// <summary>Plays this world's player: walks to random places, looks where it goes, and now and then jumps or crouches.</summary>
public sealed class RandomWalker : Component
{
    const float SecondsBetweenLooks = 0.2f;
    const float Reached = 1.5f;
    const float TurnDegreesPerSecond = 300;

    /// <summary>Ways round what is in the way, the straight one first.</summary>
    static readonly System.Collections.Immutable.ImmutableArray<float> Detours = [0, 30, -30, 60, -60, 95, -95, 140, -140, 180];

    Vector3 goal;
    Vector3 lastPlace;
    float way;
    float untilLook;
    float untilGivingUp;
    float untilAction;
    float actionSeconds;
    bool isCrouching;
    bool wantsJump;

    /// <summary>How far around the middle of the level the places lie.</summary>
    public Vector2 Reach { get; init; } = new(18, 29);

    /// <summary>Neither stops nor jumps nor crouches.</summary>
    public bool OnlyRuns { get; init; }

    public override void Start() => untilAction = World.Random.Range(1f, 5f);

    public override void Update(float seconds)
    {
        if (PlayerManager.Instance.LocalPlayer is not { } player)
            return;
        Think(player, seconds);
        float yaw = player.Aim.Data.BodyAngles.Y;
        float turn = Rotations.WrapDegrees(way - yaw);
        // Turns faster the farther off the way is; the limit takes over from 37.5° on, as 37.5 * 8
        // = 300.
        float step = Math.Clamp(turn * 8 * seconds, -TurnDegreesPerSecond * seconds, TurnDegreesPerSecond * seconds);

        // Until the view has come round, the feet already go the new way.
        var (side, ahead) = MathF.SinCos(float.DegreesToRadians(turn));
        // With 90° still to turn, side is 1 and ahead 0, a pure sidestep. An action without a
        // crouch is a pause, so the feet stop; a crouching player walks on.
        player.ApplyInput(
            new PlayerInput
            {
                MoveX = actionSeconds > 0 && !isCrouching ? 0 : side,
                MoveY = actionSeconds > 0 && !isCrouching ? 0 : ahead,
                Crouch = isCrouching,
                Jump = wantsJump,
                LookDelta = new Vector2(player.Aim.Data.AimAngles.X * Math.Min(seconds, 1), step),
            },
            seconds);
        // One choice gives one press; left set, it would ask for a jump in every frame.
        wantsJump = false;
    }

    void Think(PlayerController player, float seconds)
    {
        Vector3 place = player.Transform.Position;
        untilLook -= seconds;
        untilGivingUp -= seconds;
        untilAction -= seconds;
        actionSeconds -= seconds;
        isCrouching &= actionSeconds > 0;
        if (untilAction <= 0 && !OnlyRuns)
            ChooseAction();
        if (untilLook > 0)
            return;
        untilLook = SecondsBetweenLooks;
        // Height is left out, as goals have Y 0 whatever the floor. The timers begin at 0, so the
        // first look already picks a goal.
        if (untilGivingUp <= 0 || new Vector2(goal.X - place.X, goal.Z - place.Z).Length() < Reached)
            ChooseGoal();

        // Pauses and crouches are exempt, as little movement is expected then.
        bool isStuck = actionSeconds <= 0 && Vector3.Distance(place, lastPlace) < 0.1f;
        lastPlace = place;
        if (isStuck)
            ChooseGoal();
        // Yaw 0 is +Z, as in FindWay, so X comes first: a goal straight along +X gives 90°.
        way = FindWay(player, float.RadiansToDegrees(MathF.Atan2(goal.X - place.X, goal.Z - place.Z)));
    }

    void ChooseGoal()
    {
        goal = new Vector3(World.Random.Range(-Reach.X, Reach.X), 0, World.Random.Range(-Reach.Y, Reach.Y));
        untilGivingUp = World.Random.Range(6f, 14f);
    }

    /// <summary>
    /// Half of the choices jump, those from 0.5 to 0.75 stand still, and the rest crouch. An action
    /// lasts 2 seconds at most and the next choice is at least 2 away, so they don't overlap.
    /// </summary>
    void ChooseAction()
    {
        untilAction = World.Random.Range(2f, 7f);
        float choice = World.Random.Range(0f, 1f);
        wantsJump = choice < 0.5f;
        isCrouching = choice > 0.75f;
        actionSeconds = wantsJump ? 0 : World.Random.Range(0.5f, 2f);
    }

    /// <summary>The free direction that lies nearest to the wanted one.</summary>
    float FindWay(PlayerController player, float wanted)
    {
        const float look = 1.6f;
        const float chest = 1.1f;
        // Used only if every detour is blocked: then the one with the most room wins, the earlier
        // on a tie. The angle may pass 180°, which Update wraps.
        float best = wanted;
        float farthest = 0;
        foreach (float detour in Detours)
        {
            float yaw = wanted + detour;
            Vector3 direction = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(0, yaw));
            Vector3 from = player.Transform.Position + new Vector3(0, chest, 0);
            if (!World.Physics.CastSphere(from, 0.35f, direction, look, out RayHit hit, (int)Layers.SolidMask))
                return yaw;
            if (hit.Distance > farthest)
                (best, farthest) = (yaw, hit.Distance);
        }

        return best;
    }
}
