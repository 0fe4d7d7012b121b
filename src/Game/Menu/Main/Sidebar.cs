using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Menu;

/// <summary>The menu's seven places. It doesn't open them itself: something may lie over the open one.</summary>
public sealed class Sidebar : TabBar
{
    public const float Width = SidebarButton.Width;

    TabButton playButton = null!;
    TabButton profileButton = null!;
    TabButton inventoryButton = null!;
    TabButton clanButton = null!;
    TabButton friendsButton = null!;
    TabButton messagesButton = null!;
    TabButton settingsButton = null!;
    ITab? above;

    /// <summary>What a click on a place does.</summary>
    public Action<ITab>? PlaceClicked { get; set; }

    /// <summary>What lies over the open place, and is marked instead of it.</summary>
    public ITab? Above
    {
        get => above;
        set
        {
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
        Sidebar bar = item.Add(new Sidebar());
        float top = Space.Small;
        bar.playButton = bar.AddPlace("Play", Corner.TopLeft, ref top, static () => LocalizedTerms.Menu.Play, Icons.Play);
        bar.profileButton = bar.AddPlace("Profile", Corner.TopLeft, ref top, static () => LocalizedTerms.Menu.Profile, Icons.Player);
        bar.inventoryButton = bar.AddPlace("Inventory", Corner.TopLeft, ref top, static () => LocalizedTerms.Menu.Inventory, Icons.Inventory);
        bar.clanButton = bar.AddPlace("Clan", Corner.TopLeft, ref top, static () => LocalizedTerms.Menu.Clan, Icons.Flag);
        bar.friendsButton = bar.AddPlace("Friends", Corner.TopLeft, ref top, static () => LocalizedTerms.Menu.Friends, Icons.Friends);
        float bottom = Space.Small;
        bar.settingsButton = bar.AddPlace("Settings", Corner.BottomLeft, ref bottom, static () => LocalizedTerms.Menu.Settings, Icons.Settings);
        bar.messagesButton = bar.AddPlace("Messages", Corner.BottomLeft, ref bottom, static () => LocalizedTerms.Menu.Messages, Icons.Message);
        return bar;
    }

    public void SetPlayTab(ITab tab) => AddTab(playButton, tab);

    public void SetProfileTab(ITab tab) => AddTab(profileButton, tab);

    public void SetInventoryTab(ITab tab) => AddTab(inventoryButton, tab);

    public void SetClanTab(ITab tab) => AddTab(clanButton, tab);

    public void SetFriendsTab(ITab tab) => AddTab(friendsButton, tab);

    public void SetSettingsTab(ITab tab) => AddTab(settingsButton, tab);

    public void SetMessagesTab(ITab tab) => AddTab(messagesButton, tab);

    protected override void OnClicked(ITab tab) => PlaceClicked?.Invoke(tab);

    TabButton AddPlace(string name, Corner corner, ref float distance, Func<string> caption, Icon icon)
    {
        TabButton button = Owner.AddPlace(name, Rectangle.At(corner, 0, distance, SidebarButton.Width, SidebarButton.Height), caption, icon);
        distance += SidebarButton.Height;
        return button;
    }
}
