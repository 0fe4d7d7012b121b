/*
 * Connects the short profile with the services and the inventory. Clicks open a dialog, the
 * dialog's answer becomes a request, and the result comes back as ProfileChanged, which leads to
 * Refresh. No request writes to the view itself. While there is no own player, the view is hidden
 * and its dialogs do not open.
 */
using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Profile;

/// <summary>Shows the player to themselves, follows every change, and lets them change name and picture and claim their medal.</summary>
public sealed class ShortProfileController : Component
{
    public required ShortProfileView View { get; init; }

    public required PlayerNameChangeDialog NameChangeDialog { get; init; }

    public required AvatarSelectDialog AvatarSelectDialog { get; init; }

    static Friend? Own => FoxieVorn.Instance?.GetOwnPlayer();

    public override void OnCreated()
    {
        View.NameButton.Clicked += OpenNameDialog;
        View.AvatarButton.Clicked += OpenAvatarDialog;
        View.LevelView.GetVeteranMedalButton.Clicked += () => ClaimVeteranMedal().Forget();
    }

    public override void OnEnabled()
    {
        InventoryManager.Instance.ItemsChanged.Add(Refresh);
        FoxieVorn.Instance?.ProfileChanged.Add(Refresh);
        // Catches up with whatever changed while nobody was listening.
        Refresh();
    }

    public override void OnDisabled()
    {
        // Asks first whether the inventory exists, so that switching off does not reach for an
        // instance that is not there.
        if (InventoryManager.IsCreated)
            InventoryManager.Instance.ItemsChanged.Remove(Refresh);
        FoxieVorn.Instance?.ProfileChanged.Remove(Refresh);
    }

    void Refresh()
    {
        View.SetVisible(Own != null);
        if (Own is { } player)
            View.Bind(player);
    }

    public void OpenNameDialog()
    {
        if (Own is not { } player)
            return;
        NameChangeDialog.SetName(player.Name);
        // Set and not added: with += every earlier opening would send its own request for the same
        // name.
        NameChangeDialog.Confirmed = name => Change(name, static (services, name) => services.Rename(name)).Forget();
        NameChangeDialog.Show();
    }

    public void OpenAvatarDialog()
    {
        if (Own is { } player)
            AvatarSelectDialog.Open(player.AvatarId, picture => Change(picture, static (services, picture) => services.SetPicture(picture)).Forget());
    }

    /// <summary>The services push the new profile before they answer. On a refusal the old one still stands there.</summary>
    static async Task Change<T>(T wish, Func<FoxieVorn, T, Task> request)
    {
        // The wish travels as an argument, so one method serves both name and picture. Without
        // services it is dropped silently.
        if (FoxieVorn.Instance is { } services)
            await UiTaskRunner.RunWithProgress(request(services, wish));
    }

    async Task ClaimVeteranMedal()
    {
        // The level begins anew with it.
        DialogButton claim = new(static () => LocalizedTerms.Medals.Claim);
        Dialog question = Dialogs.CreateConfirm(LocalizedTerms.Profile.ClaimTitle, LocalizedTerms.Profile.ClaimText, claim);
        await CoroutineAwaiter.AwaitRoutine(question.WaitForResult());
        // Only the button made above counts as a yes. The services are looked up after the
        // waiting, since they may have gone meanwhile.
        if (question.Result == claim && FoxieVorn.Instance is { } services)
            await UiTaskRunner.RunWithProgress(services.ClaimMedal());
    }
}
