using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// Shows what goes on in a player, for whoever tunes players: the state of the movement, bars, values, and a strip of marks for
/// what happens now and then. Each of the four panels is switched by itself.
/// </summary>
public sealed class UI_PlayerDebug : Component
{
    const int LogRows = 8;
    const int MostTicks = 20;
    const float ScrollSpeed = 60;
    const float RowHeight = 22;

    /// <summary>In the order of the lamps.</summary>
    static readonly System.Collections.Immutable.ImmutableArray<MovementStateType> States =
        [MovementStateType.Walk, MovementStateType.Jump, MovementStateType.Idle, MovementStateType.Crouch];

    readonly SceneObject[] panels = new SceneObject[4];
    readonly List<Image> lamps = [];
    readonly List<(Slider Bar, float Least, float Greatest)> bars = [];
    readonly List<UI_LogData> rows = [];
    readonly Queue<SceneObject> ticks = new();
    Rectangle strip = null!;
    Text counter = null!;

    /// <summary>The ranges of the first and of the last two bars.</summary>
    public Vector2 RangeA { get; init; } = new(0, 6);

    public Vector2 RangeB { get; init; } = new(-1, 1);

    public string[] BarNames { get; init; } = ["Speed", "Rise", "Stance", "Air pose"];

    public override void OnCreated()
    {
        BuildLamps(AddPanel(0, 34));
        BuildBars(AddPanel(1, 4 * RowHeight));
        BuildLog(AddPanel(2, LogRows * RowHeight));
        BuildStrip(AddPanel(3, 34));
    }

    public void SetMovementState(MovementStateType state)
    {
        for (int i = 0; i < lamps.Count; i++)
            lamps[i].Color = States[i] == state ? Colors.Good : Colors.Chosen;
    }

    /// <param name="bar">From 1 to 4.</param>
    /// <param name="value">In the range of the bar.</param>
    public void SetBarValue(int bar, float value)
    {
        var (slider, least, greatest) = bars[bar - 1];
        slider.Value = (value - least) / (greatest - least);
    }

    public void SetCounter(int value) => counter.Write(value);

    /// <summary>A row that nobody uses in this frame, or the first one.</summary>
    public UI_LogData GetFreeRow() => rows.Find(row => row.IsFree) ?? rows[0];

    /// <summary>A mark at the right end of the strip, which runs to the left.</summary>
    public void AddTick()
    {
        SceneObject tick = strip.Owner.AddElement("Tick", Rectangle.At(Corner.Left, -strip.Position.X, 0, 3, 16));
        tick.Add(new Image { Color = Colors.Accent, TakesPointer = false });
        ticks.Enqueue(tick);
        if (ticks.Count > MostTicks)
            World.Destroy(ticks.Dequeue());
    }

    /// <param name="panel">From 1 to 4: states, bars, values, strip.</param>
    public void TogglePanel(int panel) => panels[panel - 1].Active = !panels[panel - 1].Active;

    public override void Update(float seconds) => strip.Position -= new Vector2(ScrollSpeed * seconds, 0);

    SceneObject AddPanel(int number, float height)
    {
        float top = Space.Screen;
        for (int i = 0; i < number; i++)
            top += panels[i].Get<Rectangle>()!.SizeDelta.Y + Space.Small;
        return panels[number] = Owner.AddPanel($"Panel{number + 1}", Rectangle.At(Corner.TopLeft, Space.Screen, top, 260, height + (2 * Space.Small)), Colors.HudPanel);
    }

    void BuildLamps(SceneObject panel)
    {
        for (int i = 0; i < States.Length; i++)
        {
            float x = Space.Small + (i * 61);
            lamps.Add(panel.AddImage("Lamp", Rectangle.At(Corner.TopLeft, x, Space.Small, 56, 8), RoundedShape.Pill, Colors.Chosen));
            panel.AddText("Name", Rectangle.At(Corner.BottomLeft, x, Space.Small, 56, 18), States[i].ToString(), TextStyles.Label, Colors.TextSoft, Corner.Center);
        }
    }

    void BuildBars(SceneObject panel)
    {
        for (int i = 0; i < 4; i++)
        {
            Vector2 range = i < 2 ? RangeA : RangeB;
            float top = Space.Small + (i * RowHeight);
            panel.AddText("Name", Rectangle.At(Corner.TopLeft, Space.Small, top, 80, 20), BarNames[i], TextStyles.Small, Colors.TextSoft);
            Slider bar = panel.AddSlider("Bar", Rectangle.At(Corner.TopRight, Space.Small, top, 160, 20), 0, 1, 0);
            bars.Add((bar, range.X, range.Y));
        }
    }

    void BuildLog(SceneObject panel)
    {
        for (int i = 0; i < LogRows; i++)
        {
            SceneObject row = panel.AddElement("Row", Rectangle.At(Corner.TopLeft, Space.Small, Space.Small + (i * RowHeight), 244, 20));
            Text label = row.AddText("Label", Rectangle.At(Corner.Left, 0, 0, 120, 20), "", TextStyles.Small, Colors.TextSoft);
            Text value = row.AddText("Value", Rectangle.At(Corner.Right, 0, 0, 120, 20), "", TextStyles.Small, null, Corner.Right);
            Slider bar = row.AddSlider("Bar", Rectangle.At(Corner.Right, 0, 0, 120, 20), 0, 1, 0);
            rows.Add(row.Add(new UI_LogData { Label = label, ValueText = value, ValueBar = bar }));
            row.Active = false;
        }
    }

    void BuildStrip(SceneObject panel)
    {
        panel.Add(new Mask());
        counter = panel.AddText("Counter", Rectangle.At(Corner.Left, Space.Small, 0, 60, 20), "0", TextStyles.Strong);
        SceneObject start = panel.AddElement("Start", Rectangle.At(Corner.Right, 0, 0, 0, 20));
        strip = start.AddElement("Strip", Rectangle.At(Corner.Left, 0, 0, 0, 20)).Get<Rectangle>()!;
    }
}
