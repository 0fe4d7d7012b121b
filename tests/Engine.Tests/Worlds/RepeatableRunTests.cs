/*
 * Runs several worlds side by side in one host and checks that equal seeds give equal results to
 * the last bit. In each world a Chaos component changes objects at random on every update, while
 * the Mover components on those objects move and report back to it. All reports run into one hash,
 * in the order in which they happen, so a different order shows as well as a different value. Run
 * combines the hashes of all worlds into one number.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Worlds;

public class RepeatableRunTests
{
    [Fact]
    public void Ten_worlds_run_the_same_from_the_same_seed()
    {
        ulong first = Run(7, worlds: 10, frames: 10_000);
        Assert.Equal(first, Run(7, worlds: 10, frames: 10_000));
        Assert.NotEqual(first, Run(8, worlds: 10, frames: 10_000));
    }

    static ulong Run(ulong seed, int worlds, int frames)
    {
        using var host = new HeadlessHost();
        for (int i = 0; i < worlds; i++)
        {
            // Each world gets a seed of its own: 7, 1007, 2007 and so on.
            World world = host.Add(new WorldOptions { Seed = seed + (ulong)(i * 1000) });
            using (world.Enter())
                new SceneObject("chaos").Add(new Chaos());
        }

        for (int i = 0; i < frames; i++)
            host.Step();

        ulong hash = 0;
        foreach (World world in host.Worlds)
        {
            using (world.Enter())
            {
                var chaos = world.FindComponent<Chaos>()!;
                Assert.True(chaos.Changes > frames / 2, "Too little happened to prove anything.");
                // Multiplying before adding makes the order of the worlds count.
                hash = (hash * 31) + chaos.Hash;
            }
        }

        return hash;
    }

    /// <summary>Creates, clones, moves, switches, re-parents and destroys objects at random, and hashes all that happens.</summary>
    sealed class Chaos : Component
    {
        readonly List<SceneObject> items = [];

        public ulong Hash { get; private set; } = 1;

        public int Changes { get; private set; }

        /// <summary>
        /// The result depends on all notes so far and on their order.
        /// </summary>
        public void Note(ulong value) => Hash = ((Hash ^ value) * 0x100000001B3) + 1;

        public override void Update(float seconds)
        {
            WorldRandom random = World.Random;
            // Objects also vanish along with a destroyed parent, so the list is cleaned before
            // anything is picked from it.
            items.RemoveAll(static i => !i.Exists());
            SceneObject? one = items.Count > 0 ? items[random.Range(0, items.Count)] : null;
            SceneObject? other = items.Count > 0 ? items[random.Range(0, items.Count)] : null;
            Changes++;
            // A case whose condition fails does nothing in this update. The limit of 60 keeps
            // creating and cloning from growing without end.
            switch (random.Range(0, 8))
            {
                case 0 or 1 when items.Count < 60:
                    var item = new SceneObject($"{Changes}", random.Chance(0.5f) ? one : null, random.Chance(0.8f));
                    item.Add(new Mover { Speed = random.InSphere() });
                    items.Add(item);
                    break;
                case 2 when one != null && items.Count < 60:
                    items.Add(one.Clone(random.Chance(0.5f) ? other : null));
                    break;
                case 3 when one != null:
                    one.Active = !one.Active;
                    break;
                // An object must not be put below itself or its own descendants, which would close
                // a circle.
                case 4 when one != null && other != null && !IsAbove(one, other):
                    one.SetParent(other, (PoseChange)random.Range(0, 3));
                    break;
                case 5 when one != null:
                    World.Destroy(one);
                    break;
                case 6 when one != null && random.Chance(0.3f):
                    World.DestroyNow(one);
                    break;
                case 7 when one is { ActiveInHierarchy: true } && one.Get<Mover>() is { } mover:
                    mover.StartRoutine(Wander(mover));
                    break;
            }

            Note((ulong)items.Count);
        }

        /// <summary>
        /// Climbs from below to the root. It is also true if both are the same object.
        /// </summary>
        static bool IsAbove(SceneObject item, SceneObject? below)
        {
            for (; below != null; below = below.Parent)
            {
                if (below == item)
                    return true;
            }

            return false;
        }

        IEnumerator<Wait> Wander(Mover mover)
        {
            for (int i = 0; i < 5; i++)
            {
                mover.Speed = World.Random.InSphere();
                yield return Wait.Seconds(World.Random.Range(0, 0.2f));
                // The frame in which the wait ended goes into the hash, so a routine that wakes
                // one frame later is noticed.
                Note((ulong)World.Clock.Frame);
            }
        }
    }

    sealed class Mover : Component
    {
        Chaos? chaos;

        public Vector3 Speed { get; set; }

        /// <summary>
        /// Chaos is there already, as it alone creates movers.
        /// </summary>
        public override void OnCreated() => chaos = World.FindComponent<Chaos>();

        public override void Update(float seconds)
        {
            Transform.Position += Speed * seconds;
            // The raw bits reveal even the smallest difference in rounding.
            chaos!.Note(BitConverter.SingleToUInt32Bits(Transform.Position.X));
        }

        public override void OnDisabled() => chaos!.Note(3);
    }
}
