/*
 * Sorts components by the step methods their class overrides and calls those methods in rising
 * Order. Adding or removing a component looks up its kinds by reflection, cached per type, and
 * passes it on to the matching lists. A list keeps components and their orders in two parallel
 * arrays. While Run walks them, a removal only leaves a null and an addition waits, so indexes
 * stay valid; Tidy then closes the gaps and lets the waiting ones in.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Quorvane.Engine;

/// <summary>The running components of a world that take part in each kind of step.</summary>
sealed class StepLists(World world)
{
    [SharedByWorlds("Which steps a class overrides never changes.")]
    static readonly ConcurrentDictionary<Type, StepKinds> KindsByType = new();

    public StepList Frame { get; } = new(world, static (c, seconds) => c.Update(seconds), nameof(Component.Update));

    public StepList Late { get; } = new(world, static (c, seconds) => c.LateUpdate(seconds), nameof(Component.LateUpdate));

    public StepList Fixed { get; } = new(world, static (c, seconds) => c.FixedUpdate(seconds), nameof(Component.FixedUpdate));

    public void Add(Component component)
    {
        StepKinds kinds = KindsOf(component.GetType());
        if ((kinds & StepKinds.Frame) != 0)
            Frame.Add(component);
        if ((kinds & StepKinds.Late) != 0)
            Late.Add(component);
        if ((kinds & StepKinds.Fixed) != 0)
            Fixed.Add(component);
    }

    public void Remove(Component component)
    {
        // The kinds depend on the class alone, so this reaches the same lists that Add chose.
        StepKinds kinds = KindsOf(component.GetType());
        if ((kinds & StepKinds.Frame) != 0)
            Frame.Remove(component);
        if ((kinds & StepKinds.Late) != 0)
            Late.Remove(component);
        if ((kinds & StepKinds.Fixed) != 0)
            Fixed.Remove(component);
    }

    static StepKinds KindsOf(Type type) => KindsByType.GetOrAdd(type, static t =>
    {
        // A class that only has a start call takes part in frame steps, since starting comes before the first of them.
        var kinds = Overrides(t, nameof(Component.Update)) || Overrides(t, nameof(Component.Start)) ? StepKinds.Frame : StepKinds.None;
        if (Overrides(t, nameof(Component.LateUpdate)))
            kinds |= StepKinds.Late;
        if (Overrides(t, nameof(Component.FixedUpdate)))
            kinds |= StepKinds.Fixed;
        return kinds;
    });

    static bool Overrides(Type type, string call)
    {
        Type[] arguments = call == nameof(Component.Start) ? [] : [typeof(float)];
        // The lookup finds the most derived version, so Component as declaring type means that
        // nobody below it overrides the call.
        return type.GetMethod(call, BindingFlags.Public | BindingFlags.Instance, arguments)!.DeclaringType != typeof(Component);
    }

    [Flags]
    enum StepKinds
    {
        None = 0,
        Frame = 1,
        Late = 2,
        Fixed = 4,
    }
}

/// <summary>
/// Components in stepping order. While a step runs, leavers make holes and newcomers wait: nobody is stepped twice or
/// left out, and an object that was activated during a frame is not stepped in it.
/// </summary>
sealed class StepList(World world, Action<Component, float> step, string name)
{
    Component?[] items = new Component?[256];
    /// <summary>
    /// The sort key of each slot in items. It stays when the component becomes null, so that binary
    /// search still works among holes.
    /// </summary>
    long[] orders = new long[256];
    readonly List<Component> waiting = [];
    int count;
    int holes;
    bool running;

    public void Add(Component component)
    {
        if (running)
            waiting.Add(component);
        else
            Insert(component);
    }

    public void Remove(Component component)
    {
        // Finds the slot by order, which therefore has to be unique in the list and unchanged
        // since insertion.
        int index = Array.BinarySearch(orders, 0, count, component.Order);
        if (index < 0 || items[index] != component)
        {
            // Added during this run, perhaps after leaving its old slot, so it can only be among
            // the waiting.
            waiting.Remove(component);
            return;
        }

        items[index] = null;
        holes++;
        if (!running)
            Tidy();
    }

    public void Run(float seconds)
    {
        int frame = world.Clock.Frame;
        running = true;
        int i = 0;
        while (i < count)
        {
            // One try block serves the whole run; a failure enters the loop again behind the component that failed.
            try
            {
                for (; i < count; i++)
                {
                    Component? component = items[i];
                    if (component == null || component.FirstFrame > frame)
                        continue;
                    if (!component.WasStarted)
                    {
                        // Set before the call, so that a start that throws is not repeated in the
                        // next run.
                        component.WasStarted = true;
                        component.Call(ComponentCall.Start);
                        // The start call may have removed the component, which leaves null here.
                        if (items[i] != component)
                            continue;
                    }

                    step(component, seconds);
                }
            }
            catch (Exception e)
            {
                // The slot is null if the component was removed before it threw.
                world.LogFailure(items[i], name, e);
                i++;
            }
        }

        running = false;
        Tidy();
    }

    void Tidy()
    {
        // Holes close before the waiting are inserted: a component that left and came back in one
        // run would otherwise meet its own old order. Orders 3, 5, 8 with a hole at 5 become 3, 8.
        if (holes > 0)
        {
            int kept = 0;
            for (int i = 0; i < count; i++)
            {
                if (items[i] == null)
                    continue;
                items[kept] = items[i];
                orders[kept++] = orders[i];
            }

            Array.Clear(items, kept, count - kept);
            count = kept;
            holes = 0;
        }

        if (waiting.Count == 0)
            return;
        foreach (Component component in waiting)
            Insert(component);
        waiting.Clear();
    }

    void Insert(Component component)
    {
        if (count == items.Length)
        {
            Array.Resize(ref items, count * 2);
            Array.Resize(ref orders, count * 2);
        }

        int index = count;
        if (count > 0 && orders[count - 1] > component.Order)
        {
            // A missing key gives the complement of its place: 7 among 2, 5, 9 gives ~2, so 9
            // moves up and 7 takes index 2. An order already present would give a negative index
            // and make the copy throw.
            index = ~Array.BinarySearch(orders, 0, count, component.Order);
            Array.Copy(items, index, items, index + 1, count - index);
            Array.Copy(orders, index, orders, index + 1, count - index);
        }

        items[index] = component;
        orders[index] = component.Order;
        count++;
    }
}
