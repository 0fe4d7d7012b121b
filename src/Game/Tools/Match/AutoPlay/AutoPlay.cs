using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// Plays at the keyboard and mouse of this window, match after match, so that all goes the way from a person's hands to the screen. A
/// <see cref="MatchBot"/> decides how to fight; a side, guns and the next level are chosen by clicks. The real devices work beside it.
/// </summary>
public sealed class AutoPlay : Component, IInputSource
{
    /// <summary>As the better ones of the bots that play with people.</summary>
    const float Strength = 0.7f;

    /// <summary>Until somebody has read what they click.</summary>
    const float SecondsToClick = 0.6f;

    readonly DeviceHands hands = new();
    readonly List<WeaponItemView> offers = [];
    IInputSource devices = null!;
    MatchBot? bot;
    WeaponParameters? wantedGun;
    bool hasShopped;
    Stroke shopKey;
    Stroke click;
    SceneObject? pointedAt;
    float pointedFor;

    /// <summary>The side that it takes if it can.</summary>
    public Team Side { get; init; }

    public string Clipboard
    {
        get => devices.Clipboard;
        set => devices.Clipboard = value;
    }

    /// <summary>The window has its devices from the first frame on.</summary>
    public override void Start()
    {
        devices = World.Input.Source;
        World.Input.Source = this;
    }

    public void CaptureCursor(bool captured) => devices.CaptureCursor(captured);

    public void Read(InputState state)
    {
        devices.Read(state);
        GameController? game = GameController.Instance;
        PlayerControls? controls = PlayerControls.Instance;
        if (controls == null)
        {
            // They would keep the whole level of the last match in memory.
            bot = null;
            offers.Clear();
        }

        SceneObject? target = controls == null || game?.GameView == null || !RelayNetwork.Client.InRoom ? null : FindTarget(game);
        Click(target, state);

        var wanted = new PlayerInput();
        if (target == null && controls != null && World.Input.IsCursorCaptured)
        {
            if (!bot.Exists())
            {
                hasShopped = false;
                bot = controls.Owner.Add(new MatchBot(new WorldRandom(World.Options.Seed), Strength) { Buying = GoShopping });
            }

            wanted = bot.ReadSimulatedInput();
        }

        hands.Press(wanted, controls?.DegreesPerCount ?? 1, state);
        if (shopKey.Next(wantedGun != null && World.Input.IsCursorCaptured))
            state.SetKey(Key.B, true);
    }

    /// <summary>Who has a gun in each life visits the shop once in a match.</summary>
    void GoShopping(WeaponParameters gun)
    {
        if (!hasShopped || GameController.Instance?.LocalPlayer?.Weaponry.IsSlotFree(WeaponIds.PrimarySlot) == true)
            wantedGun = gun;
        hasShopped = true;
    }

    /// <summary>What a screen that is open asks the player to click next.</summary>
    SceneObject? FindTarget(GameController game)
    {
        if (wantedGun != null && !(game.BuyingAllowed && game.CanBuy(wantedGun) && game.LocalPlayer?.Weaponry.HasWeapon(wantedGun.Id) == false))
            wantedGun = null;
        if (game.GameView.GetView<PauseView>().IsVisible)
            return null;
        if (game.GameView.GetView<TeamSelectView>() is { IsVisible: true } sides)
            return FindSide(game, sides);
        if (game.GameView.GetView<WeaponBuyView>() is { IsVisible: true } shop)
            return wantedGun == null ? shop.Owner.FindBelow("Close") : FindOffer(shop, wantedGun);
        return game.CurrentStateId == GameStateId.NextLevelVote ? FindLevel() : null;
    }

    /// <summary>A click on a side picks it, and then there is a button to join it.</summary>
    SceneObject? FindSide(GameController game, TeamSelectView sides)
    {
        Team side = Side != Team.None && game.CanJoinTeam(Side) ? Side : game.CanJoinTeam(Team.Ct) ? Team.Ct : Team.Tr;
        SceneObject? card = sides.Owner.FindBelow($"{side}");
        return card?.FindBelow("Join") is { Active: true } join ? join : card;
    }

    /// <summary>The gun's kind comes first, unless the shop lists the gun already.</summary>
    SceneObject? FindOffer(WeaponBuyView shop, WeaponParameters gun)
    {
        offers.Clear();
        shop.Owner.GetAllBelow(offers);
        foreach (WeaponItemView offer in offers)
        {
            if (offer.Owner.FindBelow("Name")?.Get<Text>()?.Value == gun.ShownName)
                return offer.Owner;
        }

        return shop.Owner.FindBelow($"{BuyMenuCategories.CategoryOf(gun)}");
    }

    /// <summary>Any, once.</summary>
    SceneObject? FindLevel()
    {
        List<NextLevelView> levels = World.FindComponents<NextLevelView>();
        if (levels.Count == 0 || levels.Exists(static level => level.Owner.FindBelow("Own vote") is { Active: true }))
            return null;
        return levels.Find(level => level.Owner == pointedAt)?.Owner ?? levels[World.Random.Range(0, levels.Count)].Owner;
    }

    /// <summary>Points at something, and clicks it after a moment.</summary>
    void Click(SceneObject? target, InputState state)
    {
        pointedFor = target == pointedAt ? pointedFor + World.Clock.FrameTime : 0;
        pointedAt = target;
        if (target?.Get<Rectangle>() is { } place)
            state.MousePosition = place.ToScreen(place.Area.Center);
        bool isRead = target != null && pointedFor > SecondsToClick;
        if (isRead)
            pointedFor = 0;
        if (click.Next(isRead))
            state.SetButton(MouseButton.Left, true);
    }
}
