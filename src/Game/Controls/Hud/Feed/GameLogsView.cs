using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>Lines that come and go: who joined, who said what, points. The newest is the lowest.</summary>
public sealed class GameLogsView : View
{
    const int MostLines = 5;

    /// <summary>A wide screen is a phone: there is less room.</summary>
    const int MostLinesOnWideScreens = 3;
    const float WideScreen = 1.8f;

    const float MostWidth = 400;

    /// <summary>From the screen's lower edge: above the dock, and above the shield of a new life, which stands there at first.</summary>
    const float AboveDock = 66, AboveShield = 130, AboveJoystick = 290;

    readonly List<GameLogLine> lines = [];
    CanvasGroup visibility = null!;

    public static GameLogsView Add(SceneObject parent)
    {
        SceneObject panel = parent.AddElement("Log", Rectangle.At(Corner.BottomLeft, Space.Screen, PlayerControls.IsForFingers ? AboveJoystick : AboveDock, 0, 0));
        panel.Add(new Image { Sprite = Shapes.Control, Color = Colors.Panel, TakesPointer = false });
        var view = new GameLogsView { visibility = panel.Add(new CanvasGroup { Alpha = 0 }) };
        SceneObject room = panel.AddElement("Lines", Rectangle.Fill(new Edges(12, 7, 12, 6)));
        for (int i = 0; i < MostLines; i++)
            view.lines.Add(GameLogLine.Add(room));
        return panel.Add(view);
    }

    public void LogText(string text) => Write(null, default, RichTextStripper.Strip(text));

    /// <param name="format">With a placeholder for the player's name.</param>
    public void LogPlayerEvent(RelayPlayer player, string format) => LogText(format.With(player.ShortName()));

    /// <param name="plain">False: said to the own side, and written in its colour.</param>
    public void LogPlayerMessage(RelayPlayer player, string text, bool plain) =>
        Write(player.ShortName(), player.NameColor(), RichTextStripper.StripLine(text), plain ? Colors.Text : player.NameColor());

    /// <param name="format">With a placeholder for the points, which stand out.</param>
    public void LogPoints(string format, int value) =>
        Write(null, default, RichTextStripper.Strip(format).With($"<color={Colors.Accent}>{value}</color>"));

    public override void Update(float seconds) => Arrange();

    void Write(string? speaker, Color nameColor, string text, Color? color = null)
    {
        bool isWide = World.Drawing.Width > World.Drawing.Height * WideScreen;
        int most = isWide ? MostLinesOnWideScreens : MostLines;
        GameLogLine line = lines.Count(static l => l.IsVisible) < most ? lines.Find(static l => !l.IsVisible)! : lines.Find(static l => l.IsVisible)!;
        lines.Remove(line);
        lines.Add(line);
        line.Write(speaker, nameColor, text, color ?? Colors.TextSoft);
        line.Pass();
        Arrange();
    }

    /// <summary>The panel is as large as its lines, and goes with the last of them.</summary>
    void Arrange()
    {
        int count = 0;
        float width = 0, presence = 0;
        foreach (GameLogLine line in lines)
        {
            if (!line.IsVisible)
                continue;
            line.MoveTo(new(0, -count++ * GameLogLine.Height));
            width = Math.Max(width, line.WantedWidth);
            presence = Math.Max(presence, line.Presence);
        }

        visibility.Alpha = presence;
        if (!PlayerControls.IsForFingers && PlayerControls.Instance?.Hud.UntouchableView.IsVisible == true)
            Rectangle.Position = Rectangle.Position with { Y = AboveShield };
        else if (!PlayerControls.IsForFingers && count == 0)
            Rectangle.Position = Rectangle.Position with { Y = AboveDock };   // not while somebody reads
        if (count > 0)
            Rectangle.SizeDelta = new(Math.Min(MostWidth, MathF.Ceiling(width) + 25), (count * GameLogLine.Height) + 13);
    }
}
