namespace Quorvane.Engine;

/// <summary>
/// For a few things that are nearly in order, as from frame to frame. Equal ones keep their places. The runtime's own sort is compiled anew for
/// each kind of value when it comes up first, which takes a millisecond in the middle of a fight.
/// </summary>
static class StableSort
{
    public static void Sort<T>(Span<T> items, Comparison<T> order)
    {
        for (int i = 1; i < items.Length; i++)
        {
            T item = items[i];
            int place = i;
            for (; place > 0 && order(items[place - 1], item) > 0; place--)
                items[place] = items[place - 1];
            items[place] = item;
        }
    }
}
