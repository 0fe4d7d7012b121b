/*
 * Turns key presses into a new WeaponMoment and hands it to the WeaponStage on the same object,
 * which shows it. Each Update starts from the stage's current moment, changes a copy key by key,
 * moves its time on, and writes it back once. Sounds go past the moment, straight to the weapon in
 * hand. Start must run after the weapons are initialised, since it takes their list only once.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>Steers a <see cref="WeaponStage"/> with the keyboard, and says how.</summary>
sealed class WeaponKeys : Component
{
    /// <summary>
    /// Share of the action for each frame that a key is held, so a hundred frames go through the
    /// whole of it.
    /// </summary>
    const float Step = 0.01f;

    const string Help =
        "Left, Right: weapon     Up, Down: action     Space: stop and go on     , and . : back and forth     V: view     C: side     K: skin\n"
        + "1 to 8: magazine out, thrown, taken, in, bolt 1 to 4     9: shot     0: taking it in hand";

    /// <summary>
    /// The place in this list is the key: the first belongs to 1, the eighth to 8. A change of
    /// order must be made in Help too.
    /// </summary>
    static readonly System.Collections.Immutable.ImmutableArray<ReloadAnimationEvent> Sounds =
    [
        ReloadAnimationEvent.MagazineOut, ReloadAnimationEvent.MagazineThrow, ReloadAnimationEvent.MagazineAttachHand, ReloadAnimationEvent.MagazineIn,
        ReloadAnimationEvent.GunLock1, ReloadAnimationEvent.GunLock2, ReloadAnimationEvent.GunLock3, ReloadAnimationEvent.GunLock4,
    ];

    WeaponStage stage = null!;
    WeaponId[] weapons = [];
    Text status = null!;
    bool isStopped;

    public override void Start()
    {
        stage = this.GetRequiredComponent<WeaponStage>();
        weapons = [.. WeaponManager.Instance.Weapons.Select(w => w.Id)];
        SceneObject canvas = new SceneObject("Help").With(new Canvas());
        canvas.AddText("Keys", Rectangle.At(Corner.Top, 0, 16, 1200, 44), () => Help, TextStyles.Small, alignment: Corner.Center).Shadow = Colors.Shadow;
        status = canvas.AddText("Status", Rectangle.At(Corner.Top, 0, 64, 900, 30), () => "", TextStyles.Body, alignment: Corner.Center);
        status.Shadow = Colors.Shadow;
    }

    public override void Update(float seconds)
    {
        Input input = World.Input;
        WeaponMoment shown = stage.Shown;
        // The skin goes back to 0 because skin ids belong to one weapon.
        if (input.WentDown(Key.Right) || input.WentDown(Key.Left))
            shown = shown with { Weapon = Next(weapons, shown.Weapon, input.WentDown(Key.Right) ? 1 : -1), SkinId = 0, Action = "Idle", Time = 0 };
        if (input.WentDown(Key.Down) || input.WentDown(Key.Up))
            shown = shown with { Action = NextAction(shown.Action, input.WentDown(Key.Down) ? 1 : -1), Time = 0 };
        if (input.WentDown(Key.V))
            shown = shown with { View = shown.View == ViewMode.FPS ? ViewMode.TPS : ViewMode.FPS };
        if (input.WentDown(Key.C))
            shown = shown with { Side = shown.Side == Team.Ct ? Team.Tr : Team.Ct };
        // The list starts with 0, the plain weapon, so a weapon without skins stays at 0.
        if (input.WentDown(Key.K))
            shown = shown with { SkinId = Next([0, .. SkinFile.Load().Skins.Where(s => s.WeaponId == shown.Weapon).Select(s => s.Id)], shown.SkinId, 1) };
        if (input.WentDown(Key.Space))
            isStopped = !isStopped;
        // Stopped, the time moves only by the two keys and stays within 0 to 1. Running, it goes
        // on to 1.2 before it starts over, so an action of 2 seconds comes round every 2.4.
        if (isStopped)
            shown = shown with { Time = Math.Clamp(shown.Time + (input.IsDown(Key.Period) ? Step : 0) - (input.IsDown(Key.Comma) ? Step : 0), 0, 1) };
        else if (stage.Weapon != null)
            shown = shown with { Time = (shown.Time + (seconds / stage.ActionSeconds)) % 1.2f };
        stage.Shown = shown;

        PlaySounds(input);
        status.Value = shown.ToString();
    }

    void PlaySounds(Input input)
    {
        // There is no weapon until the stage has applied its first moment.
        if (stage.Weapon is not { } weapon)
            return;
        for (int i = 0; i < Sounds.Length; i++)
        {
            if (input.WentDown(Key.D1 + i))
                weapon.AnimationController.EventController.RaiseEvent(Sounds[i]);
        }

        if (input.WentDown(Key.D9))
            weapon.Owner.Get<GunSoundController>()?.PlayShot(lowAmmo: false);
        if (input.WentDown(Key.D0))
            weapon.Owner.Get<WeaponSoundController>()?.OnActivate();
    }

    /// <summary>
    /// Steps at least once and passes over actions that the stage does not know for its weapon. If
    /// no other is known it comes round to the current one, so at least one must be known.
    /// </summary>
    string NextAction(string current, int step)
    {
        string action = current;
        do
            action = Next([.. WeaponMoment.Actions], action, step);
        while (!stage.Knows(action));
        return action;
    }

    /// <summary>
    /// Adding the length keeps a step back from going below 0: with 8 entries, 0 and -1 give 7. A
    /// value not in the list counts as -1, so a step of 1 leads to the first entry. The list must
    /// not be empty.
    /// </summary>
    static T Next<T>(T[] all, T current, int step) => all[(Array.IndexOf(all, current) + step + all.Length) % all.Length];
}
