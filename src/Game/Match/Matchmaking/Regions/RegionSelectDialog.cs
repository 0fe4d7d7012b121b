using System.Globalization;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Matchmaking;

/// <summary>Lets the player choose where to play, and measures meanwhile how far away each region is.</summary>
public sealed class RegionSelectDialog : View
{
    const string NoPing = "–";

    /// <summary>In milliseconds: from here on a ping is middling, and from here on poor.</summary>
    const int MiddlingPing = 130;
    const int PoorPing = 250;

    const float SecondsBetweenLooks = 0.3f;

    readonly Dictionary<Region, RegionSelectRow> rows = [];
    SceneObject? canvasRoot;
    Routine? measuring;
    bool isClosed;

    /// <summary>The template of all rows.</summary>
    public required RegionSelectRow RegionSelectRow { get; init; }

    public required CloseButton CloseButton { get; init; }

    public Color GreenColor { get; init; } = Colors.Good;

    public Color YellowColor { get; init; } = Colors.Accent;

    public Color RedColor { get; init; } = Colors.DangerText;

    /// <summary>None before the player has chosen, and when the dialog was closed.</summary>
    public Region? SelectedRegion { get; set; }

    /// <summary>Keeps the choice in the settings.</summary>
    public bool SaveSelection { get; set; }

    public override void OnCreated()
    {
        SceneObject list = RegionSelectRow.Owner.Parent!;
        foreach (Region region in RegionCatalog.Regions)
        {
            RegionSelectRow row = RegionSelectRow.Owner.Clone(list).Require<RegionSelectRow>();
            row.RegionNameText.Value = RegionCatalog.GetDisplayName(region);
            row.Clicked = () => Close(region);
            row.Show();
            rows.Add(region, row);
        }

        RegionSelectRow.Hide();
        canvasRoot = Owner.FindCanvas()?.Owner;
        CloseButton.CloseAction = () => Close(null);
    }

    /// <summary>Not to be called: somebody must wait for the choice, see <see cref="SelectRegion"/>.</summary>
    public override void Show() => throw new NotSupportedException("Show the regions through SelectRegion, which waits for the choice.");

    public override void Hide()
    {
        measuring?.Stop();
        base.Hide();
    }

    /// <summary>Ends when the player has chosen or closed the dialog; read <see cref="SelectedRegion"/> then.</summary>
    public IEnumerator<Wait> SelectRegion()
    {
        base.Show();
        measuring = StartRoutine(MeasurePings());
        isClosed = false;
        SelectedRegion = null;
        if (canvasRoot.Exists())
            Owner.SetParent(canvasRoot, PoseChange.KeepLocal);
        yield return Wait.Until(() => isClosed || !this.Exists());
        if (!this.Exists())
            yield break;
        if (SaveSelection && SelectedRegion is { } chosen)
            yield return Wait.For(RegionCatalog.SaveSelectedRegion(chosen));
        StartRoutine(HideNextFrame());
    }

    /// <summary>A hidden dialog on a canvas.</summary>
    public static RegionSelectDialog Build(SceneObject canvas)
    {
        const float width = 440, header = 40;
        SceneObject item = new SceneObject("RegionSelect", canvas, active: false).With(Rectangle.Fill());
        item.Add(new Image { Color = Colors.Shadow });
        SceneObject panel = item.AddFloatingPanel("Panel", Rectangle.At(Corner.Center, 0, 0, width, 0));
        panel.Get<Rectangle>()!.FitHeight = true;
        panel.Add(new VerticalLayout { Padding = new Edges(Space.Wide), Spacing = Space.Small });
        SceneObject top = panel.AddElement("Header", Rectangle.Sized(0, header));
        top.AddText("Title", Rectangle.Fill(), static () => LocalizedTerms.RegionSelect.Title, TextStyles.Heading);
        CloseButton close = top.AddCloseButton("Close", Rectangle.At(Corner.Right, 0, 0, Space.Control, Space.Control));

        ButtonEx row = panel.AddButton("Region", Rectangle.Sized(0, Space.Control), "");
        Text name = row.Owner.AddText("Name", Rectangle.Fill(new Edges(Space.Medium, 0)), "", TextStyles.Strong);
        Text ping = row.Owner.AddText("Ping", Rectangle.Fill(new Edges(Space.Medium, 0)), "", TextStyles.Strong, null, Corner.Right);
        return item.Add(new RegionSelectDialog { RegionSelectRow = row.Owner.Add(new RegionSelectRow { RegionNameText = name, PingText = ping }), CloseButton = close });
    }

    void Close(Region? region)
    {
        SelectedRegion = region;
        isClosed = true;
    }

    IEnumerator<Wait> HideNextFrame()
    {
        yield return Wait.Frame;
        Hide();
    }

    /// <summary>Who doesn't answer is asked again. A region is measured once.</summary>
    IEnumerator<Wait> MeasurePings()
    {
        var running = new Dictionary<Region, Task<int>>();
        foreach (var (region, row) in rows)
        {
            (row.PingText.Value, row.PingText.Color) = (NoPing, RedColor);
            running.Add(region, RegionCatalog.MeasurePing(region));
        }

        while (IsVisible && running.Count > 0)
        {
            foreach (var (region, row) in rows)
            {
                if (!running.TryGetValue(region, out Task<int>? ping) || !ping.IsCompleted)
                    continue;
                if (ping is { IsCompletedSuccessfully: true, Result: >= 0 and var milliseconds })
                {
                    row.PingText.Value = milliseconds.ToString(CultureInfo.InvariantCulture);
                    row.PingText.Color = milliseconds < MiddlingPing ? GreenColor : milliseconds < PoorPing ? YellowColor : RedColor;
                    running.Remove(region);
                }
                else
                {
                    running[region] = RegionCatalog.MeasurePing(region);
                }
            }

            yield return Wait.Seconds(SecondsBetweenLooks);
        }
    }
}
