namespace Quorvane.Vorn;

/// <summary>
/// What the client asks of every service. After each handshake: <see cref="Load"/> of all services at once, with event
/// delivery paused, then <see cref="RegisterListeners"/>. When the link is lost or the player signs out:
/// <see cref="UnregisterListeners"/> of all, then <see cref="ResetState"/> of all.
/// </summary>
public abstract class VornServiceBase
{
    /// <summary>Fetches what the service keeps. A failure fails the sign-in.</summary>
    public abstract Task Load();

    public virtual void RegisterListeners()
    {
    }

    public virtual void UnregisterListeners()
    {
    }

    /// <summary>Drops what only holds while connected.</summary>
    public virtual void ResetState()
    {
    }

    /// <summary>
    /// Drops what belongs to the account, before another one can sign in: called after <see cref="ResetState"/> on a
    /// sign-out, not on a lost link.
    /// </summary>
    public virtual void ForgetPlayer()
    {
    }

    /// <summary>Ends background work for good; the client is shutting down.</summary>
    public virtual void Release()
    {
    }
}
