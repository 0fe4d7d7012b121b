/*
 * Builds a tab bar with four screens, each to try out another ability of a tab: a count, a
 * question before leaving, a badge without a number, and an overlay. Fill calls Add for each of
 * them, which makes the screen, puts the controller on it and ties it to a button in the bar. The
 * controllers override only what they demonstrate; the rest comes from Tab and its base.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Tools;

/// <summary>Three screens behind a bar; one asks before it is left, one counts, and a fourth opens above them.</summary>
static class TabsPage
{
    public static void Fill(SceneObject page)
    {
        TabBar bar = page.AddPanel("Bar", Rectangle.Along(Side.Top, 48)).AddTabBar("Tabs", Rectangle.Fill(Space.Tight));
        // The 56 leaves room for the bar of 48 and a gap of 8.
        SceneObject room = page.AddElement("Room", Rectangle.Fill(new Edges(0, 0, 0, 56)));
        var friends = new FriendsTab();
        Add(bar, room, friends, static () => LocalizedTerms.PlayerStatus.Online, "Every click on the button below is one more notification.", Icons.Friends)
            .AddButton("Notify", Rectangle.Sized(0, Space.Control), "Notify").Clicked += friends.Notify;
        Add(bar, room, new LayoutTab(), static () => LocalizedTerms.GameModes.Defuse, "This screen has changes that were not saved. It asks before it is left.", Icons.Edit);
        Add(bar, room, new QuietTab(), static () => LocalizedTerms.GameModes.ArmsRace, "This screen has news without a number.", Icons.Bell);
        var overlay = new OverlayTab();
        SceneObject above = Add(bar, room, overlay, static () => LocalizedTerms.PlayerStatus.Away, "This screen lies above the current one, which stays open. Escape closes it.", Icons.Settings);
        above.Get<Image>()!.Color = Colors.Dialog;
        // The screen has a vertical layout that would line the button up below the texts, so it
        // opts out and sits in the corner by its anchors, 8 inside the edges.
        above.AddCloseButton("Close", new Rectangle { AnchorMin = new(1), AnchorMax = new(1), Pivot = new(1), Position = new(-8), SizeDelta = new(36), IgnoresLayout = true })
            .CloseAction = overlay.Close;
        // Comes last, when the bar knows all tabs.
        bar.Select(friends);
    }

    /// <summary>
    /// Returns the screen so that the caller can put more on it, below the two texts. The name of
    /// the controller's type also names the screen and its button, so each tab needs a type of its
    /// own.
    /// </summary>
    static SceneObject Add<T>(TabBar bar, SceneObject room, T tab, Func<string> caption, string text, Icon icon)
        where T : TabController<T>
    {
        SceneObject screen = room.AddPanel(typeof(T).Name, Rectangle.Fill());
        screen.Add(new VerticalLayout { Padding = new Edges(Space.Wide), Spacing = Space.Medium });
        screen.AddText("Title", Rectangle.FittedHeight(), caption, TextStyles.Title);
        screen.AddText("Text", Rectangle.FittedHeight(), text, TextStyles.Body, Colors.TextSoft).Wrap = true;
        screen.Add(tab);
        bar.AddTab(bar.AddTabButton(typeof(T).Name, caption, icon), tab);
        return screen;
    }

    /// <summary>
    /// Takes the two empty overrides off the tabs, since showing and hiding needs nothing more
    /// here.
    /// </summary>
    abstract class Tab<T> : TabController<T>
        where T : Tab<T>
    {
        protected override void OnShow()
        {
        }

        protected override void OnHide()
        {
        }
    }

    sealed class FriendsTab : Tab<FriendsTab>
    {
        int count = 2;

        public override int NotificationCount => count;

        public void Notify()
        {
            // The count rises before the event, so whoever hears it reads the new number: 3 after
            // the first click.
            count++;
            RaiseNotificationCountChanged();
        }
    }

    sealed class LayoutTab : Tab<LayoutTab>
    {
        /// <summary>
        /// The answer comes later, when a button of the dialog is pressed. Only OK lets the tab be
        /// left; any other result keeps it open.
        /// </summary>
        public override void RequestLeave(Action<bool> answer) =>
            Dialogs.CreateConfirm("Discard your changes?", "The layout goes back to what it was.").ShowWithCallback(pressed => answer(pressed == Dialogs.OkButton));
    }

    sealed class QuietTab : Tab<QuietTab>
    {
        public override bool HasBadge => true;
    }

    sealed class OverlayTab : Tab<OverlayTab>
    {
        public override bool IsOverlay => true;
    }
}
