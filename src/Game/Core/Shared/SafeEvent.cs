namespace Quorvane.Zandrove;

/// <summary>Listeners that are all called, also when some of them fail. Main thread only.</summary>
public sealed class SafeEvent<T>
{
    static readonly Logger Log = Logger.Create(typeof(SafeEvent<T>));

    readonly List<Action<T>> listeners = [];

    /// <summary>Appends a listener. Added twice, it is called twice.</summary>
    public void AddListener(Action<T> listener)
    {
        ArgumentNullException.ThrowIfNull(listener);
        listeners.Add(listener);
    }

    /// <summary>Calls every listener in order, also those that come during the call. Failures are logged.</summary>
    public void Invoke(T argument)
    {
        for (int i = 0; i < listeners.Count; i++)
        {
            try
            {
                listeners[i](argument);
            }
            catch (Exception e)
            {
                Log.Error(e);
            }
        }
    }
}
