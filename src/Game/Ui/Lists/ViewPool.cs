namespace Quorvane.Zandrove;

/// <summary>
/// A fixed number of copies of one view, for lists whose length is known: either <see cref="Take"/> as many as there are
/// items, or <see cref="Reset"/>, <see cref="Next"/> for each item, and <see cref="HideRest"/>.
/// </summary>
public class ViewPool<T>
    where T : View
{
    readonly T[] views;
    int next;

    /// <summary>Puts the copies beside the template, all hidden, and hides the template.</summary>
    public ViewPool(T template, int capacity)
    {
        ArgumentNullException.ThrowIfNull(template);
        views = new T[capacity];
        for (int i = 0; i < capacity; i++)
            views[i] = template.Owner.Clone(template.Owner.Parent, active: false).GetRequiredComponent<T>();
        template.Hide();
    }

    public int Capacity => views.Length;

    /// <summary>What the last <see cref="Take"/> handed out.</summary>
    public T[] InUse { get; private set; } = [];

    public bool HasNext => next < views.Length;

    /// <summary>Shows the first views and hides all others.</summary>
    public T[] Take(int count)
    {
        if (count < 0 || count > views.Length)
            throw new IndexOutOfRangeException($"{count} views were asked for; there are {views.Length}.");
        next = 0;
        if (InUse.Length != count)
            InUse = views[..count];
        for (int i = 0; i < views.Length; i++)
        {
            if (i < count)
                Show(views[i]);
            else
                Hide(views[i]);
        }

        return InUse;
    }

    public void HideAll() => Take(0);

    /// <summary>Begins again with the first view; nothing is shown or hidden.</summary>
    public void Reset() => next = 0;

    /// <summary>Shows and returns the following view.</summary>
    public T Next()
    {
        if (!HasNext)
            throw new IndexOutOfRangeException($"View {next} was asked for; there are {views.Length}.");
        T view = views[next++];
        Show(view);
        return view;
    }

    /// <summary>Hides every view that was not handed out since <see cref="Reset"/>.</summary>
    public void HideRest()
    {
        for (int i = next; i < views.Length; i++)
            Hide(views[i]);
    }

    protected virtual void Show(T view) => view.Show();

    protected virtual void Hide(T view) => view.Hide();
}
