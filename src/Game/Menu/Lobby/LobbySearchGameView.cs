/*
 * Shows how long a search has run and, when a MatchmakingHelper is given as Source, its region,
 * ping and number of players. Add builds the view hidden, and Show notes the start time. From then
 * on Update polls Source, so nobody has to report changes to the view. The last shown seconds,
 * ping and player count are remembered, and their texts are rebuilt only when a value differs. The
 * cancel button merely calls CancelAction.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Menu;

namespace Quorvane.Zandrove.Friends;

/// <summary>The lobby's search, in the place of its options. The leader can call it off, and whoever is on the way to the others can stay behind.</summary>
public sealed class LobbySearchGameView : View
{
    const float TopHeight = 78;

    /// <summary>On the widest screens.</summary>
    const float Widest = 1000;

    Image emblem = null!;
    Text timeText = null!;
    SignalView signal = null!;
    Text regionText = null!;
    Text pingText = null!;
    Text playersText = null!;
    ButtonEx cancelButton = null!;
    /// <summary>
    /// Start of the search by this client's own clock, used when Source gives no time.
    /// </summary>
    double since;
    /// <summary>
    /// No real count is -1, so the first Update writes the time even at zero seconds.
    /// </summary>
    int shownSeconds = -1;
    int? shownPing;
    int? shownPlayers;

    /// <summary>What the cancel button does.</summary>
    public Action? CancelAction { get; set; }

    /// <summary>The leader's search; for the others nothing is known but the time.</summary>
    public MatchmakingHelper? Source { get; set; }

    public static LobbySearchGameView Add(SceneObject parent)
    {
        SceneObject root = parent.AddElement("Search", Rectangle.Fill());
        SceneObject top = root.AddElement("Top", Rectangle.Along(Side.Top, TopHeight));
        // Clips the moving stripes to the panel's rounded corners; they are built for the widest
        // case and can reach beyond a narrower view.
        top.Add(new Mask { Radius = Shapes.PanelRadius });
        top.Add(new Image { Sprite = Shapes.Panel, Color = Colors.Accent, TakesPointer = false });
        MovingStripes.Add(top, Widest, TopHeight);
        var view = new LobbySearchGameView
        {
            timeText = top.AddText("Time", Rectangle.Fill(new Edges(20, 0)), "", TextStyles.Display, Colors.OnAccent),
            emblem = top.AddImage("Mode", Rectangle.At(Corner.Right, 20, 0, 56, 56)),
        };
        SceneObject line = root.AddElement("Region", Rectangle.Along(Side.Top, 50, TopHeight, 18));
        line.Add(new HorizontalLayout { Spacing = Space.Small, Alignment = Corner.Left, Stretch = false });
        view.signal = line.AddSignal("Signal", Rectangle.Sized(18, 16));
        view.regionText = line.AddText("Region", Rectangle.Fitted(), "", TextStyles.Strong);
        view.pingText = line.AddText("Ping", Rectangle.Sized(0, 20, grow: 1), "", TextStyles.Strong, Colors.TextSoft);
        view.playersText = line.AddText("Players", Rectangle.Fitted(), "", TextStyles.Strong, Colors.TextSoft);
        view.cancelButton = root.AddButton("Cancel", Rectangle.Along(Side.Bottom, 48, 10, 10), static () => LocalizedTerms.Common.Cancel);
        view.cancelButton.Text!.Style = TextStyles.Button with { Size = 17 };
        // CancelAction is read at the moment of the click, so it may be set or replaced after Add.
        // While it is null, a click does nothing.
        view.cancelButton.Clicked += () => view.CancelAction?.Invoke();
        root.Active = false;
        return root.Add(view);
    }

    public override void Show()
    {
        // Showing a view that is visible already must not start the time again.
        if (!IsVisible)
            since = World.Clock.RealSeconds;
        base.Show();
    }

    /// <param name="mode">The emblem of what is being looked for.</param>
    public void SetMode(Sprite mode) => emblem.Sprite = mode;

    public void SetCancelVisible(bool visible) => cancelButton.Owner.Active = visible;

    public override void Update(float seconds)
    {
        // Both start times are compared with World.Clock.RealSeconds, so they have to come from
        // that clock. The cast drops the fraction: a start at 100.0 and a clock at 165.7 give 65.
        int passed = (int)(World.Clock.RealSeconds - (Source?.SearchingSince ?? since));
        if (passed != shownSeconds)
            timeText.Value = TimeFormat.MinutesSecondsText(shownSeconds = passed);
        // Until a region is known, its line says that the search is on, and the signal is hidden.
        Region? region = Source?.Region;
        signal.Owner.Active = region != null;
        regionText.Value = region == null ? LocalizedTerms.Play.Searching : RegionCatalog.GetDisplayName(region);
        // Null counts as a value here: when Source goes away or loses its ping, null differs from
        // the last number and the text is emptied. The players below work alike.
        if (Source?.Ping != shownPing)
        {
            shownPing = Source?.Ping;
            signal.Show(shownPing);
            pingText.Value = shownPing == null ? "" : LocalizedTerms.RegionSelect.Milliseconds.With(shownPing);
        }

        if (Source?.OnlinePlayers != shownPlayers)
        {
            shownPlayers = Source?.OnlinePlayers;
            playersText.Value = shownPlayers == null ? "" : LocalizedTerms.Lobby.OnlinePlayers.With(shownPlayers);
        }
    }
}
