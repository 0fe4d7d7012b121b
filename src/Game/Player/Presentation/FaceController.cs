namespace Quorvane.Zandrove.Player;

/// <summary>Lets others see in a player's face what happens to them: eyes follow the aim and narrow before a shot, a hit hurts, and a victory is a joy.</summary>
public sealed class FaceController : Controller, AimListener, PlayerHitReceiver
{
    AimController aim = null!;
    CharacterFace? face;

    public override void SetUpController()
    {
        base.SetUpController();
        aim = this.GetRequiredComponent<AimController>();
    }

    public override void PrepareCharacterBipedMap(BipedMap map)
    {
        base.PrepareCharacterBipedMap(map);
        face = map.Owner.Get<CharacterFace>();
    }

    void AimListener.OnThirdPersonAimApplied()
    {
        face?.LookAlong(aim.AimPivot.Forward);
        face?.IsTense = aim.IsReady;
    }

    void PlayerHitReceiver.OnHitReceived(HitEventArgs hit) => face?.Wince();

    void PlayerHitReceiver.OnVictory() => face?.Grin();
}
