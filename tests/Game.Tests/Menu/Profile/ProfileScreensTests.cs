/*
 * Drives the real menu through a UiFixture while ScriptedServices plays the server. The
 * constructor registers the scenes and connects, OpenMenu pushes a profile and loads the main
 * scene, and only then does a test click, type or push further messages. Requests stay unanswered
 * until a test calls Answer, which finds the latest request of a type and replies under its id.
 * Time passes only through the fixture, so tests about durations say how many seconds go by.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Profile;
using Quorvane.Zandrove.Tests.Ui;
using Quorvane.Zandrove.Tests.WebSocket;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.Menu.Profile;

/// <summary>The real menu, a player who clicks and types, and a server whose answers the test writes.</summary>
public sealed class ProfileScreensTests : IDisposable
{
    readonly UiFixture ui = new();
    readonly ScriptedServices server = new();

    public ProfileScreensTests()
    {
        GameScenes.Register();
        FoxieVorn.Install(server.Open, new ServicesLogIn("test", 1)).Connect();
    }

    public void Dispose() => ui.Dispose();

    [Fact]
    public void A_player_sees_what_they_have_done()
    {
        // The figures lead to the texts below: 30 / 20 is 1.50, 12 headshots in 30 kills are 40%,
        // and 5400 seconds are 1.5 h. More hits than shots, 20000 to 12345, still show as 100%.
        // The shots are grouped with a thin space.
        OpenMenu(new FoxieMessage
        {
            [ProfileKeys.Experience] = 6200, [ProfileKeys.Kills] = 30, [ProfileKeys.Deaths] = 20, [ProfileKeys.Shots] = 12_345, [ProfileKeys.Hits] = 20_000,
            [ProfileKeys.Headshots] = 12, [ProfileKeys.PlaySeconds] = 5400,
            [ProfileKeys.Guns] = new FoxieMessage { ["46"] = new[] { 10, 5, 7 }, ["51"] = new[] { 40, 10, 21 }, ["71"] = new[] { 9, 9, 99 } },
        });
        ui.Click("Profile");
        foreach (string text in (string[])["Level 3", "1.50", "100%", "40%", "1.5 h", "12\u2009345"])
            Assert.True(ui.Shows(text), text);
        Assert.Equal(["AWM", "M4"], ui.World.FindComponents<WeaponStatsView>().Take(2).Select(static row => row.Owner.FindBelow("Name")!.Require<Text>().Value));
    }

    [Fact]
    public void Ranks_are_named_in_the_players_language()
    {
        Localization.Language = "ru";
        string[] ranks = [.. Assets.Load<ProfileSettings>(ProfileSettings.Path).Levels.Select(static level => level.ShownName())];
        Assert.Contains("Ветеран III", ranks);
        // A Russian name does not begin with an ASCII character, so a rank left in English or
        // shown as its key fails here.
        Assert.All(ranks, static rank => Assert.False(char.IsAscii(rank[0]), rank));
    }

    /// <summary>
    /// The second case has nothing to divide by: 7 kills and 0 deaths show 0.00.
    /// </summary>
    [Theory]
    [InlineData(30, 20, "1.50")]
    [InlineData(7, 0, "0.00")]
    public void Who_has_never_died_has_no_kills_for_each_death(int kills, int deaths, string shown)
    {
        OpenMenu(new FoxieMessage { [ProfileKeys.Kills] = kills, [ProfileKeys.Deaths] = deaths });
        ui.Click("Profile");
        Assert.True(ui.Shows(shown));
    }

    [Fact]
    public void A_refused_name_is_explained_and_an_accepted_one_is_seen_everywhere()
    {
        OpenMenu([]);
        ui.Click("Profile");
        Rename("Berta");
        Answer(FoxieTypes.Rename, new FoxieMessage { [FoxieMessage.ErrorKey] = (int)Refusal.TooOften });
        ui.Run(0.5f);
        Assert.True(ui.Shows(LocalizedTerms.Get($"Refusals/{Refusal.TooOften}")));
        // The explanation has to be closed before the name can be clicked again.
        ui.Click("OK");

        Rename("Berta");
        Assert.Equal("Berta", server.Messages.Last(static message => message.Type == FoxieTypes.Rename).FindText("name"));
        // The new name arrives with a pushed profile. The answer after it is empty, which stands
        // for success because it carries no error.
        server.Push(new FoxieMessage(FoxieTypes.Profile) { [ProfileKeys.Name] = "Berta" });
        Answer(FoxieTypes.Rename, []);
        ui.Run(0.5f);
        Assert.True(ui.Shows("Berta") && !ui.Shows("Anna"));
    }

    [Fact]
    public void A_picture_keeps_its_middle_and_is_small_enough_to_travel()
    {
        OpenMenu([]);
        var wide = new Picture(400, 100);
        // Four bytes are one pixel, so i / 4 % 400 is its column. Columns 150 to 249 are filled
        // with 255, which is just the middle square of a picture 400 wide and 100 high; all else
        // is 0.
        for (int i = 0; i < wide.Pixels.Length; i += 4)
            wide.Pixels.AsSpan(i, 4).Fill(i / 4 % 400 is >= 150 and < 250 ? (byte)255 : (byte)0);
        string file = Path.Join(ui.World.Device.DataFolder, "wide.png");
        File.WriteAllBytes(file, wide.ToPng());
        ui.World.Device.FilePicker = new Picker(file);
        ui.Click(ui.World.FindComponent<ShortProfileView>()!.AvatarButton.Owner);
        ui.Step();
        ui.Click("From this computer");
        ui.Until(() => server.Types.Contains(FoxieTypes.SetPicture));
        byte[] sent = Convert.FromBase64String(server.Messages.Last().FindText("picture")!);
        Assert.True(Picture.TryDecode(sent, out Picture? picture, out _));
        Assert.Equal((192, 192), (picture.Width, picture.Height));
        // If the cut were off the middle, the zeros beside it would show at an edge. The range
        // leaves a little room for rounding when the picture is scaled.
        Assert.All(picture.Pixels, static value => Assert.InRange(value, 250, 255));
    }

    [Fact]
    public void An_advertisement_can_be_left_after_its_time_also_without_its_picture()
    {
        OpenMenu([], new FoxieMessage
        {
            [AdvertisementKeys.Picture] = "missing", [AdvertisementKeys.Title] = new FoxieMessage { ["en"] = "Winter cup" }, [AdvertisementKeys.Seconds] = 3,
        });
        Assert.True(ui.Shows("Winter cup"));
        // Two of the three seconds have passed, so Escape must do nothing yet. After 1.2 more it
        // is 3.2, and the same key closes it.
        ui.Run(2);
        ui.Press(Key.Escape);
        Assert.True(ui.Shows("Winter cup"));
        ui.Run(1.2f);
        ui.Press(Key.Escape);
        Assert.False(ui.Shows("Winter cup"));
    }

    [Fact]
    public void A_notice_leads_to_what_it_tells_and_the_next_one_has_its_own_time()
    {
        OpenMenu([]);
        ui.Run(1);
        server.Push(new FoxieMessage(FoxieTypes.FriendNotice) { ["player"] = "1;2;Boris;;;" });
        ui.Run(3.5f);
        server.Push(new FoxieMessage(FoxieTypes.FriendNotice) { ["player"] = "1;3;Clara;;;" });
        // Clara has now been there for 2 seconds, and Boris's notice came 5.5 seconds ago. What
        // was left of his time must not take hers away.
        ui.Run(2);
        Assert.True(ui.Shows("Clara"));
        ui.Click(ui.World.FindComponent<NotificationView>()!.Owner);
        ui.Step();
        Assert.True(RequestsTabController.Instance!.IsOpen);
    }

    /// <summary>
    /// Pushes all data before the scene loads, so the menu finds it when it opens. The given
    /// profile is changed: it gets its type, the id 1 and the name Anna, whatever it held there
    /// before.
    /// </summary>
    void OpenMenu(FoxieMessage profile, FoxieMessage? advertisement = null)
    {
        if (advertisement != null)
            server.Push(new FoxieMessage(FoxieTypes.Catalogue) { [CatalogueKeys.Items] = Array.Empty<string>(), [CatalogueKeys.Advertisement] = advertisement });
        profile[FoxieMessage.TypeKey] = FoxieTypes.Profile;
        (profile[ProfileKeys.Id], profile[ProfileKeys.Name]) = ("1", "Anna");
        server.Push(profile);
        SceneLoad load = ui.World.Scenes.Load(SceneNames.Main);
        // A loaded scene is not enough, the menu must also report that it is ready before anything
        // is clicked.
        ui.Until(() => load.IsDone && MainController.WhenReady().IsCompleted);
        ui.Step(2);
    }

    void Rename(string name)
    {
        ui.Click(ui.World.FindComponent<ShortProfileView>()!.NameButton.Owner);
        ui.Step();
        // Relies on the name field having the focus one step after the click, and replaces its
        // whole value instead of typing after the old name.
        ui.World.Canvases.FocusedField!.Value = name;
        ui.Click("Save");
        ui.Run(0.5f);
    }

    void Answer(string type, FoxieMessage answer)
    {
        answer[FoxieMessage.TypeKey] = type;
        // Last picks the newest request, so a second rename is not answered under the id of the
        // first. It throws if no such request was sent.
        answer[FoxieMessage.RequestIdKey] = server.Messages.Last(message => message.Type == type).RequestId;
        server.Push(answer);
    }

    sealed class Picker(string file) : IFilePicker
    {
        public bool IsAvailable => true;

        /// <summary>
        /// Answers at once with the given file, so no window of the system opens during the test.
        /// </summary>
        public Task<string?> PickAsync(string title, IReadOnlyList<string> endings) => Task.FromResult<string?>(file);
    }
}
