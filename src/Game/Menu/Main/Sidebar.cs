/*
 * Builds a fixed column of seven buttons along the left edge and marks the one whose tab counts as
 * open. Add makes the buttons first; the Set...Tab methods then tie each of them to a tab. A click
 * only goes out through PlaceClicked, so whoever handles it has to open the tab. The mark follows
 * Current unless Above is set, and ShowSearch reads both to decide whether the Play button counts
 * the seconds of a search.
 */
using Quorvane.Engine;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Matchmaking;

namespace Quorvane.Zandrove.Menu;

/// <summary>The menu's seven places. It doesn't open them itself: something may lie over the open one.</summary>
public sealed class Sidebar : TabBar
{
    public const float Width = 84;

    const float PlaceHeight = 76;

    SidebarButton playButton = null!;
    SidebarButton profileButton = null!;
    SidebarButton inventoryButton = null!;
    SidebarButton clanButton = null!;
    SidebarButton friendsButton = null!;
    SidebarButton messagesButton = null!;
    SidebarButton settingsButton = null!;
    ITab? above;
    bool isSearching;

    /// <summary>What a click on a place does.</summary>
    public Action<ITab>? PlaceClicked { get; set; }

    /// <summary>What lies over the open place, and is marked instead of it.</summary>
    public ITab? Above
    {
        get => above;
        set
        {
            // The old mark goes first, so that setting the same tab again, or one that is also
            // Current, still ends with it marked by the last step.
            if (above != null)
                SetSelected(above, false);
            above = value;
            if (Current != null)
                SetSelected(Current, value == null);
            if (value != null)
                SetSelected(value, true);
        }
    }

    public static Sidebar Add(SceneObject parent)
    {
        SceneObject item = parent.AddElement("Sidebar", Rectangle.Along(Side.Left, Width));
        item.Add(new Image { Color = Colors.Sidebar });
        // Index 0 starts Space.Small below the upper edge and index 1 another 76 further down; -1
        // lies Space.Small above the lower edge and -2 another 76 higher, so Settings is the
        // lowest.
        return item.Add(new Sidebar
        {
            playButton = AddPlace(0, "Play", static () => LocalizedTerms.Menu.Play, Icons.Play),
            profileButton = AddPlace(1, "Profile", static () => LocalizedTerms.Menu.Profile, Icons.Player),
            inventoryButton = AddPlace(2, "Inventory", static () => LocalizedTerms.Menu.Inventory, Icons.Inventory),
            clanButton = AddPlace(3, "Clan", static () => LocalizedTerms.Menu.Clan, Icons.Flag),
            friendsButton = AddPlace(4, "Friends", static () => LocalizedTerms.Menu.Friends, Icons.Friends),
            messagesButton = AddPlace(-2, "Messages", static () => LocalizedTerms.Menu.Messages, Icons.Message),
            settingsButton = AddPlace(-1, "Settings", static () => LocalizedTerms.Menu.Settings, Icons.Settings),
        });

        // Negative numbers count from the lower edge.
        SidebarButton AddPlace(int index, string name, Func<string> caption, Icon icon) => item.AddPlace(
            name,
            index >= 0 ? Rectangle.At(Corner.TopLeft, 0, Space.Small + (index * PlaceHeight), Width, PlaceHeight)
                : Rectangle.At(Corner.BottomLeft, 0, Space.Small - ((index + 1) * PlaceHeight), Width, PlaceHeight),
            caption,
            icon);
    }

    public void SetPlayTab(ITab tab) => AddTab(playButton, tab);

    public void SetProfileTab(ITab tab) => AddTab(profileButton, tab);

    public void SetInventoryTab(ITab tab) => AddTab(inventoryButton, tab);

    public void SetClanTab(ITab tab) => AddTab(clanButton, tab);

    public void SetFriendsTab(ITab tab) => AddTab(friendsButton, tab);

    public void SetSettingsTab(ITab tab) => AddTab(settingsButton, tab);

    public void SetMessagesTab(ITab tab) => AddTab(messagesButton, tab);

    public void ShowOwnFace(VornPlayer player) => profileButton.ShowFace(player);

    /// <summary>Counts in the place of Play while a search goes on, whatever is open. On Play itself the search is seen at large.</summary>
    public void ShowSearch(MatchmakingHelper matchmaking)
    {
        ArgumentNullException.ThrowIfNull(matchmaking);
        // Above is asked first: with Play open but covered, the button still counts.
        bool isShown = matchmaking.SearchingSince != null && (Above != null || Current is not PlayController);
        // Whole seconds as of this call, so the number moves on only when the method is called
        // again.
        if (isShown)
            playButton.ShowSearch(Math.Floor(World.Clock.RealSeconds - matchmaking.SearchingSince!.Value), LocalizedTerms.Menu.Searching);
        else if (isSearching)
            playButton.HideSearch();
        // Remembered so that HideSearch runs once when the search stops being shown, and not on
        // each call without one.
        isSearching = isShown;
    }

    protected override void OnClicked(ITab tab) => PlaceClicked?.Invoke(tab);
}
