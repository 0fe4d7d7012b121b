/*
 * Registers the gallery pages that show a match while it is being played. Register hands Add a
 * page name and a fill method; Add wraps them in a closure, which lays out the gallery's buttons
 * and the level picture, waits for the invented room, builds the HUD and the game views, and only
 * then calls the fill method with a Stage. Most fill methods begin with ShowScore for a common
 * state and change it afterwards, so what a page hides or overrides has to come after that call.
 * ResultPages adds its pages through the same Add, while PartsPage and RadarPage draw into what
 * the Stage offers.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Vorn;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Settings.Controls;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.MatchGallery;

/// <summary>
/// Every screen of a match as a page of the gallery: the real views, with invented players. <c>./run shot "Gallery Scoreboard" --out
/// scoreboard.png</c> takes its picture.
/// </summary>
static class MatchPages
{
    /// <summary>
    /// Shared with ResultPages. It has to be a name known both to LevelCatalog and to LevelFile,
    /// since RadarPage reads the bomb sites by it.
    /// </summary>
    internal const string LevelName = "village";

    public static void Register()
    {
        Add("Fight", ShowFight);
        Add("Parts", static stage => PartsPage.Show(stage.Ground));
        Add("Scoreboard", static stage =>
        {
            ShowScore(stage);
            stage.View<StatisticsView>().SetHeader(LocalizedTerms.GameModes.Defuse, LevelCatalog.Get(LevelName).DisplayName);
            stage.View<StatisticsView>().SetShowMoney(true);
            stage.View<StatisticsView>().SetCtScore(7);
            stage.View<StatisticsView>().SetTrScore(5);
            // Three players get the kit icon; null leaves the others without one.
            stage.View<StatisticsView>().SetStateIcons(static player => player.NickName is "Anna" or "Clara" or "Greta" ? Icons.Kit : null);
            stage.View<StatisticsView>().Show();
        });
        Add("Shop", static stage =>
        {
            ShowScore(stage);
            // Comes after ShowScore, which fills and switches on the HUD; here its still part is
            // taken away again to leave the shop alone.
            stage.Hud.StillCanvas.Active = false;
            // InventedShop hands out this skin id for the FAMAS, so the catalogue has to hold an
            // entry for it before the shop is filled.
            ResultPages.AddItem(InventedShop.FamasSkin, "FAMAS Fury", (int)ItemRarity.Rare);
            WeaponBuyView shop = stage.View<WeaponBuyView>();
            shop.Initialize(new InventedShop());
            shop.SetMoneyVisible(true);
            shop.SetTimeLeft(14);
            // Closing only hides the view, as there is no match to go back to.
            shop.CloseAction = shop.Hide;
            shop.Show();
        });
        Add("Sides", static stage =>
        {
            stage.View<TeamSelectView>().SetBackground(LevelCatalog.Get(LevelName).FullScreenImage);
            stage.View<TeamSelectView>().SetHeader(LocalizedTerms.GameModes.Defuse, LevelCatalog.Get(LevelName).DisplayName);
            stage.View<TeamSelectView>().SetGoals(static side => side == Team.Ct ? LocalizedTerms.Defuse.GoalOfDefenders : LocalizedTerms.Defuse.GoalOfAttackers);
            stage.View<TeamSelectView>().Show();
        });
        Add("Pause", static stage =>
        {
            ShowScore(stage);
            PauseView menu = stage.View<PauseView>();
            menu.SetHeader(LocalizedTerms.GameModes.Defuse, LevelCatalog.Get(LevelName).DisplayName);
            // Choosing any of these entries merely hides the menu. The captions are passed as
            // functions, not as finished text, so they are looked up when the menu asks for them.
            // Only the first entry also gets a key.
            menu.AddItem(static () => LocalizedTerms.Pause.Resume, menu.Hide, Icons.Play, Key.Escape);
            menu.AddItem(static () => LocalizedTerms.Pause.ChangeTeam, menu.Hide, Icons.Flag);
            menu.AddItem(static () => LocalizedTerms.Pause.Settings, menu.Hide, Icons.Settings);
            Text letters = menu.AddItem(static () => LocalizedTerms.Menu.Messages, menu.Hide, Icons.Message).AddCount("Count", Rectangle.Sized(0, 0));
            letters.Value = "2";
            // Setting the text is not enough: the object around the count is switched on
            // separately. The count must have a parent by now, which AddCount has to have seen to.
            letters.Owner.Parent!.Active = true;
            menu.AddItem(static () => LocalizedTerms.Pause.Leave, menu.Hide, Icons.Leave, isApart: true);
            menu.Show();
        });
        Add("Chat", static stage =>
        {
            ShowScore(stage);
            stage.View<ChatView>().Show();
        });
        Add("Killer", static stage =>
        {
            ShowScore(stage);
            // ShowScore has just switched the HUD on, so hiding it has to follow.
            stage.Hud.Hide();
            // The skin must exist in the inventory under this id; with null, the next line would
            // already fail on skin.Id. That line then enters the skin in the services' catalogue
            // under the same id and name.
            SkinDefinition skin = InventoryManager.Instance.FindSkin(51002)!;
            ResultPages.AddItem(skin.Id, skin.DisplayName, (int)ItemRarity.Legendary);
            WhoKillView card = stage.View<WhoKillView>();
            card.ShowKiller(skin.DisplayName, skin.PreviewImage, InventedRoom.PlayerNamed("Felix"), 43, 73, skin);
            card.TellPlace(LocalizedTerms.Match.ShotBehind.With(14));
            card.TellDamage(2, [("Greta", 55), ("Boris", 2)]);
            stage.View<NextLifeView>().Tell(LocalizedTerms.Match.BackSoon, 3);
            ShowPicture(stage);
        });
        Add("Radar", static stage =>
        {
            ShowScore(stage);
            RadarPage.Show(stage.Views.RadarCanvas, LevelName, isWhole: false);
        });
        Add("Map", static stage =>
        {
            ShowScore(stage);
            RadarPage.Show(stage.Views.RadarCanvas, LevelName, isWhole: true);
        });
        // The gallery's buttons move up from 2 to 150 on this page, which leaves the lower edge to
        // the view of the watched player.
        Add("Watching", static stage =>
        {
            ShowScore(stage);
            RadarPage.Show(stage.Views.RadarCanvas, LevelName, isWhole: false);
            stage.View<SpectatorView>().ShowTarget(InventedRoom.PlayerNamed("Clara"));
        }, menuDistance: 150);
        Add("Scope", static stage =>
        {
            ShowScore(stage);
            stage.Hud.AimView.ShowScope(0);
        });
        Add("Sight", static stage =>
        {
            ShowScore(stage);
            stage.Hud.AimView.ShowSight(AimState.Aiming, 1);
        });
        Add("Fingers", static stage =>
        {
            ShowScore(stage);
            // The cast gives the list its element type: a collection expression has none of its
            // own, and the three buttons are different classes with View in common.
            foreach (View button in (View[])[stage.View<PauseButton>(), stage.View<StatisticsButton>(), stage.View<ChatButton>()])
                button.Show();
            RadarPage.Show(stage.Views.RadarCanvas, LevelName, isWhole: false);
            // Relies on forFingers: only then does Add create PlayerControls. The search includes
            // inactive objects because the controller may still be switched off; it gets its
            // settings first and is switched on two lines below.
            TouchController touch = PlayerControls.Instance!.Owner.GetBelow<TouchController>(includeInactive: true)!;
            touch.ApplyTouchSettings(new ControlsSettings { DoubleTapJump = false, JoystickType = JoystickType.Fixed });
            touch.Owner.Active = true;
            // Without this component nothing on the page would call ReadTouchInput, and the sticks
            // would not move.
            touch.Owner.Add(new Thumbs { Controls = touch });
        }, menuDistance: 72, forFingers: true);
        Add("Arms race", ShowArmsRace);
        // Comes last, so the pages about results are registered after those of the running match.
        ResultPages.Register();
    }

    /// <param name="menuDistance">Of the gallery's own buttons, from the lower edge.</param>
    /// <param name="forFingers">As on a phone; the mouse is one of the fingers.</param>
    internal static void Add(string name, Action<Stage> fill, float menuDistance = 2, bool forFingers = false) => GalleryPages.Register("Match", name, () =>
    {
        // Menu and ground are built outside WhenReady, so one can already leave the page or change
        // the language while the room is not there yet.
        var menu = new SceneObject("Pages");
        // One step below the dialogs in order; the ground further down lies one step below the
        // moving HUD in the same way.
        menu.Add(new Canvas { Order = CanvasOrder.Dialogs - 1 });
        GalleryScene.AddPageMenu(menu, name, Rectangle.At(Corner.Bottom, -62, menuDistance, 150, 34));
        GalleryScene.AddLanguages(menu, Rectangle.At(Corner.Bottom, 80, menuDistance, 120, 34));
        var ground = new SceneObject("Ground");
        ground.Add(new Canvas { Order = CanvasOrder.MovingHud - 1 });
        RawImage level = ground.AddElement("Level", Rectangle.Fill()).Add(new RawImage { Texture = LevelCatalog.Get(LevelName).FullScreenImage });
        level.CutToFit();
        // The fill methods look up players by name and read RelayNetwork.Client.Room without a
        // check for null, so they may run only once the room exists.
        InventedRoom.WhenReady(() =>
        {
            var screens = new SceneObject("Match");
            HUDView hud;
            // With touch, the HUD is the one that PlayerControls brings along. Adding another with
            // HUDView.Add would put two on the screen, hence the two branches.
            if (forFingers)
            {
                var controls = PlayerControls.Add(screens);
                controls.SetSourceType(InputSourceType.TouchScreen);
                hud = controls.Hud;
            }
            else
            {
                hud = HUDView.Add(screens);
            }

            // Runs last, when HUD and game views both exist, since a page may reach for either at
            // once.
            fill(new Stage(ground, hud, GameView.Add(screens)));
        });
    });

    /// <summary>Of the town, where a match shows the killer.</summary>
    internal static void ShowPicture(Stage stage)
    {
        ScreenshotView picture = stage.View<ScreenshotView>();
        picture.Image.Texture = LevelCatalog.Get(LevelName).FullScreenImage;
        picture.Show();
    }

    /// <summary>
    /// The common state of a running match: 84 seconds left, 7 to 5, vitals, money and a rifle.
    /// Pages call it first and then hide or replace what they don't want. hasMoney is false for the
    /// arms race, which leaves the money view out altogether.
    /// </summary>
    static void ShowScore(Stage stage, bool hasMoney = true)
    {
        TeamGameStatsView score = stage.View<TeamGameStatsView>();
        score.SetTimeVisible(true);
        score.SetTimeLeft(84);
        score.SetCtScore(7);
        score.SetTrScore(5);
        score.Show();
        stage.Hud.Owner.Active = true;
        stage.Hud.PlayerStatsView.ShowVitals(86, 66);
        if (hasMoney)
            MoneyView.Add(stage.Hud.PlayerStatsView.Dock).ShowMoney(3450);
        // The cast is needed for the magazine's capacity, which is read from the gun's ammunition;
        // it holds as long as this id belongs to a gun.
        var weapon = (GunParameters)WeaponResources.LoadParameters(WeaponId.M4);
        stage.Hud.WeaponInfoView.ShowWeapon(weapon);
        // The capacity comes first, then the 24 rounds still in the magazine.
        stage.Hud.WeaponInfoView.ShowRounds(weapon.Ammunition.MagazineCapacity, 24, 90);
    }

    /// <summary>The player has just won a weapon.</summary>
    static void ShowArmsRace(Stage stage)
    {
        // Used twice: as the number of level-ups the local player gets, and as the index of the
        // weapon just won.
        const int level = 8;
        ShowScore(stage, hasMoney: false);
        // ShowScore has shown the score of the teams; here the personal one takes its place.
        stage.View<TeamGameStatsView>().Hide();
        ArmsRaceWeapon[] ladder = ((ArmsRaceSettings)GameModeResources.Load(GameModeNames.ArmsRace).Settings).Weapons;
        PersonalGameStatsView best = stage.View<PersonalGameStatsView>();
        ArmsRaceNextWeaponIndicator.Add(best.Owner, ladder);
        foreach (RelayPlayer player in RelayNetwork.Client.Room!.Players)
        {
            // Levels are won one at a time, from 1 up. The local player gets 8, the others one for
            // two kills, rounded down: 9 kills give levels 1 to 4, a single kill gives none and
            // the loop is skipped.
            for (int won = 1; won <= (player.IsLocal ? level : player.GetKills() / 2); won++)
                player.ApplyLevelUp(won, won);
        }

        RelayNetwork.Client.LocalPlayer.IncrementLevelKills();
        best.ShowsScores = best.MarksLeader = true;
        // The view is told to score by level and to rank with the arms race's own comparer. This
        // is set before Show, and after the loop has given the players their levels.
        best.ScoreOf = static player => player.GetLevel();
        best.Ranking = new ArmsRacePlayerComparer();
        best.CountsFrom = 1;
        best.Show();
        // The ladder counts from 0, so after 8 level-ups index 8 is the ninth weapon. The ladder
        // in the settings must therefore have at least nine entries.
        ArmsRaceLevelUpIndicator.Add(stage.Hud.StillCanvas).ShowLevel(LocalizedTerms.ArmsRace.NewWeapon.With(WeaponResources.LoadParameters(ladder[level].Id).ShownName));
    }

    /// <summary>Buttons bring about what happens in a fight.</summary>
    static void ShowFight(Stage stage)
    {
        ShowScore(stage);
        RadarPage.Show(stage.Views.RadarCanvas, LevelName, isWhole: false);
        // Stays where it was created and serves as the viewpoint from which the hit indicator
        // works out directions.
        var eyes = new SceneObject("Eyes");
        // The chain ends with AddElement, so the variable holds the column inside the canvas, not
        // the canvas object. Panel, layout and buttons all go into that column.
        SceneObject buttons = new SceneObject("Buttons").With(new Canvas { Order = CanvasOrder.Screens + 1 })
            .AddElement("Column", Rectangle.At(Corner.Left, Space.Screen, -32, 190, 412));
        buttons.Add(new Image { Sprite = Shapes.Panel, Color = Colors.Panel });
        buttons.Add(new VerticalLayout { Spacing = Space.Tight, Padding = new Edges(8) });
        AddButton("Kill feed", () =>
        {
            Kill("Felix", null, "Marlow", WeaponId.AKR, headshot: true, wall: false);
            Kill("Clara", "David", "Boris", WeaponId.AWM, headshot: false, wall: true);
            Kill("Anna", null, "Vesna", WeaponId.M4, headshot: true, wall: false);
        });
        AddButton("Hit", () => stage.Hud.HitMarkerView.ShowHit(isHead: false, damage: 24));
        AddButton("Head", () => stage.Hud.HitMarkerView.ShowHit(isHead: true, damage: 70));
        // Set once for the page, before the Kill button can be clicked and call TellKill.
        stage.Hud.HitMarkerView.KillNote.CountsEnemies = static () => true;
        AddButton("Kill", () =>
        {
            stage.Hud.HitMarkerView.ShowKill();
            stage.Hud.HitMarkerView.KillNote.TellKill(InventedRoom.PlayerNamed("Felix"), isHeadshot: false);
        });
        // The vector is the way the shot flies, not where it comes from: a shot from the right
        // flies to the left, one from behind flies forward.
        AddButton("Shot from the right", () => stage.Hud.HitIndicatorView.ShowHit(1, -eyes.Transform.Right, 20, eyes.Transform));
        AddButton("Shot from behind", () => stage.Hud.HitIndicatorView.ShowHit(2, eyes.Transform.Forward, 70, eyes.Transform));
        AddButton("New magazine", () => stage.Hud.WeaponInfoView.AmmoView.SetMagazineChange(0.6f));
        AddButton("Alert", () => stage.View<AlertView>().ShowAlert(LocalizedTerms.Defuse.PlantAtSite));
        // Created once, outside the click handler, so that repeated clicks show the same view
        // again instead of adding another.
        BombPlantedView bomb = BombPlantedView.Add(stage.Views.Owner);
        AddButton("Bomb planted", () =>
        {
            // The 30 in the text and the 30 given to ShowFuse below belong together; change both,
            // or the hint and the fuse disagree. The site is likewise named twice, as an enum
            // value and as a letter.
            bomb.ShowPlant(BombSiteId.A, LocalizedTerms.Defuse.DefuseIt.With(30));
            stage.View<TeamGameStatsView>().SetBombSite("A");
            stage.View<TeamGameStatsView>().SetBombTimerVisible(true);
            stage.View<TeamGameStatsView>().ShowFuse(30);
        });
        AddButton("Log", () =>
        {
            stage.View<GameLogsView>().LogPlayerMessage(InventedRoom.PlayerNamed("David"), "two of them went to A", plain: true);
            stage.View<GameLogsView>().LogPlayerEvent(InventedRoom.PlayerNamed("Marlow"), LocalizedTerms.GameLog.JoinedCt);
        });
        AddButton("Planting", () =>
        {
            stage.Hud.ProgressView.ShowAction(Icons.Bomb, LocalizedTerms.Defuse.Planting);
            stage.Hud.ProgressView.ShowProgress(0.64f, 2);
        });

        // The name serves both as the object's name and as the label. The action runs anew at each
        // click, so views and players are looked up at that moment.
        void AddButton(string name, Action action)
        {
            ButtonEx button = buttons.AddButton(name, Rectangle.Sized(0, 36), name);
            button.Clicked += action;
        }

        // Players are given by name and looked up in the room. A null assistant is passed on as
        // null without a lookup, for a kill without help.
        void Kill(string killer, string? assistant, string victim, WeaponId weapon, bool headshot, bool wall) => stage.View<KillLogView>().AddKill(
            InventedRoom.PlayerNamed(killer), assistant == null ? null : InventedRoom.PlayerNamed(assistant), InventedRoom.PlayerNamed(victim),
            WeaponResources.LoadParameters(weapon), headshot, wall);
    }

    /// <summary>Lets the sticks and buttons follow the fingers, of which the mouse is one.</summary>
    sealed class Thumbs : Component
    {
        /// <summary>
        /// The controller that the page "Fingers" has configured; it must be given on creation and
        /// can't be exchanged later.
        /// </summary>
        public required TouchController Controls { get; init; }

        /// <summary>
        /// Passes the elapsed time on, so the controller reads the fingers at the pace of the
        /// scene's updates.
        /// </summary>
        public override void Update(float seconds) => Controls.ReadTouchInput(seconds);
    }

    /// <summary>
    /// What a page gets to work with: the canvas with the level picture, the HUD and the views of
    /// the match. Add creates it anew each time a page is opened.
    /// </summary>
    internal sealed record Stage(SceneObject Ground, HUDView Hud, GameView Views)
    {
        /// <summary>
        /// Shortcut to GetView, which spares the pages from naming Views each time.
        /// </summary>
        public T View<T>()
            where T : View => Views.GetView<T>();
    }

    /// <summary>Sells everything to somebody who has a pistol and a rifle.</summary>
    sealed class InventedShop : IWeaponShop
    {
        /// <summary>
        /// The page "Shop" enters this id in the catalogue, and GetLocalSkinId returns it; both
        /// must use the same number.
        /// </summary>
        public const int FamasSkin = 48002;

        /// <summary>
        /// The order matters: the first entry counts as the weapon in hand and is read as a gun.
        /// </summary>
        readonly List<WeaponId> owned = [WeaponId.FAMAS, WeaponId.G22, WeaponId.Knife];

        /// <summary>
        /// Loaded once when the shop is created; later reads return the same array.
        /// </summary>
        public WeaponParameters[] WeaponParametersTable { get; } = WeaponResources.LoadAllWeaponParameters();

        /// <summary>
        /// Built afresh at each call, in the order of the owned list, so a purchase shows at the
        /// next call.
        /// </summary>
        public WeaponParameters[] LocalWeaponParameters() => [.. owned.Select(WeaponResources.LoadParameters)];

        public GunParameters? GunInHand => (GunParameters)WeaponResources.LoadParameters(owned[0]);

        public int GetLocalSkinId(WeaponId id) => id == WeaponId.FAMAS ? FamasSkin : 0;

        /// <summary>
        /// Having exactly the price is enough: with 2700, a weapon for 2700 can be bought and
        /// leaves 0.
        /// </summary>
        public bool CanBuy(WeaponParameters weapon) => GameController.LocalRoomPlayer.GetMoney() >= weapon.Cost;

        /// <summary>
        /// Takes the price from the local player, then swaps the weapon. Something for the slot of
        /// the FAMAS turns FAMAS, G22, Knife into the new weapon, G22, Knife.
        /// </summary>
        public void Buy(WeaponParameters weapon)
        {
            GameController.LocalRoomPlayer.AddMoney(-weapon.Cost);
            // Must run before the insertion: the new weapon has the same slot as the one it
            // replaces and would be removed along with it.
            owned.RemoveAll(id => id.SlotIndexOf() == weapon.Id.SlotIndexOf());
            owned.Insert(0, weapon.Id);
        }
    }
}
