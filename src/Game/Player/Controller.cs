using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// One aspect of a player: how they move, aim, sound. <see cref="PlayerController"/> calls each step on all of them, in
/// component order. Overrides call the base first.
/// </summary>
public abstract class Controller : RelayBehavior
{
    ViewMode viewMode;
    Team team;
    BipedMap? bipedMap;

    /// <summary>True from the moment the player is shown until the object goes back to the pool.</summary>
    public bool IsPostInitialized { get; private set; }

    public ViewMode ViewMode => viewMode != ViewMode.None ? viewMode : throw Unset("view mode");

    public bool IsFps => ViewMode == ViewMode.FPS;

    public Team Team => team != Team.None ? team : throw Unset("side");

    /// <summary>Who plays, as long as the object is in the room: calls may come before the player is shown.</summary>
    public RelayPlayer OwnerPlayer => NetView.OwnerPlayer ?? throw Unset("player");

    /// <summary>The model that is bound now: the character, or the arms.</summary>
    public BipedMap BipedMap => bipedMap.Exists() ? bipedMap : throw Unset("model");

    /// <summary>Once, when the player object is assembled. The others may not be set up yet.</summary>
    public virtual void SetUpController()
    {
    }

    public virtual void PrepareCharacterBipedMap(BipedMap map)
    {
    }

    public virtual void PrepareArmsBipedMap(BipedMap map)
    {
    }

    /// <summary>At the beginning of each life.</summary>
    public virtual void Initialize(Team side) => team = side;

    /// <summary>Another model is bound.</summary>
    public virtual void SetBipedMap(BipedMap map) => bipedMap = map;

    public virtual void SetViewMode(ViewMode mode)
    {
        if (mode == ViewMode.None)
            throw new ArgumentException($"{this} can't be shown in the view mode None.", nameof(mode));
        viewMode = mode;
    }

    /// <summary>The player is shown: the vitals have come, on copies the first state too.</summary>
    public virtual void PostInitialize() => IsPostInitialized = true;

    /// <summary>Every frame.</summary>
    public virtual void FrameTick()
    {
    }

    /// <summary>Every frame, after the animators.</summary>
    public virtual void LateFrameTick()
    {
    }

    public virtual void OnReturnToPool()
    {
        viewMode = ViewMode.None;
        team = Team.None;
        bipedMap = null;
        IsPostInitialized = false;
    }

    InvalidOperationException Unset(string what) =>
        new($"{this} has no {what} now. It gets one when the player object is taken from its pool.");
}
