/*
 * Shows how long a search has been running, for which mode, and its region, ping and number of
 * players. It starts hidden; PlayController makes it visible and calls Refresh in each frame of a
 * search, which reads the helper and passes the values to Show. Cancelling only raises Canceled:
 * the panel goes when the controller sees that the search is over.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Matchmaking;

namespace Quorvane.Zandrove.Menu;

/// <summary>A running search, in the place of the button that began it.</summary>
public sealed class SearchPanel : View
{
    const float BandHeight = 104;

    static readonly TextStyle Clock = new(66, FontWeight.Bold, 1, -0.02f, EvenDigits: true);

    Text time = null!;
    Image mode = null!;
    SignalView signal = null!;
    Text region = null!;
    Text ping = null!;
    Text players = null!;
    (Region? Region, int? Ping, int? Players) shown;

    [NotCloned]
    public Action? Canceled { get; set; }

    /// <summary>
    /// The stripes are laid for the width in SizeDelta, so the place must hold its real size.
    /// </summary>
    public static SearchPanel Add(SceneObject parent, Rectangle place)
    {
        SceneObject item = parent.AddElement("Search", place);
        item.Add(new Mask { Radius = Shapes.PanelRadius });
        item.Add(new Image { Sprite = Shapes.Panel, Color = Colors.Sidebar });
        SceneObject band = item.AddImage("Band", Rectangle.Along(Side.Top, BandHeight), null, Colors.Accent).Owner;
        MovingStripes.Add(band, place.SizeDelta.X, BandHeight);
        SceneObject line = item.AddElement("Where", Rectangle.Along(Side.Bottom, 42, 62, 18));
        line.Add(new HorizontalLayout { Spacing = Space.Small, Alignment = Corner.Left, Stretch = false });
        var view = new SearchPanel
        {
            time = band.AddText("Time", Rectangle.Fill(new Edges(20, 0, 0, 0)), "", Clock, Colors.OnAccent),
            mode = band.AddImage("Mode", Rectangle.At(Corner.Right, 18, 0, 72, 72)),
            signal = line.AddSignal("Signal", Rectangle.Sized(18, 16)),
            region = line.AddText("Region", Rectangle.Fitted(), "", TextStyles.Strong),
            ping = line.AddText("Ping", Rectangle.Sized(0, 21, grow: 1), "", TextStyles.Strong, Colors.TextSoft),
            players = line.AddText("Players", Rectangle.Fitted(), "", TextStyles.Strong, Colors.TextSoft, Corner.Right),
        };
        ButtonEx cancel = item.AddButton("Cancel", Rectangle.Along(Side.Bottom, 48, 10, 10), static () => LocalizedTerms.Common.Cancel);
        cancel.Text!.Style = TextStyles.Row;
        cancel.Clicked += () => view.Canceled?.Invoke();
        // PlayController compares this visibility with the search, so the panel has to start
        // hidden.
        item.Active = false;
        return item.Add(view);
    }

    /// <param name="wanted">One of <see cref="GameModeNames"/>.</param>
    public void ShowMode(string wanted) => mode.Sprite = ModeCard.EmblemOf(wanted);

    public void Refresh(MatchmakingHelper search)
    {
        ArgumentNullException.ThrowIfNull(search);
        // Without a running search the last values stay.
        if (search.SearchingSince is { } since)
            Show(World.Clock.RealSeconds - since, search.Region, search.Ping, search.OnlinePlayers);
    }

    /// <summary>May be called in every frame.</summary>
    public void Show(double seconds, Region? where, int? milliseconds, int? online)
    {
        // Only full seconds count: 61.9 is written as one minute and one second.
        time.WriteMinutesSeconds(Math.Floor(seconds));
        // The clock is written each time, the rest only after a change. Before the first call
        // shown holds three nulls, the same as a search that knows nothing yet; the empty region
        // lets that one through, so that the ping gets its "…".
        if (shown == (where, milliseconds, online) && region.Value.Length > 0)
            return;
        shown = (where, milliseconds, online);
        // What is not known yet leaves the region and the players empty and shows "…" as the ping;
        // with 42 it reads "42 ms".
        region.Value = where == null ? "" : RegionCatalog.GetDisplayName(where);
        ping.Value = milliseconds == null ? "…" : $"{milliseconds} ms";
        players.Value = online == null ? "" : LocalizedTerms.Play.OnlineCount.With(online);
        signal.Show(milliseconds);
    }
}
