/*
 * Opens each page of a gallery group once per language and gathers what ForeignWords and
 * HiddenWords report. Foreign words are looked for once, before the window is resized, and hidden
 * ones again at each size. The problems are asserted only at the end, so one run names them all.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Tools;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.MenuGallery.Windows;

/// <summary>Each page of the menu in each language, while somebody draws its window to other shapes.</summary>
public sealed class WindowTests
{
    static readonly (int Width, int Height)[] windows = [(1280, 720), (1024, 768), (2560, 1080)];

    /// <summary>
    /// Each name must be the key of exactly one group in GalleryPages.Groups, or Single throws.
    /// </summary>
    public static TheoryData<string> Groups => ["Menu", "Things", "Market", "Settings", "Start"];

    [Theory]
    [MemberData(nameof(Groups))]
    public void All_words_can_be_read_in_every_window_and_language(string group)
    {
        AppScenes.Register();
        var problems = new List<string>();
        foreach (string page in GalleryPages.Groups.Single(pages => pages.Key == group))
        {
            foreach (string language in Localization.Languages)
            {
                using var screen = new TestScreen(GalleryPages.SceneOf(page), language);
                // Pages without a match controller are ready with their login dialog or splash
                // screen, the others when WhenReady has completed.
                screen.Until(static () => World.Current.FindComponent<LoginDialog>() != null || World.Current.FindComponent<SplashScreen>() != null
                    || (MainController.Instance != null && MainController.WhenReady().IsCompleted), 10);
                screen.Step(90);
                problems.AddRange(ForeignWords.Find(screen.World, language).Select(words => $"{page}: \"{words}\" stands there though {language} is spoken."));
                foreach (var (width, height) in windows)
                {
                    screen.World.Drawing.Resize(width, height);
                    // The layout gets some frames to follow the new size before places are
                    // measured.
                    screen.Step(20);
                    problems.AddRange(HiddenWords.Find(screen.World).Select(problem => $"{page}, {width} × {height}, {language}: {problem}"));
                }
            }
        }

        Assert.True(problems.Count == 0, string.Join('\n', problems));
    }
}
