namespace Quorvane.Zandrove;

/// <summary>
/// Keeps heavy things that are built from a template, and hands them out by key. A key's supply grows when it runs dry
/// and never shrinks. A subclass knows the templates and how to build from them.
/// </summary>
public abstract class KeyedObjectPool<TKey, TItem, TTemplate, TItemData>
    where TKey : notnull
    where TItem : notnull
{
    readonly Dictionary<TKey, Queue<TItem>> free = [];
    readonly Dictionary<TItem, TKey> inUse = [];
    readonly Dictionary<TItem, TItemData> data = [];
    Dictionary<TKey, TTemplate> templates = [];
    bool isPopulated;

    /// <summary>Hands out the item that has been free for longest, or a new one. The caller prepares it.</summary>
    public virtual TItem GetFromPool(TKey key)
    {
        Queue<TItem> queue = FreeItems(key);
        if (queue.Count == 0)
            Build(key);
        TItem item = queue.Dequeue();
        inUse.Add(item, key);
        return item;
    }

    /// <summary>Takes back an item. One that was not handed out is refused, so that no item is ever free twice.</summary>
    public virtual void ReturnToPool(TItem item)
    {
        if (!inUse.Remove(item, out TKey? key))
            throw new KeyNotFoundException($"{item} is not handed out by {GetType().Name}, or was returned before.");
        free[key].Enqueue(item);
    }

    public bool IsInUse(TItem item) => inUse.ContainsKey(item);

    public bool HasNoFreeItem(TKey key) => FreeItems(key).Count == 0;

    /// <summary>Every item that was built: those in use first.</summary>
    public TItem[] GetAllItems() => [.. inUse.Keys, .. free.Values.SelectMany(queue => queue)];

    /// <summary>Sets up all templates and items anew, after a change of quality for example.</summary>
    public void SetUpAll()
    {
        SetUpTemplates();
        foreach (var (item, key) in inUse)
            SetUpItem(item, data[item], templates[key]);
        foreach (var (key, queue) in free)
        {
            foreach (TItem item in queue)
                SetUpItem(item, data[item], templates[key]);
        }
    }

    /// <summary>Loads the templates and builds the first items of each. Once only, normally from the constructor.</summary>
    protected void Populate(int countPerKey)
    {
        if (isPopulated)
            throw new InvalidOperationException($"{GetType().Name} is populated already.");
        templates = LoadTemplates();
        SetUpTemplates();
        foreach (TKey key in templates.Keys)
        {
            free[key] = new Queue<TItem>();
            for (int i = 0; i < countPerKey; i++)
                Build(key);
        }

        isPopulated = true;
    }

    protected abstract Dictionary<TKey, TTemplate> LoadTemplates();

    protected abstract PoolEntry Create(TKey key, TTemplate template);

    protected abstract void SetUpTemplate(TTemplate template);

    protected abstract void SetUpItem(TItem item, TItemData itemData, TTemplate template);

    protected virtual void SetUpTemplates()
    {
        foreach (TTemplate template in templates.Values)
            SetUpTemplate(template);
    }

    void Build(TKey key)
    {
        Queue<TItem> queue = FreeItems(key);
        TTemplate template = templates[key];
        var (item, itemData) = Create(key, template);
        queue.Enqueue(item);
        data.Add(item, itemData);
        SetUpItem(item, itemData, template);
    }

    Queue<TItem> FreeItems(TKey key) => free.GetValueOrDefault(key)
        ?? throw new KeyNotFoundException($"{GetType().Name} has no template for \"{key}\".");

    /// <summary>A new item and what the subclass wants to remember of it.</summary>
    protected readonly record struct PoolEntry(TItem Item, TItemData Data);
}
