/*
 * Builds the rows for the region, the weapon's field of view and three switches, with buttons for
 * signing out, quitting and web pages below. OnShow fills the fields from GameSettingsStore and
 * only then attaches the handlers that call MarkChanged; OnHide takes them off again. The fields
 * themselves hold the unsaved state, and SaveRoutine gathers them into a new record for the store.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Settings.Game;

/// <summary>The tab for the game itself: where one plays, what one sees, who one is.</summary>
public sealed class GameSettingsController : SettingsTabController<GameSettingsController>
{
    readonly FieldOfViewTypeField fieldOfView = new();
    RegionSelectField region = null!;
    Toggle fpsCounter = null!;
    Toggle switchWeapon = null!;
    Toggle crouchStays = null!;
    ButtonEx signOut = null!;
    ButtonEx quit = null!;

    public static GameSettingsController Add(SceneObject parent)
    {
        const float buttonHeight = 52;
        GameSettingsController tab = parent.AddScreen(new GameSettingsController());
        SceneObject column = SettingsColumn.Add(tab.Owner);
        tab.region = RegionSelectField.Add(column.AddSetting("Region", static () => LocalizedTerms.RegionSelect.Region), tab.Owner);
        column.AddSetting("Weapon", static () => LocalizedTerms.GameSettings.FieldOfView).AddRadioGroup("Field", Rectangle.Fill(), tab.fieldOfView);
        tab.switchWeapon = column.AddSwitch("SwitchWeapon", static () => LocalizedTerms.GameSettings.SwitchWeapon);
        tab.crouchStays = column.AddSwitch("CrouchStays", static () => LocalizedTerms.GameSettings.CrouchStays);
        tab.fpsCounter = column.AddSwitch("FpsCounter", static () => LocalizedTerms.GameSettings.FpsCounter);

        column.AddElement("Gap", Rectangle.Sized(0, Space.Small));
        SceneObject links = column.AddElement("Links", Rectangle.Sized(0, buttonHeight));
        links.Add(new HorizontalLayout { Spacing = Space.Small, Stretch = false });
        tab.signOut = links.AddFittedButton("SignOut", static () => LocalizedTerms.Account.SignOut, ButtonLook.Normal, Icons.Leave, buttonHeight);
        tab.quit = links.AddFittedButton("Quit", static () => LocalizedTerms.Menu.QuitGame, ButtonLook.Normal, Icons.Close, buttonHeight);
        // Takes up the spare width, so the page links stand at the right end of the row and the
        // two buttons at the left.
        links.AddElement("Room", Rectangle.Sized(0, 0, grow: 1));
        foreach (var (name, address) in VornSettings.Instance.Pages)
            links.AddFittedButton(name, name, ButtonLook.Normal, Icons.Globe, buttonHeight).Clicked += () => WebPages.Open(address);
        return tab;
    }

    public override void Init()
    {
        base.Init();
        // Every option listed here needs an arm in the formatter of FieldOfViewTypeField, which
        // throws for others.
        fieldOfView.SetOptions([FieldOfViewType.Standard, FieldOfViewType.Increased]);
        signOut.Clicked += () => SignOut().Forget();
        quit.Clicked += MainController.AskToQuit;
    }

    /// <summary>
    /// Fills the fields from a fresh record, where only SwitchWeaponOnPickup is on and the field of
    /// view is Standard. MarkChanged isn't called here; it is reached only through the handlers
    /// that OnShow attached.
    /// </summary>
    public override void ResetToDefaults() => ShowValues(new GameSettings());

    protected override void OnShow()
    {
        base.OnShow();
        // Comes before the handlers are attached, so that loading the stored values can't count as
        // a change by the player.
        ShowValues(GameSettingsStore.Instance.Current);
        region.OnValueChanged = _ => MarkChanged();
        fieldOfView.OnValueChanged = _ => MarkChanged();
        fpsCounter.OnValueChanged = switchWeapon.OnValueChanged = crouchStays.OnValueChanged = _ => MarkChanged();
        quit.Owner.Active = !GameManager.HasInstance;
        // SignOut uses FoxieVorn.Instance without a null check, and this condition is what keeps
        // its button away when there is none. During a match both buttons are hidden.
        signOut.Owner.Active = FoxieVorn.Instance != null && !GameManager.HasInstance;
    }

    protected override void OnHide()
    {
        region.OnValueChanged = null;
        fieldOfView.OnValueChanged = null;
        fpsCounter.OnValueChanged = switchWeapon.OnValueChanged = crouchStays.OnValueChanged = null;
    }

    /// <summary>
    /// `with` makes a copy, so the current record stays as it is while the new one is handed to
    /// Save. The region is taken from Value, which stays null without a choice, even where the
    /// field displays the only region.
    /// </summary>
    protected override IEnumerator<Wait> SaveRoutine() => GameSettingsStore.Instance.Save(GameSettingsStore.Instance.Current with
    {
        RegionCode = region.Value?.Code,
        ShowFpsCounter = fpsCounter.Value,
        SwitchWeaponOnPickup = switchWeapon.Value,
        CrouchStays = crouchStays.Value,
        FieldOfViewType = fieldOfView.Value,
    });

    void ShowValues(GameSettings shown)
    {
        region.Value = RegionCatalog.FindByCode(shown.RegionCode);
        fpsCounter.Value = shown.ShowFpsCounter;
        fieldOfView.Value = shown.FieldOfViewType;
        switchWeapon.Value = shown.SwitchWeaponOnPickup;
        crouchStays.Value = shown.CrouchStays;
    }

    static async Task SignOut()
    {
        // The welcome scene loads only after this has finished; an exception that comes out of it
        // skips the load.
        await UiTaskRunner.RunWithProgress(FoxieVorn.Instance!.SignOut());
        World.Current.Scenes.Load(SceneNames.Welcome);
    }
}
