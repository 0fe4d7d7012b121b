/*
 * Checks what players see and change on their profile: name, face, statistics and medals. Open
 * waits for the main controller before a test goes on. Requests.Hear then replaces the answer to
 * one kind of request and returns a list that fills as requests arrive, so it has to be called
 * before the action under test. Messages pushed through InventedServices.Current stand for changes
 * that the server reports by itself.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.App.MenuGallery;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Profile;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.MenuGallery;

/// <summary>What players change about themselves, with an invented server.</summary>
public sealed class ProfilePagesTests
{
    /// <summary>
    /// Blanks around a name are cut off, so " Berta " is sent as "Berta". Blanks alone send nothing
    /// and leave the dialog open, while Escape sends nothing and closes it.
    /// </summary>
    [Theory]
    [InlineData(" Berta ", Key.Enter, "Berta")]
    [InlineData("   ", Key.Enter, null)]
    [InlineData("Berta", Key.Escape, null)]
    public void A_name_has_letters_and_counts_with_Enter(string typed, Key last, string? sent)
    {
        using TestScreen screen = Open("Rename");
        List<FoxieMessage> names = Requests.Hear(FoxieTypes.Rename);
        screen.World.Canvases.FocusedField!.Value = typed;
        screen.Strike(last);
        screen.Step(60);
        // A null in the data means that no request may have come at all, not one with an empty
        // name.
        Assert.Equal(sent == null ? [] : [sent], names.Select(static request => request.FindText("name")));
        Assert.Equal(typed.Trim().Length == 0, screen.Shows(LocalizedTerms.Profile.RenameTitle));
    }

    [Fact]
    public void A_click_on_the_own_name_or_face_changes_it()
    {
        using TestScreen screen = Open("Play");
        MainController.Instance!.Open(ProfileController.Instance!);
        screen.Step(30);
        // More than one card can exist in the world, so the one that is running is taken.
        ShortProfileView card = screen.World.FindComponents<ShortProfileView>().First(static card => card.IsRunning);
        screen.Click(card.NameButton.Owner.Require<Rectangle>());
        screen.Step(10);
        Assert.True(screen.Shows(LocalizedTerms.Profile.RenameTitle));
        // The rename dialog has to go before the face on the card is clicked.
        screen.Strike(Key.Escape);
        screen.Step(30);
        screen.Click(card.AvatarButton.Owner.Require<Rectangle>());
        screen.Step(10);
        Assert.True(screen.World.FindComponent<AvatarSelectDialog>() is { IsVisible: true });
    }

    [Fact]
    public void Each_number_of_the_profile_stands_beside_its_own_name()
    {
        using TestScreen screen = Open("Play");
        MainController.Instance!.Open(ProfileController.Instance!);
        screen.Step(30);
        foreach (var (caption, digits) in new[]
        {
            (LocalizedTerms.Statistics.Kills, "4213"), (LocalizedTerms.Statistics.Deaths, "2967"), (LocalizedTerms.Statistics.Assists, "1105"),
            (LocalizedTerms.Profile.Played, "127"), (LocalizedTerms.Profile.Matches, "318"), (LocalizedTerms.Profile.Shots, "52480"), (LocalizedTerms.Profile.Hits, "16268"),
        })
        {
            // Goes from the caption up to its parent and down to the number there, so two swapped
            // numbers fail although both are on the page.
            SceneObject place = screen.World.FindComponents<Text>().First(text => text.IsRunning && text.Owner.Name == "Caption" && text.Value == caption).Owner.Parent!;
            // Only digits are compared, so 4213 matches with or without a separator. The caption
            // is in both tuples to name the culprit in a failure.
            Assert.Equal((caption, digits), (caption, string.Concat(place.FindBelow("Number")!.Require<Text>().Value.Where(char.IsDigit))));
        }
    }

    [Fact]
    public void The_parts_of_the_statistics_stand_below_each_other_in_a_narrow_window()
    {
        using TestScreen screen = Open("Profile");
        screen.World.Drawing.Resize(1024, 768);
        screen.Step(30);
        // The names are listed from top to bottom, and the comparison below depends on that order.
        Rectangle[] parts = [.. ((string[])["Fights", "Aim", "Facts"]).Select(name => screen.World.FindComponent<PlayerGeneralStatsView>()!.Owner.FindBelow(name)!.Require<Rectangle>())];
        // Pairs each part with its successor: Fights with Aim, Aim with Facts. Screen heights grow
        // upwards here, so the lower edge of the upper part must be at least as high as the top of
        // the next.
        foreach (var (upper, lower) in parts.Zip(parts[1..]))
            Assert.True(upper.ToScreen(new(0, upper.Area.Y)).Y >= lower.ToScreen(new(0, lower.Area.Top)).Y, $"{lower.Owner.Name} stands over {upper.Owner.Name}.");
    }

    [Fact]
    public void The_own_face_is_marked_among_the_games_and_a_file_that_is_no_picture_is_refused()
    {
        using TestScreen screen = Open("Face");
        AvatarSelectDialog dialog = screen.World.FindComponent<AvatarSelectDialog>()!;
        // The mark may appear only after files were read, so it is awaited before it is compared.
        WaitFor(() => Marked().Length > 0);
        Assert.Equal(["fox"], Marked());

        List<FoxieMessage> pictures = Requests.Hear(FoxieTypes.SetPicture);
        // Has to be in place before the button for a file from the computer is clicked, since that
        // click asks the picker.
        screen.World.Device.FilePicker = new NoPicture(screen.World.Device.DataFolder);
        screen.World.FindComponent<ShortProfileController>()!.OpenAvatarDialog();
        screen.Step(10);
        Rectangle faces = dialog.Owner.FindBelow("Faces")!.Require<Rectangle>(), below = dialog.Owner.FindBelow("Computer")!.Require<Rectangle>();
        Assert.True(below.ToScreen(new(0, below.Area.Top)).Y < faces.ToScreen(new(0, faces.Area.Y)).Y, "The button lies over the faces.");
        screen.Click(LocalizedTerms.Profile.FromComputer);
        WaitFor(() => screen.Shows(LocalizedTerms.Profile.PictureUnreadable));
        screen.Click(LocalizedTerms.Common.Ok);
        screen.Step(60);
        // The refused file must not have led to a request. The click on the owl afterwards shows
        // that a valid choice does arrive in the same list.
        Assert.Empty(pictures);
        screen.Click(dialog.Owner.FindBelow("owl")!.Require<Rectangle>());
        WaitFor(() => pictures.Count == 1);

        // A face counts as marked when its child "Own" is active; the result holds the names of
        // those faces.
        string[] Marked() => [.. dialog.Owner.FindBelow("Faces")!.GetAllBelow<CardButton>().Where(static face => face.Owner.FindBelow("Own")!.Active).Select(static face => face.Owner.Name)];

        // Files are read beside the game, in real time.
        void WaitFor(Func<bool> condition)
        {
            // Up to 1000 rounds with a sleep of 10 ms give the reading about ten seconds, and the
            // step in each round lets the game take up what was read.
            for (int i = 0; i < 1000 && !condition(); i++)
            {
                Thread.Sleep(10);
                screen.Step(1);
            }

            // Turns a wait that ran out into a failed test.
            Assert.True(condition());
        }
    }

    [Fact]
    public void Whoever_has_reached_the_last_level_gets_a_medal_after_a_question()
    {
        using TestScreen screen = Open("Play at the last level");
        // The answer grants a thing with id 1 and definition 105, in the form id;definition;state.
        List<FoxieMessage> claims = Requests.Hear(FoxieTypes.ClaimMedal, ("item", "1;105;2"));
        // Cancels in the first round and claims in the second. The check at the start of the
        // second round thereby proves that cancelling sent nothing.
        foreach (string answer in (string[])[LocalizedTerms.Common.Cancel, LocalizedTerms.Medals.Claim])
        {
            Assert.Empty(claims);
            screen.Click(LocalizedTerms.Medals.Claim);
            screen.Until(() => screen.Shows(LocalizedTerms.Profile.ClaimText), 5);
            // The button on the page has the same text as the one that agrees, so the search is
            // limited to the dialog.
            screen.World.FindComponent<Dialog>()!.Owner.GetAllBelow<ButtonEx>().Single(button => button.Text?.Value == answer).OnPointerClick(null!);
            screen.Step(60);
        }

        Assert.Single(claims);
        using TestScreen other = Open("Play");
        // Hidden buttons are left out, because only one that can be seen would offer the medal to
        // a player below the last level.
        Assert.DoesNotContain(other.World.FindComponents<ButtonEx>(), static button => button.Owner.ActiveInHierarchy && button.Text?.Value == LocalizedTerms.Medals.Claim);
    }

    [Fact]
    public void A_medal_that_is_put_on_stands_beside_the_own_name()
    {
        using TestScreen screen = Open("Play");
        Image medal = screen.World.FindComponent<ShortProfileView>()!.BadgeImage;
        // Empties the inventory first and waits until the medal is gone. Otherwise the last wait
        // could be met by a medal that was there from the beginning.
        InventedServices.Current!.Push(new FoxieMessage(FoxieTypes.Profile)
        {
            [ProfileKeys.Inventory] = new FoxieMessage { [ProfileKeys.Items] = Array.Empty<string>(), [ProfileKeys.Balances] = new[] { "0", "0" } },
        });
        screen.Until(() => !medal.IsRunning, 5);
        InventedServices.Current!.Push(new FoxieMessage(FoxieTypes.InventoryUpdate)
        {
            ["changes"] = new[] { new FoxieMessage { ["kind"] = (int)Websocket.InventoryChange.Item, ["record"] = $"1;102;{ItemStateFlags.Equipped}" } },
        });
        screen.Until(() => medal.IsRunning, 5);
    }

    static TestScreen Open(string page)
    {
        var screen = new TestScreen($"Gallery {page}");
        // WhenReady is asked only after the controller exists; the order of the two conditions
        // matters.
        screen.Until(static () => MainController.Instance != null && MainController.WhenReady().IsCompleted, 10);
        screen.Step(30);
        return screen;
    }

    /// <summary>
    /// Picks a file whose ending promises a picture while its content is plain text, so the refusal
    /// must come from reading it.
    /// </summary>
    sealed class NoPicture(string folder) : IFilePicker
    {
        public bool IsAvailable => true;

        public Task<string?> PickAsync(string title, IReadOnlyList<string> endings)
        {
            // Written into the folder handed in, and overwritten if the picker is asked again.
            string file = Path.Join(folder, "letter.png");
            File.WriteAllText(file, "Dear Anna,");
            return Task.FromResult<string?>(file);
        }
    }
}
