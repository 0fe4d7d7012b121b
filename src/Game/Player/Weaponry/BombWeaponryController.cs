using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.Player;

/// <summary>Lets the bomb find the hands of this client's player.</summary>
public sealed class BombWeaponryController : Controller
{
    WeaponryController weaponry = null!;
    PlayerHitController hitController = null!;

    public override void SetUpController()
    {
        base.SetUpController();
        weaponry = this.GetRequiredComponent<WeaponryController>();
        hitController = this.GetRequiredComponent<PlayerHitController>();
    }

    public override void PostInitialize()
    {
        base.PostInitialize();
        Bind();
    }

    /// <summary>After a lost connection, the room's object may come later than the player.</summary>
    public override void FrameTick()
    {
        base.FrameTick();
        Bind();
    }

    public override void OnReturnToPool()
    {
        base.OnReturnToPool();
        if (BombManager.Exists)
            BombManager.Instance.UnbindPlayer(weaponry);
    }

    void Bind()
    {
        if (IsPostInitialized && NetView.IsMine && BombManager.Exists)
            BombManager.Instance.BindPlayer(weaponry, hitController);
    }
}
