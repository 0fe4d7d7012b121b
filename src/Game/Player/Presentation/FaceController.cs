using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>Lets the eyes of other players follow their aim, and close when a bullet hits them.</summary>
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

    void AimListener.OnThirdPersonAimApplied() => face?.LookAlong(aim.AimPivot.Forward);

    void PlayerHitReceiver.OnHitReceived(HitEventArgs hit) => face?.Wince();
}
