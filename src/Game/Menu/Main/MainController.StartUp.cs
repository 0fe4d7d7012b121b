using Quorvane.Engine;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Profile;
using Quorvane.Zandrove.Settings;
using Quorvane.Zandrove.Settings.Video;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Menu;

public sealed partial class MainController
{
    /// <summary>For the work of one frame. Together with the picture it is still seen to move.</summary>
    const double SecondsInFrame = 0.012;

    /// <summary>Goes on in the same frame while there is time: a screen shows sixty pictures a second, however fast the machine is.</summary>
    IEnumerator<Wait> InFewFrames(IEnumerator<Wait> steps)
    {
        for (double start = World.Clock.RealSeconds; steps.MoveNext();)
        {
            if (steps.Current.IsNextFrame && World.Clock.RealSeconds - start < SecondsInFrame)
                continue;
            yield return steps.Current;
            start = World.Clock.RealSeconds;
        }
    }

    /// <summary>Makes one screen after the other, so that no frame takes long, while the player is being logged in.</summary>
    IEnumerator<Wait> StartUp()
    {
        Canvas sidebar = Sidebar.Owner.Parent!.Require<Canvas>();
        sidebar.Enabled = false;   // it would be seen through the picture
        Splash.ShowProgress(FoxieVorn.Instance is { Profile.IsLoaded: true } ? LocalizedTerms.Loading.Welcome : LocalizedTerms.Loading.Connecting, 0.6f);
        SettingsBootstrap.Init(new PrefsJsonStore());
        VideoSettingsStore.Instance.RestoreNativeResolution();
        Owner.Add(new MenuMusic());
        PlayController play = PlayController.Add(Owner);
        yield return Wait.Frame;
        ProfileController profile = ProfileController.Add(Owner);
        yield return Wait.Frame;
        InventoryController inventory = InventoryController.Add(Owner);
        yield return Wait.Frame;
        ClanController clan = ClanController.Add(Owner);
        yield return Wait.Frame;
        FriendsController friends = FriendsController.Add(Owner);
        yield return Wait.Frame;
        CurrencyController balance = CurrencyController.Add(Owner);   // above all places
        yield return Wait.Frame;
        SettingsController settings = SettingsController.Add(Overlays);
        yield return Wait.Frame;
        MessagesController messages = MessagesController.Add(Overlays);
        yield return Wait.Frame;
        ITab[] alone = [OpenCaseController.Add(FullScreen), MedalsController.Add(FullScreen), InspectController.Add(FullScreen)];
        yield return Wait.Frame;

        // Who comes out of a match has a profile, also while a broken line is opened again.
        yield return Wait.Until(static () => FoxieVorn.Instance is null or { Profile.IsLoaded: true });

        balance.Init();
        foreach (ITab screen in alone)
        {
            screen.Init();
            screen.VisibilityChanged += ShowMenuUnless;
        }

        Sidebar.SetPlayTab(play);
        yield return Wait.Frame;
        Sidebar.SetProfileTab(profile);
        yield return Wait.Frame;
        Sidebar.SetInventoryTab(inventory);
        yield return Wait.Frame;
        Sidebar.SetClanTab(clan);
        yield return Wait.Frame;
        Sidebar.SetFriendsTab(friends);
        yield return Wait.Frame;
        Sidebar.SetSettingsTab(settings);
        yield return Wait.Frame;
        Sidebar.SetMessagesTab(messages);
        settings.VisibilityChanged += _ => ShowWhatLiesAbove();
        messages.VisibilityChanged += _ => ShowWhatLiesAbove();
        yield return Wait.Frame;

        Sidebar.Select(FoxieVorn.Instance is { IsInLobby: true } ? friends : play);
        ListenToOthers();
        Splash.Hide();
        sidebar.Enabled = true;
        Standing.Value!.TrySetResult();
        LobbyActions.EndMatch();
        ShowWhatIsNext();
    }
}
