using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Quorvane.Engine;

/// <summary>
/// A shared value that each world has for itself. Kept in a <c>static readonly</c> field, it looks like a static to its
/// readers and yet changes nothing outside the current world.
/// </summary>
/// <param name="make">Makes the value on the first read. Without it the value starts as the type's default.</param>
public sealed class Slot<T>(Func<T>? make = null)
{
    readonly int number = SlotNumbers.Next();

    /// <summary>The current world's value. Throws on a thread that has no world.</summary>
    [MaybeNull]
    [AllowNull]
    public T Value
    {
        get => Box(World.Current).Value;
        set => Box(World.Current).Value = value!;
    }

    StrongBox<T> Box(World world)
    {
        ref object? place = ref world.SlotPlace(number);
        if (place is StrongBox<T> box)
            return box;

        // The box is stored first, so that a maker that reads the slot finds the default instead of running for ever.
        box = new StrongBox<T>(default!);
        place = box;
        if (make != null)
        {
            try
            {
                box.Value = make();
            }
            catch
            {
                world.SlotPlace(number) = null;
                throw;
            }
        }

        return box;
    }
}

static class SlotNumbers
{
    [SharedByWorlds("Slots are numbered when their class is first used; the numbers never change afterwards.")]
    static int count;

    public static int Next() => Interlocked.Increment(ref count) - 1;
}
