/*
 * Shows a single hint at a time on a plate near the bottom of the screen. Each UpdateView has
 * FindHint choose it from the player, the bomb and the state of the game, and ShowHint touches the
 * plate only when the choice differs from the last one. SetPlayer hides the plate, so no hint for
 * a former player stays until the next update.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Settings.Controls;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>Tells whoever can plant or defuse the bomb right here how that is done.</summary>
public sealed class BombHintView : HudComponentView
{
    SceneObject useKey = null!;
    SceneObject bombKey = null!;
    Text text = null!;
    /// <summary>
    /// Starts as None, the enum's zero value, which agrees with the plate that Add leaves inactive:
    /// a first ShowHint(None) can return at once.
    /// </summary>
    Hint shown;

    enum Hint
    {
        None,
        Defuse,
        TakeBomb,
        Plant,
    }

    public static BombHintView Add(SceneObject canvas)
    {
        SceneObject plate = canvas.AddPlate("Bomb hint", Rectangle.At(Corner.Bottom, 0, 72, 0, 36), Colors.Dock, new Edges(8, 0, 12, 0), 10);
        var view = new BombHintView
        {
            useKey = plate.AddPlayerKey("Use", Key.E),
            bombKey = plate.AddKey("Take", new Rectangle(), $"{WeaponIds.BombSlot}"),
            text = plate.AddText("Text", Rectangle.Fitted(), "", TextStyles.Strong),
        };
        plate.Add(new OpeningMotion());
        plate.Active = false;
        return plate.Add(view);
    }

    public override void SetPlayer(PlayerController? player) => ShowHint(Hint.None);

    public override void UpdateView(PlayerController player) => ShowHint(FindHint(player));

    static Hint FindHint(PlayerController player)
    {
        // Only a body that this client owns gets hints, and Exists is asked before Instance is
        // used further down.
        if (!player.NetView.IsMine || !BombManager.Exists)
            return Hint.None;
        if (GameController.Instance is { } game && (game.CurrentStateId == GameStateId.RoundEnding || game.GameView.GetView<RadarView>().ShowsMap))
            return Hint.None;   // the round is decided, or it would lie on the map
        // A usable kit decides alone: whoever has one never reaches the checks for the carrier
        // below.
        if (player.Weaponry.Kit is { IsUsable: true })
            return BombManager.Instance.IsSapperAlive ? Hint.None : Hint.Defuse;   // only one can do it at a time
        if (!BombManager.Instance.IsBomberView(player.NetView) || !BombManager.Instance.IsInBombSite(player.Transform))
            return Hint.None;
        // For the carrier inside a site: a gun in hand gives TakeBomb, the bomb in hand gives
        // Plant, and planting under way gives None.
        return player.Weaponry.CurrentWeapon is not BombController bomb ? Hint.TakeBomb : bomb.IsInProgress ? Hint.None : Hint.Plant;
    }

    void ShowHint(Hint hint)
    {
        if (hint == shown)
            return;
        shown = hint;
        // Without keys both key icons stay hidden, and the text for planting names the trigger
        // instead.
        bool hasKeys = !PlayerControls.IsForFingers;
        useKey.Active = hasKeys && hint == Hint.Defuse;
        bombKey.Active = hasKeys && hint == Hint.TakeBomb;
        text.Value = hint switch
        {
            Hint.Defuse => LocalizedTerms.Defuse.HoldToDefuse,
            Hint.TakeBomb => LocalizedTerms.Defuse.TakeBomb,
            Hint.Plant => hasKeys ? LocalizedTerms.Defuse.HoldToPlant : LocalizedTerms.Defuse.HoldTriggerToPlant,
            _ => "",
        };
        SetVisible(hint != Hint.None);
    }
}
