using Quorvane.Engine;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Menu;

/// <summary>One of those who stand in the menu's world. They change only in what is different, so that nobody flickers.</summary>
sealed class MenuPerson
{
    StandingSoldier? soldier;
    string model = "";
    (WeaponId Weapon, int Skin, float Glass) look;
    string clip = "";

    public SceneObject? Owner => soldier?.Owner;

    public void Stand(MenuPersonData spot, MenuSoldier wanted)
    {
        wanted = wanted.At(spot);
        string newModel = wanted.Model!, newClip = wanted.Clip!;
        var newLook = (wanted.Weapon!.Value, wanted.Skin, wanted.Glass);
        // Who was of glass gets their colours back with a new body.
        if (soldier == null || model != newModel || (look.Glass > 0 && newLook.Glass != look.Glass))
        {
            Leave();
            soldier = StandingSoldier.Place(newModel);
            (model, look, clip) = (newModel, default, "");
        }

        soldier.Owner.GetOrAdd<TurnsWithCamera>().StandAt(spot.At, spot.Yaw);
        if (look != newLook)
        {
            soldier.Hold(newLook.Item1, newLook.Item2);
            if (newLook.Glass > 0)
                soldier.BecomeGlass(newLook.Glass);
        }

        if (look != newLook || clip != newClip)
            soldier.Play(newClip, spot.Legs, clip.Length == 0 ? 0 : GlidingCamera.Seconds);
        (look, clip) = (newLook, newClip);
    }

    public void Leave()
    {
        if (soldier != null)
            soldier.World.Destroy(soldier.Owner);
        soldier = null;
    }
}
