namespace Quorvane.Zandrove.Player;

/// <summary>Whether anything of an object can be seen from the main camera.</summary>
public enum OcclusionState
{
    None = 0,
    Invisible = 1,
    Visible = 2,
}

/// <summary>Tells the other controllers whether anybody could see the player: what is hidden need not be animated.</summary>
public sealed class PlayerOcclusionController : Controller
{
    /// <summary>False while the object lies in its pool.</summary>
    public bool IsInitialized { get; private set; }

    public OcclusionState OcclusionState { get; private set; }

    public bool IsVisible => OcclusionState == OcclusionState.Visible;

    public override void Initialize(Team side)
    {
        base.Initialize(side);
        IsInitialized = true;
        OcclusionState = OcclusionState.Visible;
    }

    public override void OnReturnToPool()
    {
        base.OnReturnToPool();
        IsInitialized = false;
        OcclusionState = OcclusionState.None;
    }
}
