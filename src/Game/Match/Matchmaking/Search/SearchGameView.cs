using System.Globalization;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Matchmaking;

/// <summary>Shows a running search: how long it has taken, and where the player will play. It only shows what it is told.</summary>
public class SearchGameView : View
{
    const float SecondsBetweenLooks = 0.1f;

    Routine? counting;

    public required Text OnlinePlayerText { get; init; }

    public required Text RegionText { get; init; }

    public required Text PingText { get; init; }

    public required Text TimeText { get; init; }

    public required Button CancelButton { get; init; }

    /// <summary>What the cancel button does.</summary>
    [NotCloned]
    public Action? CancelAction { get; set; }

    /// <summary>Overriders call the base first.</summary>
    public override void OnCreated()
    {
        ClearTexts();
        CancelButton.Clicked += () => CancelAction?.Invoke();
    }

    public override void Show()
    {
        base.Show();
        counting?.Stop();
        counting = StartRoutine(CountTime());
    }

    public override void Hide()
    {
        base.Hide();
        counting?.Stop();
        ClearTexts();
        TimeText.Value = "";
    }

    public void SetOnlinePlayers(int count) => OnlinePlayerText.Value = count.ToString(CultureInfo.InvariantCulture);

    /// <param name="milliseconds">The round trip to the region.</param>
    public void SetPing(int milliseconds) => PingText.Value = milliseconds.ToString(CultureInfo.InvariantCulture);

    public void SetRegionText(string name) => RegionText.Value = name;

    void ClearTexts() => OnlinePlayerText.Value = RegionText.Value = PingText.Value = "";

    IEnumerator<Wait> CountTime()
    {
        double start = World.Clock.RealSeconds;
        int shown = -1;
        while (IsVisible)
        {
            int passed = (int)(World.Clock.RealSeconds - start);
            if (passed != shown)
                TimeText.Value = TimeFormat.MinutesSecondsText(shown = passed);
            yield return Wait.Seconds(SecondsBetweenLooks);
        }
    }
}
