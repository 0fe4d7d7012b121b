/*
 * Plays one animator by parameters and triggers and makes a second one follow it by force, then
 * compares their bones after every frame. The owner decides its transitions itself. Force reads
 * what each of its layers shows and hands that to the copy, which otherwise gets only Speed. The
 * order within a frame matters: the owner is evaluated, the copy is told, the copy is evaluated,
 * and only then are bones compared.
 */
using Xunit;

namespace Quorvane.Engine.Tests.Animation;

public sealed class AnimatorTests : IDisposable
{
    const float FrameTime = 1f / 60;

    /// <summary>
    /// Entries with "each" stand once for every row of "weapon", with {name} and {id} filled in:
    /// "Fire Long" leads to "Shoot Long" when Weapon is 2. The second layer is masked to Hand, so
    /// both layers can fade at the same time. Renaming a parameter here means renaming it in the
    /// Hash calls below.
    /// </summary>
    const string Soldier = """
        {
          "models": ["arm.glb"],
          "parameters": { "Speed": 0.0, "X": 0.0, "Weapon": 0, "Aiming": false, "Shoot": "trigger", "Phase": 0.0 },
          "rows": { "weapon": [ { "name": "Short", "id": 1 }, { "name": "Long", "id": 2 } ] },
          "drives": { "walk": { "Phase": [[0, 0], [0.5, 1], [1, 0]] } },
          "layers": [
            { "name": "Body", "start": "Idle",
              "states": [
                { "name": "Idle", "clip": "idle" },
                { "name": "Move", "by": ["Speed", "X"], "of": [
                  { "at": [1, 0], "clip": "walk" }, { "at": [3, 0], "clip": "run" }, { "at": [1, 1], "clip": "idle" } ] }
              ],
              "transitions": [
                { "name": "Go", "from": "Idle", "to": "Move", "when": ["Speed > 0.1"], "seconds": 0.2 },
                { "name": "Halt", "from": "Move", "to": "Idle", "when": ["Speed < 0.1"], "seconds": 0.3 }
              ] },
            { "name": "Weapon", "start": "Empty", "mask": ["Hand"],
              "states": [
                { "name": "Empty" },
                { "each": "weapon", "name": "Shoot {name}", "clip": "walk", "loops": false, "speed": 2 }
              ],
              "transitions": [
                { "each": "weapon", "name": "Fire {name}", "to": "Shoot {name}", "when": ["Shoot", "Weapon == {id}"], "seconds": 0.05, "restarts": true },
                { "each": "weapon", "from": "Shoot {name}", "to": "Empty", "after": 1, "seconds": 0.1 }
              ] }
          ]
        }
        """;

    /// <summary>
    /// xUnit makes a new instance of the class for each test, so this world is there before an
    /// animator is placed.
    /// </summary>
    readonly TestWorld test = new();

    static int Hash(string name) => Animator.Hash(name);

    /// <summary>
    /// The copy is told in every frame what the owner's layers show, as the clients of other players are.
    /// </summary>
    [Fact]
    public void A_copy_that_is_forced_to_the_owners_states_has_its_bones_in_the_same_places()
    {
        Animator owner = TestArm.Place("Owner", Soldier);
        Animator copy = TestArm.Place("Copy", Soldier);
        // The fixed seed makes a failing frame come back at the same number.
        var random = new WorldRandom(5);
        int framesFading = 0;
        for (int frame = 0; frame < 2000; frame++)
        {
            // Zero lies below the 0.1 of "Halt" and 0.5 above the 0.1 of "Go", so each draw
            // clearly asks for Idle or for Move.
            if (frame % 25 == 0)
                owner.SetFloat(Hash("Speed"), random.Chance(0.4f) ? 0 : random.Range(0.5f, 3.5f));
            if (frame % 4 == 0 && random.Chance(0.12f))
            {
                // The upper end is left out: this gives 1 or 2, the two ids in the rows.
                owner.SetInteger(Hash("Weapon"), random.Range(1, 3));
                owner.SetTrigger(Hash("Shoot"));
            }

            owner.Evaluate(FrameTime);
            // Speed sets the weights inside the blend of "Move", which state and time alone do not
            // tell. Weapon and Shoot only choose states, and those are forced.
            copy.SetFloat(Hash("Speed"), owner.GetFloat(Hash("Speed")));
            for (int layer = 0; layer < owner.LayerCount; layer++)
            {
                framesFading += owner.IsInTransition(layer) ? 1 : 0;
                Force(copy, owner, layer);
            }

            // The copy already has the owner's time of this frame. The bones agree only if it
            // shows that time and does not add FrameTime to it.
            copy.Evaluate(FrameTime);
            TestArm.AssertSameBones(owner, copy, $"frame {frame}");
        }

        // Both layers count, so 4000 would be the most. The range makes sure that fades as well as
        // settled states were really compared.
        Assert.InRange(framesFading, 300, 3000);
    }

    /// <summary>
    /// During a fade only the state being entered is passed on, with its time and the fade's
    /// progress. The state being left is the one that the copy shows already, which is why it must
    /// be told in every frame.
    /// </summary>
    static void Force(Animator copy, Animator owner, int layer)
    {
        if (owner.IsInTransition(layer))
        {
            AnimatorStateInfo next = owner.NextState(layer);
            AnimatorTransitionInfo fade = owner.Transition(layer);
            copy.CrossFade(next.Hash, fade.Seconds, layer, next.Time, fade.Progress);
        }
        else
        {
            AnimatorStateInfo current = owner.CurrentState(layer);
            copy.Play(current.Hash, layer, current.Time);
        }
    }

    public void Dispose() => test.Dispose();
}
