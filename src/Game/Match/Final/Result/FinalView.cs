/*
 * Builds the screen that follows the fight and switches between its two sides. Add creates the
 * scene objects, fills the view's fields on the way and returns the view inactive, with the result
 * side chosen. The tab buttons and the two public Show methods all go through ShowTab, while the
 * Leave button and the back handler both end in ExitAction. Update then keeps the top of the
 * scoreboard in step with the tabs, whose room can change its scale.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>The last screen of a match. It stays through all that follows the fight, with the result on one side and the scoreboard on the other.</summary>
public sealed class FinalView : View, IBackHandler
{
    const float TabHeight = Space.Control;
    /// <summary>
    /// Tabs, gap and result panel together. Update uses the same sum to find where the tabs begin,
    /// so a change to the room's layout in Add has to be carried over to here.
    /// </summary>
    const float RoomHeight = TabHeight + Space.Large + ResultTabView.Height;

    RawImage background = null!;
    Rectangle room = null!;
    ResultTabView result = null!;
    TabLook resultButton = null!;
    TabLook statisticsButton = null!;

    /// <summary>What the player wants when leaving.</summary>
    public Action? ExitAction { get; set; }

    /// <summary>A place for the scoreboard.</summary>
    public SceneObject StatisticsTab { get; private set; } = null!;

    public static FinalView Add(SceneObject parent)
    {
        const float width = ResultTabView.Width;
        SceneObject root = parent.AddElement("After the match", Rectangle.Fill());
        root.Add(new CanvasGroup { IgnoresParentGroup = true });
        root.Add(new WantsCursor());
        var view = new FinalView { background = root.AddElement("Level", Rectangle.Fill()).Add(new RawImage()) };
        root.AddImage("Shade", Rectangle.Fill(), null, Colors.Night.WithAlpha(0.8f));
        view.StatisticsTab = root.AddElement("Statistics", Rectangle.Fill());
        SceneObject room = root.AddElement("Room", Rectangle.At(Corner.Center, 0, 2, width, RoomHeight));
        room.Add(new ShrinkToFit(width + (2 * Space.Screen)));
        view.room = room.Get<Rectangle>()!;
        view.result = ResultTabView.Add(room, Rectangle.Along(Side.Bottom, ResultTabView.Height));
        SceneObject line = room.AddElement("Tabs", Rectangle.Along(Side.Top, TabHeight));
        line.Add(new HorizontalLayout { Spacing = Space.Tight });
        view.resultButton = new TabLook(line, "Result", static () => LocalizedTerms.Statistics.ResultTab, view.ShowResultTab);
        view.statisticsButton = new TabLook(line, "Statistics", static () => LocalizedTerms.Statistics.StatisticsTab, view.ShowStatisticsTab);
        line.AddElement("Gap", Rectangle.Sized(0, 0, grow: 1));
        // ExitAction is looked up at the click, not now, so it can be set or replaced after Add
        // has returned. While it is null the click does nothing.
        line.AddButton("Leave", Rectangle.Sized(180, 0), static () => LocalizedTerms.Pause.Leave, ButtonLook.Normal, Icons.Leave).Clicked += () => view.ExitAction?.Invoke();
        root.Active = false;
        // Touches the result, StatisticsTab and both tab buttons, so it has to come after all four
        // are set. It also gives the tabs their first colours, which the constructor of TabLook
        // leaves out.
        view.ShowResultTab();
        return root.Add(view);
    }

    public void SetBackground(Texture picture) => background.Texture = picture;

    public void ShowResultTab() => ShowTab(isResult: true);

    public void ShowStatisticsTab() => ShowTab(isResult: false);

    /// <summary>A panel of the result side; hidden until its state shows it.</summary>
    public T GetResultView<T>()
        where T : View => result.GetView<T>();

    public override void Update(float seconds)
    {
        background.CutToFit();

        // The scoreboard keeps its distance from the tabs, which stand lower where the screen is narrow.
        const float overlap = 16;
        // Half of the height that the scaled room leaves free, less the room's own shift upwards,
        // is the distance from the top of the screen to the tabs.
        float aboveTabs = (Rectangle.Height - (RoomHeight * room.Scale.Y)) / 2 - room.Position.Y;
        // A negative offset lowers the scoreboard's top edge. With 100 units above the tabs and a
        // scaled tab height of 40 it is 16 - 100 - 40 = -124, which puts the edge 16 units above
        // the lower end of the tabs.
        StatisticsTab.Get<Rectangle>()!.OffsetMax = new Vector2(0, overlap - aboveTabs - (TabHeight * room.Scale.Y));
    }

    void IBackHandler.OnBack() => ExitAction?.Invoke();

    /// <summary>
    /// Sets both sides and both tabs from one flag, so that the highlighted tab and the visible
    /// content cannot disagree.
    /// </summary>
    void ShowTab(bool isResult)
    {
        result.SetVisible(isResult);
        StatisticsTab.Active = !isResult;
        resultButton.SetChosen(isResult);
        statisticsButton.SetChosen(!isResult);
    }

    sealed class TabLook
    {
        readonly Image ground;
        readonly Text caption;

        public TabLook(SceneObject line, string name, Func<string> text, Action open)
        {
            SceneObject tab = line.AddElement(name, new Rectangle { FitWidth = true });
            ground = tab.Add(new Image { Sprite = Shapes.Control });
            tab.Add(new HorizontalLayout { Padding = new Edges(20, 0), Alignment = Corner.Center });
            caption = tab.AddText("Caption", Rectangle.Fitted(), text, new TextStyle(16, FontWeight.SemiBold, 1.2f), null, Corner.Center);
            tab.Add(new Button { Colors = null }).Clicked += open;
            tab.Add(new ButtonClickPlay());
        }

        public void SetChosen(bool chosen)
        {
            ground.Color = chosen ? Colors.Chosen : Color.Clear;
            caption.Color = chosen ? Colors.Text : Colors.TextSoft;
        }
    }
}
