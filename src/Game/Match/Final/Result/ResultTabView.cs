/*
 * Holds the panels of the result side and sees to it that one shown panel replaces another. Add
 * builds them on a common stage, puts the chat beside it and files each view under its type, which
 * is how GetView finds it. The panels need no knowledge of each other: AddPanel listens to their
 * visibility and hides the rest when one appears.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>What the match brought and what comes next, one panel after the other, with the chat beside them.</summary>
public sealed class ResultTabView : View
{
    public const float Width = 1232;
    public const float Height = 620;

    /// <summary>
    /// Stage and chat take 880 + 336 = 1216 of the 1232 units of width, which leaves a gap of 16
    /// between them.
    /// </summary>
    const float StageWidth = 880;
    const float ChatWidth = 336;

    readonly Dictionary<Type, View> views = [];

    public static ResultTabView Add(SceneObject parent, Rectangle place)
    {
        SceneObject tab = parent.AddElement("Result", place);
        SceneObject stage = tab.AddElement("Stage", Rectangle.At(Corner.TopLeft, 0, 0, StageWidth, Height));
        SceneObject chat = tab.AddElement("Chat", Rectangle.At(Corner.TopRight, 0, 0, ChatWidth, Height));
        var view = new ResultTabView();
        view.AddPanel(LevelUpView.Add(stage));
        view.AddPanel(RewardView.Add(stage));
        view.AddPanel(NextLevelVotingView.Add(stage));
        view.AddPanel(WaitForNextGameView.Add(stage));
        // Filed without AddPanel, so that showing the chat does not hide the panel on the stage.
        // GetView still finds it.
        view.views[typeof(ChatMessagesView)] = ChatMessagesView.Add(chat);
        return tab.Add(view);
    }

    public T GetView<T>()
        where T : View => (T)(views.GetValueOrDefault(typeof(T)) ?? throw new KeyNotFoundException($"The result has no {typeof(T).Name}."));

    /// <summary>The ground of a panel that fills the stage.</summary>
    internal static SceneObject AddStage(SceneObject parent, string name, Color color)
    {
        SceneObject panel = parent.AddElement(name, Rectangle.Fill());
        panel.Add(new Mask { Radius = Shapes.PanelRadius });
        panel.AddImage("Ground", Rectangle.Fill(), null, color);
        panel.Add(new OpeningMotion());
        panel.Active = false;
        return panel;
    }

    /// <summary>Takes the place of the one before when it is shown.</summary>
    void AddPanel<T>(T panel)
        where T : View
    {
        views.Add(typeof(T), panel);
        panel.VisibilityChanged += visible =>
        {
            // Hiding the others is a change of visibility too; this return keeps their handlers
            // from hiding anything in turn.
            if (!visible)
                return;
            foreach (View other in views.Values)
            {
                if (other != panel && other is not ChatMessagesView)
                    other.Hide();
            }
        };
    }
}
