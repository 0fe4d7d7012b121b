using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Matchmaking;

/// <summary>Lets the player choose where to play, and measures meanwhile how far away each region is.</summary>
public sealed class RegionSelectDialog : View
{
    const float SecondsBetweenLooks = 0.3f;

    readonly Dictionary<Region, RegionSelectRow> rows = [];
    Routine? measuring;
    bool isClosed;

    /// <summary>The template of all rows.</summary>
    public required RegionSelectRow RegionSelectRow { get; init; }

    public required CloseButton CloseButton { get; init; }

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
        Owner.SetParent(Dialogs.Instance.Owner, PoseChange.KeepLocal);
        yield return Wait.Until(() => isClosed || !this.Exists());
        if (!this.Exists())
            yield break;
        if (SaveSelection && SelectedRegion is { } chosen)
        {
            // If it can't be kept, the player is asked again next time, and plays now.
            Routine saving = StartRoutine(RegionCatalog.SaveSelectedRegion(chosen));
            yield return Wait.Until(() => saving.IsDone);
        }

        StartRoutine(HideNextFrame());
    }

    /// <summary>A hidden dialog on a canvas.</summary>
    public static RegionSelectDialog Build(SceneObject canvas)
    {
        const float width = 560, top = 84, side = 24, rowHeight = 58, gap = 6, bottom = 28;
        float height = top + (RegionCatalog.Regions.Length * (rowHeight + gap)) - gap + bottom;
        DialogFrame frame = canvas.AddDialogFrame("RegionSelect", width, height);
        frame.Panel.AddText("Title", Rectangle.Along(Side.Top, 38, 26, 32), static () => LocalizedTerms.RegionSelect.Title, TextStyles.Title);
        SceneObject rows = frame.Panel.AddElement("Regions", Rectangle.Fill(new Edges(side, bottom, side, top)));
        rows.Add(new VerticalLayout { Spacing = gap });
        return frame.Root.Add(new RegionSelectDialog { RegionSelectRow = RegionSelectRow.Add(rows, rowHeight), CloseButton = frame.Close });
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
            row.ShowPing(null);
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
                    row.ShowPing(milliseconds);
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
